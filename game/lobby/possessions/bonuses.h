#pragma once
#include <string>
#include <vector>

// What clothes do for who wears them. All but the speed is in percent.
struct Bonuses {
  float speed = 0, points = 0, head = 0, upperBody = 0, lowerBody = 0;
  static Bonuses Of(const std::vector<std::string>& costumes);
};
std::string BonusText(float bonus, const char* unit = " %");  // "+ 2.5 %"
