#pragma once
#include "engine/animation/animator.h"
#include "game/start/dev/camera_controller.h"
#include "game/start/dev/drag_area.h"

// Moves a character with a virtual joystick.
struct PlayerController : Component {
  float moveSpeed = 4;  // metres per second
  Ref<Object> walked;
  Ref<DragArea> joystick;
  Ref<Object> background;
  Ref<CameraController> orbit;

  void Started() override;
  void PhysicsStep() override;

 private:
  Ref<CharacterController> body;
};
