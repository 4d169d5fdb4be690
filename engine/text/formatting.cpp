/*
 * Converts text to upper case and numbers to text. ReadFormat reduces a pattern to digit counts,
 * and FormatNumber rounds to the most decimals allowed, then trims zeros, pads and groups the
 * digits as text.
 */
#include "formatting.h"

#include <fmt/format.h>
#include <unicode/locid.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <cmath>

namespace engine {

std::string UpperCase(std::string_view text) {
  std::string out;
  // The root locale keeps the result independent of the system's language.
  icu::UnicodeString::fromUTF8({text.data(), int32_t(text.size())}).toUpper(icu::Locale::getRoot()).toUTF8String(out);
  return out;
}

namespace {
struct NumberFormat {
  int minDigits = 0;  // before the point
  int minDecimals = 0, maxDecimals = 0;
  bool hasCommas = false;
};
NumberFormat ReadFormat(std::string_view text) {
  // "N0" gives commas and no decimals; a letter alone gives two decimals.
  if (text.starts_with('F') || text.starts_with('N')) {
    const int decimals = text.size() > 1 ? text[1] - '0' : 2;
    return {1, decimals, decimals, text[0] == 'N'};
  }
  // "#,##0.0#" gives at least one digit, one to two decimals, and commas.
  NumberFormat format;
  bool isAfterPoint = false;
  for (char c : text) {
    if (c == '.') isAfterPoint = true;
    if (c == ',') format.hasCommas = true;
    if (c == '0') ++(isAfterPoint ? format.minDecimals : format.minDigits);
    if (isAfterPoint && (c == '0' || c == '#')) ++format.maxDecimals;
  }
  return format;
}
}  // namespace

std::string FormatNumber(double number, std::string_view format) {
  const auto [minDigits, minDecimals, maxDecimals, hasCommas] = ReadFormat(format);
  if (!std::isfinite(number)) return "0";
  // Rounds ties up, with a margin for decimals that have no exact binary value.
  const double power = std::pow(10, maxDecimals), rounded = std::floor(std::abs(number) * power + .5 + 1e-9) / power;
  std::string digits = fmt::format("{:.{}f}", rounded, maxDecimals);
  // The number of digits before the point, also when there is no point.
  size_t point = std::min(digits.find('.'), digits.size());
  while (int(digits.size() - point) - 1 > minDecimals && digits.back() == '0') digits.pop_back();
  if (digits.back() == '.') digits.pop_back();
  // With "#.#", 0.5 becomes ".5" and 0 becomes an empty text.
  if (minDigits == 0 && digits[0] == '0') {
    digits.erase(0, 1);
    --point;
  }
  if (int(point) < minDigits) {
    digits.insert(0, size_t(minDigits) - point, '0');
    point = size_t(minDigits);
  }
  if (hasCommas)
    for (size_t i = point; i > 3; i -= 3) digits.insert(i - 3, 1, ',');
  // Without a minus if it was rounded to zero: -0.001 with "F2" is "0.00".
  return number < 0 && rounded > 0 ? "-" + digits : digits;
}
}  // namespace engine
