#include "tags.h"

#include <unicode/uchar.h>

#include <optional>

#include "engine/core/text.h"

namespace engine {
namespace {
constexpr std::string_view opening = "<color=", closing = "</color>";

std::optional<Colour> Opens(std::string_view text, size_t& length) {
  const size_t end = text.find('>');
  if (end == text.npos || end > 40 || !SameIgnoringCase(text.substr(0, opening.size()), opening)) return {};
  std::string_view value = text.substr(opening.size(), end - opening.size());
  if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
  Colour colour;
  if (!Colour::Read(value, colour) && !Colour::Read(LowerCase(value), colour)) return {};
  length = end + 1;
  return colour;
}
}  // namespace

TaggedText ReadTags(std::string_view text) {
  TaggedText out;
  std::vector<Colour> open;
  while (!text.empty()) {
    const size_t next = std::min(text.find('<'), text.size());
    out.plain += text.substr(0, next);
    text.remove_prefix(next);
    if (text.empty()) break;
    size_t length = 0;
    if (auto colour = Opens(text, length)) {
      open.push_back(*colour);
    } else if (!open.empty() && SameIgnoringCase(text.substr(0, closing.size()), closing)) {
      open.pop_back();
      length = closing.size();
    } else {
      out.plain += '<';
      text.remove_prefix(1);
      continue;
    }
    text.remove_prefix(length);
    out.spans.push_back({out.plain.size(), !open.empty(), open.empty() ? Colour() : open.back()});
  }
  return out;
}

// One line stays one line, and what stands on one letter stays near it.
std::string Harmless(std::string_view text) {
  constexpr int mostMarks = 3;
  std::string out;
  for (int marks = 0; !text.empty();) {
    const char32_t c = NextCharacter(text);
    const auto kind = U_GET_GC_MASK(UChar32(c));
    marks = kind & U_GC_M_MASK ? marks + 1 : 0;
    if (marks > mostMarks) continue;
    const bool breaks = kind & (U_GC_CC_MASK | U_GC_ZL_MASK | U_GC_ZP_MASK);
    AppendCharacter(out, breaks ? U' ' : c);
    if (c == '<') AppendCharacter(out, 0x2060);  // takes no room, and no tag begins with it
  }
  return out;
}
}  // namespace engine
