#pragma once
#include "engine/physics/character_controller.h"
#include "engine/ui/control.h"
#include "game/engine.h"

// An orbit camera controlled by touch: one finger turns it around the target, two fingers zoom. It doesn't enter walls.
struct CameraController : Widget, PointerTarget {
  std::array<Ref<Object>, 2> markers;  // show the positions of the fingers
  float piovtY = 1.4f;                 // height of the point it looks at, above the target's feet

  void Follow(Ref<Object> who) { target = who; }
  void CameraSet();  // moves the camera; call this after the target has moved

  void Started() override;
  bool BlocksPointer() const override { return true; }
  bool Answers(Act act) const override { return act == Act::Down || act == Act::Up || act >= Act::DragBegin; }
  void Pointer(Act act, const EventArguments& touched) override;

 private:
  struct Finger {
    int id = -2;  // none
    glm::vec2 at{0};
  };
  Finger* Find(int id);
  void Drag(Finger& finger, glm::vec2 to);
  static float ClampAngle(float angle, float min, float max);

  Ref<Object> target;
  std::array<Finger, 2> fingers;
  Ref<CharacterController> body;         // the camera's
  glm::vec2 angles{0}, targetAngles{0};  // pitch and yaw around the target
  float distance = 5, targetDistance = 5;
};
