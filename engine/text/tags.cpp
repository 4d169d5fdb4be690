/*
 * Separates the colour tags from the text they stand in. ReadTags moves from one '<' to the next,
 * has ReadOpeningTag check it and keeps the open colours on a stack; what is no tag goes into the
 * plain text unchanged. EscapeTags prepares a text so that this search finds no tag in it.
 */
#include "tags.h"

#include <optional>

#include "engine/core/text.h"

namespace engine {
namespace {
constexpr std::string_view opening = "<color=", closing = "</color>";

std::optional<Colour> ReadOpeningTag(std::string_view text, size_t& length) {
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
    if (auto colour = ReadOpeningTag(text, length)) {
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
    // Offsets count bytes of the plain text: a tag around the "b" of "abc" gives an own span from
    // 1 and one with own = false from 2. Closing an inner tag brings back the outer colour.
    out.spans.push_back({out.plain.size(), !open.empty(), open.empty() ? Colour() : open.back()});
  }
  return out;
}

std::string EscapeTags(std::string_view text) {
  std::string out;
  for (char c : text) {
    out += uint8_t(c) < ' ' ? ' ' : c;           // no line breaks
    if (c == '<') AppendCharacter(out, 0x2060);  // invisible; prevents a tag
  }
  return out;
}
}  // namespace engine
