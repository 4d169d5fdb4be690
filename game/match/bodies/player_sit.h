#pragma once
#include "engine/physics/character_controller.h"
#include "game/engine.h"

struct Character;

// Makes a body crouch, and stand up again if there is room.
struct PlayerSit : Component {
  bool IsSit = false;  // as the server says; the body may still be moving there

  float Stands() const { return 1 - sits; }  // 1 = standing, 0 = crouched
  float GetHeight() const { return 1 - .5f * sits; }
  float EyeHeight() const;
  bool IsStand() const;  // there is room to stand

  void Update();
  void Reset();  // stands up at once
  void Created() override;

 private:
  void Fit();
  Ref<CharacterController> feet;
  float sits = 0;
};
