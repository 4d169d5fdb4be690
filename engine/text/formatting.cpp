#include "formatting.h"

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
  int minDigits = 0, minDecimals = 0, maxDecimals = 0;  // minDigits: before the point
  bool hasCommas = false;
  if (format.starts_with('F') || format.starts_with('N')) {
    minDigits = 1;
    hasCommas = format[0] == 'N';
    minDecimals = maxDecimals = format.size() > 1 ? format[1] - '0' : 2;
  } else {
    bool isAfterPoint = false;
    for (char c : format) {
      if (c == '.') isAfterPoint = true;
      if (c == ',') hasCommas = true;
      if (c == '0') ++(isAfterPoint ? minDecimals : minDigits);
      if (isAfterPoint && (c == '0' || c == '#')) ++maxDecimals;
    }
  }
  if (!std::isfinite(number)) return "0";
  // Rounds ties up, with a margin for decimals that have no exact binary value.
  const double power = std::pow(10, maxDecimals), rounded = std::floor(std::abs(number) * power + .5 + 1e-9) / power;
  std::string digits = fmt::format("{:.{}f}", rounded, maxDecimals);
  size_t point = std::min(digits.find('.'), digits.size());
  while (int(digits.size() - point) - 1 > minDecimals && digits.back() == '0') digits.pop_back();
  if (digits.back() == '.') digits.pop_back();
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
  return number < 0 && rounded > 0 ? "-" + digits : digits;
}
}  // namespace engine
