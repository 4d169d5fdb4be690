#pragma once
#include "engine/animation/animator.h"
#include "game/world/words.h"

// What a body and the hands before its eyes are seen doing. Weapons hang what they do on moments of it.
struct PlayerAnimator : Component {
  AnimationType GetCurrent() const { return AnimationType::None; }
  void Set(AnimationType, ThirdType) {}
};
