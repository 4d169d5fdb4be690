#pragma once
#include "game/engine.h"

// Turns about an axis of the world: radars, signs.
struct RotateObject : Component {
  float rotateAngle = 10;  // degrees a second
  glm::vec3 axis{0, 1, 0};
  void Frame() override;
};

// Turns about its own upright axis, however that stands: fans, wheels.
struct Rotateobject : Component {
  float speed = 10;  // degrees a second
  void Frame() override;
};

// What is too small to be seen from afar is drawn only when somebody is near: dust, sparks.
struct MapEffectManager : Component {
  float fCheckDistance = 30;  // metres
  float fCheckTime = 1;       // seconds from one look to the next
  void Enabled() override { fDecreaseTime = 0; }
  void Frame() override;

 private:
  float fDecreaseTime = 0;
};

// Blinks: warning lights.
struct SimpleBillboard : Component {
  float fCycleTime = 1;  // seconds that it is shown, and then not
  void Frame() override;

 private:
  double fFlickerAddTime = 0;
};
