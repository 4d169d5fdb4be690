#pragma once
#include "game/engine.h"

struct Character;

// Marks around the aim where the player was hit from.
struct HurtFromUI : Component {
  std::array<Ref<Object>, 8> marks;  // before him, then to the right

  void ShowWhereFrom(const Character& shooter);
  void SetAttakedPos(float angle, bool isLeft);  // part of a half turn, from before him
  void Disabled() override;

 private:
  Routine Blink(size_t direction);
};
