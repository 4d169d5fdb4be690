#pragma once
#include "engine/physics/character_controller.h"
#include "game/engine.h"

struct Character;

// A body that crouches and stands up again, if there is room for it.
struct PlayerSit : Component {
  bool IsSit = false;  // as the server says; it may still be on its way there

  float Stands() const { return 1 - sits; }  // 0: crouched
  float GetHeight() const { return 1 - .5f * sits; }
  float EyeHeight() const;
  bool IsStand() const;  // nothing is above its head

  void Update();
  void Reset();  // stands at once
  void Created() override;

 private:
  void Fit();
  Ref<CharacterController> feet;
  float sits = 0;
};
