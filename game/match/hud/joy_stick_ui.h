#pragma once
#include "game/engine.h"

namespace engine {
struct ScreenTouch;
}

// Shows in which direction the keys of a PC move the player.
struct KeyStickUI : Component {
  Ref<Object> background, pointer;
  void Frame() override;
};

// The joystick that moves the character: fixed, or placed where the finger touches, as the player has chosen.
struct JoyStickUI : Component {
  OptionalRef<Object> background, pointer;

  void Created() override;
  void Started() override;
  void Enabled() override { hasAppeared = true; }
  void Disabled() override { Release(); }
  void Frame() override;

 private:
  enum class Claim { None, Weakest, Weak, New, Held };  // of a finger to the joystick; the strongest one gets it
  void FollowFinger();
  Claim ClaimOf(const engine::ScreenTouch& touch) const;
  static bool IsHolding(const engine::ScreenTouch& touch);
  bool IsInReach(const engine::ScreenTouch& touch) const;
  void Take(const engine::ScreenTouch& touch);
  void Pull(glm::vec2 to);
  void Release();
  glm::vec2 Local(glm::vec2 pixel) const;
  glm::vec2 restPosition{0};  // in local units
  glm::vec2 centre{0};
  bool hasAppeared = false;  // since the last frame; the thumb may be down already
};
