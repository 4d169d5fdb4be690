#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/type.h"

namespace engine {

// The one kind of tag in texts: <color=#ff0000>..</color>, or a colour that the theme names. Tags may lie inside each
// other; what is no whole tag stays as text.
struct TaggedText {
  struct Span {
    size_t from;  // byte of `plain`; up to the next span
    bool own;     // false: in the label's colour
    Colour colour;
  };
  std::string plain;
  std::vector<Span> spans;
};
TaggedText ReadTags(std::string_view text);

// For what players and servers wrote, before it is put between tags of our own: it looks the same and opens none.
std::string Harmless(std::string_view text);

}  // namespace engine
