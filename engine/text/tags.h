#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace engine {

// The only tag in texts is <color=#ff0000>..</color>, also with a colour name of the theme. Tags may be nested;
// incomplete ones stay as text.
struct TaggedText {
  struct Span {
    size_t from;  // offset in `plain`; ends at the next span
    bool own;     // false = the label's colour
    Colour colour;
  };
  std::string plain;
  std::vector<Span> spans;
};
TaggedText ReadTags(std::string_view text);

// Escapes a text by players or servers, so that it can be put between tags: it looks the same but contains no tag.
std::string EscapeTags(std::string_view text);

}  // namespace engine
