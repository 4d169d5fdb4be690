/*
 * Makes capitals by the rules of ICU's root locale, so that the system's language has no
 * influence, and formats numbers. FormatNumber reads digit counts from the format, rounds once and
 * then edits the string: zeros at both ends, commas, and the sign last.
 */
#include "words.h"

#include <fmt/format.h>
#include <unicode/locid.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <cmath>

namespace engine {

std::string UpperCase(std::string_view text) {
  std::string out;
  icu::UnicodeString::fromUTF8({text.data(), int32_t(text.size())}).toUpper(icu::Locale::getRoot()).toUTF8String(out);
  return out;
}

std::string FormatNumber(double number, std::string_view format) {
  int whole = 0, fixed = 0, most = 0;  // digits: min before the point, min and max after it
  bool groups = false;
  if (format.starts_with('F') || format.starts_with('N')) {
    whole = 1;
    groups = format[0] == 'N';
    fixed = most = format.size() > 1 ? format[1] - '0' : 2;
  } else {
    bool after = false;
    for (char c : format) {
      if (c == '.') after = true;
      else if (c == ',') groups = true;
      else if (c == '0' || c == '#') after ? (++most, fixed += c == '0') : whole += c == '0';
    }
  }
  if (!std::isfinite(number)) return "0";
  // Rounds ties up, with a margin for decimals that have no exact binary value.
  const double power = std::pow(10, most), rounded = std::floor(std::abs(number) * power + .5 + 1e-9) / power;
  std::string digits = fmt::format("{:.{}f}", rounded, most);
  // 1234.5 with "#,0.##" starts as "1234.50", loses one zero and becomes "1,234.5". Without a
  // point the count of decimals is -1, so the zeros of 100 stay.
  size_t point = std::min(digits.find('.'), digits.size());
  while (int(digits.size() - point) - 1 > fixed && digits.back() == '0') digits.pop_back();
  if (digits.back() == '.') digits.pop_back();
  if (whole == 0 && digits[0] == '0') {
    digits.erase(0, 1);
    --point;
  }
  if (int(point) < whole) {
    digits.insert(0, size_t(whole) - point, '0');
    point = size_t(whole);
  }
  if (groups)
    for (size_t i = point; i > 3; i -= 3) digits.insert(i - 3, 1, ',');
  // Looks at the rounded value, so that -0.04 with "0.0" gives "0.0" without a sign.
  return number < 0 && rounded > 0 ? "-" + digits : digits;
}
}  // namespace engine
