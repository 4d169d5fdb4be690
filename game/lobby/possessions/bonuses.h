#pragma once
#include <string>
#include <vector>

// Bonuses from worn clothes, in percent except for the speed.
struct Bonuses {
  float speed = 0, points = 0, head = 0, upperBody = 0, lowerBody = 0;
  static Bonuses Of(const std::vector<std::string>& costumes);
};
std::string BonusText(float bonus, const char* unit = " %");  // "+ 2.5 %"
