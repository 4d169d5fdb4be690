#pragma once
#include <set>

#include "fighter_controls.h"

// Also presses other keys at random.
class KeyboardControls : public FighterControls {
 public:
  void Act(const Character& me, const Intent& intent) override;
  void Wait() override;
  void Release() override;
  void Forget() override { held.clear(); }
  Signals Now() const override { return {.moves = held.contains(engine::Key::W)}; }

 private:
  void PressRandomKey();
  void PressRandomControl();
  void Hold(engine::Key key, bool isDown);
  std::set<engine::Key> held;
};
