#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/engine.h"

// Small things that were tried out once. Nothing in the game uses them.

// A hundred numbers, of which three are moved to the front, each past those before it.
std::vector<int> TestScean();

double webViewTest(std::string_view version);  // its first two parts: "245.12.7" is 245.12

// Whether the middle of the view lies in a box around a thing, as the eye sees it.
struct varnidSDKPlugin {
  struct Eye {
    glm::vec3 position{0}, forward{0, 0, 1}, right{1, 0, 0}, up{0, 1, 0};
  };
  bool inTarget = false;
  std::array<std::string, 4> corners;  // their angles, as seen and as they are

  varnidSDKPlugin(const Eye& eye, glm::vec3 thing);
};
