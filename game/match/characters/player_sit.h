#pragma once
#include "engine/physics/character_controller.h"
#include "game/engine.h"

// Makes a character crouch, and stand up again if there is room.
struct PlayerSit : Component {
  bool IsSit = false;  // as the server says; the change may still be in progress

  float StandingShare() const { return 1 - crouch; }  // 1 = standing, 0 = crouched
  float GetHeight() const { return 1 - .5f * crouch; }
  float EyeHeight() const;
  bool IsStand() const;  // it stands, or has room to stand up

  void Update();
  void Reset();  // stands up at once
  void Created() override;

 private:
  void ResizeCollider();
  Ref<CharacterController> controller;
  float crouch = 0;
};
