#pragma once
#include "messages/fields.h"

// What one ray of a shot hit.
struct ShotHit {
  uint16_t victim = 0;    // 0 = nobody
  union {                 // -1 = nobody was hit
    int32_t damage = -1;  // in the request
    int32_t healthLeft;   // in the reply
  };
  bool head = false;
  glm::vec3 direction{0}, point{0}, normal{0};
  std::string hitBox;
  int32_t layer = 0;
  FIELDS(victim, damage, head, direction, point, normal, hitBox, layer)
};
