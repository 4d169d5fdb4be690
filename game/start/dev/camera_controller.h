#pragma once
#include "engine/physics/character_controller.h"
#include "engine/ui/control.h"
#include "game/engine.h"

// A camera that fingers turn around a target: one turns it, two bring it nearer. It keeps out of walls.
struct CameraController : Widget, PointerTarget {
  std::array<Ref<Object>, 2> markers;  // where the fingers are
  float piovtY = 1.4f;                 // how far above the target's foot it looks

  void Follow(Ref<Object> who) { target = who; }
  void CameraSet();  // moves it; its target has moved already

  void Started() override;
  bool Catches() const override { return true; }
  bool Answers(Act act) const override { return act == Act::Down || act == Act::Up || act >= Act::DragBegin; }
  void Pointer(Act act, const Touched& touched) override;

 private:
  struct Finger {
    int id = -2;  // none
    glm::vec2 at{0};
  };
  Finger* Find(int id);
  void Drag(Finger& finger, glm::vec2 to);
  static float ClampAngle(float angle, float least, float most);

  Ref<Object> target;
  std::array<Finger, 2> fingers;
  Ref<CharacterController> body;   // of the camera
  glm::vec2 angles{0}, wanted{0};  // round the target: up, and to the side
  float distance = 5, wantedDistance = 5;
};
