#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Replaces {0}, {1}... with the arguments. A placeholder without an argument stays as it is.
std::string FormatText(std::string_view format, const std::vector<std::string>& arguments);
std::string DaysText(uint32_t days);  // "7 days"

// Adds thousands separators, because tables can't contain commas: "1000 SP Coupon" becomes "1,000 SP Coupon".
std::string GroupDigits(std::string text);

std::string ShownName(std::string name);  // for players: "M67_Grenade" becomes "M67 Grenade"

// Returns the first `count` comma-separated fields of a line, or nullopt if it has fewer.
template <size_t count>
std::optional<std::array<std::string_view, count>> FirstFields(std::string_view line) {
  std::array<std::string_view, count> fields;
  for (size_t i = 0; i < count; ++i) {
    const size_t comma = line.find(',');
    fields[i] = line.substr(0, comma);
    if (comma == line.npos && i + 1 < count) return {};
    line.remove_prefix(comma == line.npos ? line.size() : comma + 1);
  }
  return fields;
}
