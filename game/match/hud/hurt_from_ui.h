#pragma once
#include "game/engine.h"

struct Character;

// Marks around the crosshair that show from where the player was hit.
struct HurtFromUI : Component {
  std::array<Ref<Object>, 8> marks;  // clockwise, starting in front of the player

  void ShowWhereFrom(const Character& shooter);
  void SetAttakedPos(float angle, bool isLeft);  // angle from the front; 1 = behind
  void Disabled() override;

 private:
  Routine Blink(size_t direction);
};
