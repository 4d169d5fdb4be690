#pragma once
#include <array>
#include <string>
#include <vector>

#include "game/engine.h"

// Small experiments. Nothing in the game uses them.

// The numbers from 1 to 100, three of them moved to the front, each behind those moved before.
std::vector<int> TestScean();

double webViewTest(std::string_view version);  // the first two parts: "245.12.7" gives 245.12

// A text of the language table with its arguments, written as {"index":12,"args":["abc"]} or $$12$$abc. Other texts are
// returned as they are.
std::string GetLanguageText(const std::string& source);

// Encrypts or decrypts with AES, as was planned for messages: a key of 16 bytes, no chaining, and zeros as padding.
std::string Rijndael(std::string text, std::string key, bool encrypts);

// Whether the centre of the view lies in a box around an object, as the camera sees it.
struct varnidSDKPlugin {
  struct Eye {
    glm::vec3 position{0}, forward{0, 0, 1}, right{1, 0, 0}, up{0, 1, 0};
  };
  bool inTarget = false;
  std::array<std::string, 4> corners;  // angles at the box's corners, in the view and in space

  varnidSDKPlugin(const Eye& eye, glm::vec3 object);
};
