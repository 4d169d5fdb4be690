#pragma once
#include "engine/animation/animator.h"
#include "game/start/dev/camera_controller.h"
#include "game/start/dev/drag_area.h"

// A virtual joystick that walks a body about.
struct PlayerController : Component {
  float moveSpeed = 4;  // metres a second
  Ref<Object> walked;
  Ref<DragArea> joystick;
  Ref<Object> background;
  Ref<CameraController> orbit;

  void Started() override;
  void PhysicsStep() override;

 private:
  Ref<CharacterController> body;
};
