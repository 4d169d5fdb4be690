#include "colour.h"

#include <charconv>
#include <map>

namespace engine {
namespace {
std::map<std::string, Colour, std::less<>>& Colours() {
  static std::map<std::string, Colour, std::less<>> all;
  return all;
}
}  // namespace

bool Colour::Read(std::string_view s, Colour& to) {
  if (s.starts_with('#') && (s.size() == 7 || s.size() == 9)) {
    uint32_t v = 0;
    auto r = std::from_chars(s.data() + 1, s.data() + s.size(), v, 16);
    if (r.ptr != s.data() + s.size()) return false;
    if (s.size() == 7) v = v << 8 | 255;
    to = glm::vec4(v >> 24, v >> 16 & 255, v >> 8 & 255, v & 255) / 255.f;
    return true;
  }
  auto i = Colours().find(s);
  if (i != Colours().end()) to = i->second;
  return i != Colours().end();
}
void Colour::Name(std::string name, Colour colour) { Colours()[std::move(name)] = colour; }
}  // namespace engine
