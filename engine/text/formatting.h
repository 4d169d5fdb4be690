#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string UpperCase(std::string_view text);  // all of Unicode

// Formats a number, always with a decimal point and commas, whatever the system's language is:
//   "0"  "00"  "0.0"  "0.##"  "#,0"  "#,0.##"  "#,###" (nothing for 0)  "F2"  "N2"
// Ties are rounded away from zero.
std::string FormatNumber(double number, std::string_view format);

}  // namespace engine
