#pragma once
#include <glm/glm.hpp>
#include <string>
#include <string_view>

namespace engine {

// Written as "#ffb020", "#ffb02080" or a name that the theme defines.
struct Colour : glm::vec4 {
  Colour() : glm::vec4(1) {}
  Colour(float r, float g, float b, float a = 1) : glm::vec4(r, g, b, a) {}
  Colour(const glm::vec4& v) : glm::vec4(v) {}
  static bool Read(std::string_view text, Colour& to);
  static void Name(std::string name, Colour colour);
};

}  // namespace engine
