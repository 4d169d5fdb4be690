#pragma once
#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>
#include <string_view>

// Parses a text that is a single number, apart from white space around it. Infinity and NaN are rejected.
template <class T>
std::optional<T> ReadNumber(std::string_view text) {
  constexpr std::string_view whitespace = " \t\r\n";
  text = text.substr(0, text.find_last_not_of(whitespace) + 1);
  text.remove_prefix(std::min(text.find_first_not_of(whitespace), text.size()));
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  T value;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return {};
  if constexpr (std::is_floating_point_v<T>)
    if (!std::isfinite(value)) return {};
  return value;
}
