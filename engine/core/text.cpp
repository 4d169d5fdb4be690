/*
 * Reads and writes UTF-8, parses numbers and compares ASCII text without regard to the locale. The
 * readers work as cursors: NextCharacter, NextNumber and NextPart take something from the front of
 * a view and leave the rest for the next call. Both UTF-16 functions and both forms of ReadNumbers
 * are loops over these. Returned views point into the caller's text, so they are valid only as
 * long as that text is.
 */
#include "text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {
namespace {
constexpr std::string_view numberSeparators = " ,\n\t";

char Lower(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }

bool NextNumber(std::string_view& rest, float& to) {
  // With nothing but separators left, the search gives npos. The minimum turns that into an empty
  // rest, on which from_chars reports an error.
  rest.remove_prefix(std::min(rest.find_first_not_of(numberSeparators), rest.size()));
  const auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), to);
  // from_chars also accepts "inf" and "nan", hence the second test.
  if (error != std::errc() || !std::isfinite(to)) return false;
  rest.remove_prefix(size_t(end - rest.data()));
  return true;
}
}  // namespace

// The text must not be empty, since at least one byte is removed.
char32_t NextCharacter(std::string_view& s) {
  // Reads 0 past the end. That is no continuation byte, so a sequence that is cut off stops the
  // loop below and counts as invalid.
  auto byte = [&](size_t i) { return i < s.size() ? uint8_t(s[i]) : 0; };
  const uint8_t first = byte(0);
  // C0 and C1 could only start overlong forms of ASCII, and F5 and above only values beyond
  // U+10FFFF.
  size_t length = first < 0x80                    ? 1
                  : first >= 0xC2 && first < 0xE0 ? 2
                  : first >= 0xE0 && first < 0xF0 ? 3
                  : first >= 0xF0 && first < 0xF5 ? 4
                                                  : 0;
  char32_t c = length == 1 ? first : length == 2 ? first & 31 : length == 3 ? first & 15 : first & 7;
  size_t i = 1;
  // Each continuation byte adds six bits: C3 A9 starts as 3 and becomes 3 << 6 | 0x29 = 0xE9.
  for (; i < length && (byte(i) & 0xC0) == 0x80; ++i) c = c << 6 | (byte(i) & 63);
  const bool overlong = (length == 3 && c < 0x800) || (length == 4 && c < 0x10000);
  if (!length || i < length || overlong || (c >= 0xD800 && c < 0xE000) || c > 0x10FFFF) {
    // Skips one byte only, so that a valid character right after a broken sequence is still read.
    s.remove_prefix(1);
    return 0xFFFD;
  }
  s.remove_prefix(length);
  return c;
}

void AppendCharacter(std::string& to, char32_t c) {
  if (c < 0x80) {
    to += char(c);
  } else if (c < 0x800) {
    to += {char(0xC0 | c >> 6), char(0x80 | (c & 63))};
  } else if (c < 0x10000) {
    to += {char(0xE0 | c >> 12), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
  } else {
    to += {char(0xF0 | c >> 18), char(0x80 | (c >> 12 & 63)), char(0x80 | (c >> 6 & 63)), char(0x80 | (c & 63))};
  }
}

size_t Utf16Length(std::string_view s) {
  size_t n = 0;
  while (!s.empty()) n += NextCharacter(s) > 0xFFFF ? 2 : 1;
  return n;
}
std::string_view Utf16Prefix(std::string_view s, size_t units) {
  std::string_view rest = s;
  for (size_t n = 0; !rest.empty();) {
    // Reads from a copy, so that a character that goes over the limit stays out. With 2 units, "a"
    // and an emoji give 1, then 3, and only "a" is returned.
    std::string_view next = rest;
    n += NextCharacter(next) > 0xFFFF ? 2 : 1;
    if (n > units) break;
    rest = next;
  }
  return s.substr(0, s.size() - rest.size());
}

std::string_view Trim(std::string_view text) {
  constexpr const char* whitespace = " \t\r\n";
  const size_t first = text.find_first_not_of(whitespace);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(whitespace) - first + 1);
}

std::string_view NextPart(std::string_view& rest, std::string_view separators) {
  const size_t end = std::min(rest.find_first_of(separators), rest.size());
  const std::string_view part = rest.substr(0, end);
  // Without a separator, the whole rest is the part and nothing remains. "a,,b" gives "a", an
  // empty part and "b".
  rest.remove_prefix(std::min(end + 1, rest.size()));
  return part;
}

// On failure, the numbers before the bad one have already been written.
bool ReadNumbers(std::string_view text, float* to, int count) {
  for (int i = 0; i < count; ++i)
    if (!NextNumber(text, to[i])) return false;
  // Trim leaves commas, so a comma after the last number fails here, while the other overload
  // accepts it.
  return Trim(text).empty();
}
std::optional<std::vector<float>> ReadNumbers(std::string_view text) {
  std::vector<float> all;
  // Text without any numbers gives an empty list, not nullopt.
  while (text.find_first_not_of(numberSeparators) != text.npos)
    if (!NextNumber(text, all.emplace_back())) return {};
  return all;
}

bool SameIgnoringCase(std::string_view a, std::string_view b) {
  if (a.size() != b.size()) return false;
  for (size_t i = 0; i < a.size(); ++i)
    if (Lower(a[i]) != Lower(b[i])) return false;
  return true;
}
std::string LowerCase(std::string_view s) {
  std::string out(s);
  for (char& c : out) c = Lower(c);
  return out;
}
}  // namespace engine
