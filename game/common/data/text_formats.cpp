/*
 * Builds display strings from numbers, names and templates; malformed placeholders are kept as
 * text rather than rejected.
 */
#include "game/common/data/text_formats.h"

#include <algorithm>
#include <charconv>

#include "game/common/data/language.h"
#include "game/common/data/texts.h"

std::string DaysText(uint32_t days) {
  return std::to_string(days) + " " + GetText(days == 1 ? Texts::day : Texts::days);
}

std::string GroupDigits(std::string text) {
  for (size_t at = text.size(), digits = 0; at-- > 0;) {
    digits = std::isdigit(uint8_t(text[at])) ? digits + 1 : 0;
    // Going from right to left, a comma goes in after the 4th, 7th... digit of a run: in "1000"
    // the "1" is the 4th, giving "1,000". Inserting behind `at` leaves the positions still to be
    // visited unchanged.
    if (digits > 3 && digits % 3 == 1) text.insert(at + 1, ",");
  }
  return text;
}
std::string ShownName(std::string name) {
  std::replace(name.begin(), name.end(), '_', ' ');
  return name;
}

std::string FormatText(std::string_view format, const std::vector<std::string>& arguments) {
  std::string out;
  while (!format.empty()) {
    const size_t open = std::min(format.find('{'), format.size());
    out += format.substr(0, open);
    format.remove_prefix(open);
    if (format.empty()) break;
    size_t index = 0;
    const auto number = std::from_chars(format.data() + 1, format.data() + format.size(), index);
    const size_t end = size_t(number.ptr - format.data());
    if (number.ec == std::errc() && index < arguments.size() && end < format.size() && format[end] == '}') {
      out += arguments[index];
      format.remove_prefix(end + 1);
    } else {
      // Only the brace is consumed, so the scan resumes right after it and a later placeholder
      // still works.
      out += '{';
      format.remove_prefix(1);
    }
  }
  return out;
}
