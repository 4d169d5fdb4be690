#pragma once
#include "messages/fields.h"

// What one ray of a shot has hit.
struct ShotHit {
  uint16_t victim = 0;  // 0: nobody
  int32_t value = -1;   // sent: the damage; told: the health that is left; -1: nobody was hit
  bool head = false;
  glm::vec3 direction{0}, point{0}, normal{0};
  std::string hitBox;
  int32_t layer = 0;
  FIELDS(victim, value, head, direction, point, normal, hitBox, layer)
};
