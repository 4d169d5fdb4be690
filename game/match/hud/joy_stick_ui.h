#pragma once
#include "game/engine.h"

namespace engine {
struct ScreenTouch;
}

// On a computer: where the keys move the player, as long as they do.
struct KeyStickUI : Component {
  Ref<Object> background, pointer;
  void Frame() override;
};

// The stick that moves the body. A finger takes it where it lies, or where the finger comes down, as the player has
// chosen.
struct JoyStickUI : Component {
  Maybe<Object> background, pointer;

  void Created() override;
  void Started() override;
  void Disabled() override { Let(); }
  void Frame() override;

 private:
  bool MayPull(const engine::ScreenTouch& touch) const;
  void Take(const engine::ScreenTouch& touch);
  void Pull(glm::vec2 to);
  void Let();
  glm::vec2 Local(glm::vec2 pixel) const;
  glm::vec2 restPlace{0};  // in its own element
  glm::vec2 pulledFrom{0};
};
