#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Texts are UTF-8. Lengths that players and servers speak of count UTF-16 units.
size_t Utf16Length(std::string_view text);
std::string_view Utf16Prefix(std::string_view text, size_t units);  // never cuts a character in two
char32_t NextCharacter(std::string_view& text);  // takes it off the front; broken bytes read as U+FFFD
void AppendCharacter(std::string& text, char32_t character);
std::string_view Trim(std::string_view text);  // without the blanks, tabs and line ends around it
// Takes what stands before the first of these marks off the front, and the mark with it.
std::string_view NextPart(std::string_view& rest, std::string_view marks);

// Numbers parted by blanks or commas. False, or none, when anything else stands there.
bool ReadNumbers(std::string_view text, float* to, int count);  // exactly so many
std::optional<std::vector<float>> ReadNumbers(std::string_view text);

bool SameIgnoringCase(std::string_view a, std::string_view b);  // Latin letters only: names of assets and enumerations
std::string LowerCase(std::string_view text);

}  // namespace engine
