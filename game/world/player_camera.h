#pragma once
#include "engine/physics/physics.h"
#include "engine/render/scene/camera.h"
#include "game/world/recoil.h"

// The player's eyes, on the scene's main camera.
struct PlayerCamera : Component {
  static inline float ScreenSpeed = 22, ScreenSpeedZoom = 1, GyroSpeed = 1, GyroScreenSpeedZoom = 1;

  Maybe<Camera> Zoom;  // draws what a scope shows
  Recoil recoil;
  bool isZoom = false;
  bool BlockRotate = false, fixing = false;
  glm::vec3 restoreSeeVecter{0};

  struct Line {
    glm::vec3 from{0}, along{0, 0, 1};
  };
  Line GetRay() const { return {object().Position(), object().Forward()}; }
  void RotateValue(float /*pitch*/, float /*yaw*/) {}
  void SetZoomFOV(float /*times*/) {}
  void SniperRecoilStart() {}
  void Reverse() {}
  void Shake(float /*power*/) {}
  void restoreIndex() {}
  void freeFixingshow() {}
  void fixingShow(glm::vec3 /*direction*/, Object* /*as*/) {}
  void ResterSee(Object&) {}
};
