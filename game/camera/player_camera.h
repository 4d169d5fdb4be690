#pragma once
#include "engine/physics/physics.h"
#include "engine/render/scene/camera.h"
#include "game/camera/watching.h"
#include "game/controls/look_input.h"
#include "game/weapons/recoil.h"

// The player's eyes, on the scene's main camera: his own, or from outside on whom he watches.
struct PlayerCamera : Component {
  static inline float ScreenSpeed = 22, ScreenSpeedZoom = 1, GyroSpeed = 1, GyroScreenSpeedZoom = 1;

  Maybe<Camera> Zoom;  // draws what a scope shows
  Recoil recoil;
  bool BlockRotate = false, fixing = false, isZoom = false, isObserver = false;
  glm::vec3 restoreSeeVecter{0};

  struct Line {
    glm::vec3 from{0}, along{0, 0, 1};
  };
  Line GetRay() const { return {object().Position(), object().Forward()}; }
  float GetAimAngle() const { return object().Angles().x; }
  void RotateValue(float newPitch, float newYaw);
  void Reverse();  // looks back, at once
  void Shake(float power);
  void SetZoomFOV(float times);
  void SniperRecoilStart();  // the view follows the whole of the next kick, and comes back
  void Death();
  void Revive();
  bool IsWatching() const { return bool(watching.who); }

  // For who only watches: a view that stays as it was set.
  void restoreIndex();
  void freeFixingshow();
  void fixingShow(glm::vec3 direction, Object* as);
  void ResterSee(Object& as) { restoreSeeVecter = as.Forward(); }

  void Created() override;
  void Disabled() override;
  void Frame() override;
  void LateFrame() override;

 private:
  void Turn(glm::vec2 by);
  void Kick();
  void Watch();
  void PlaceEye(const Character& me);
  glm::vec3 Shaken() const;
  Routine ShowOwnBody();
  Routine TurnBack();

  LookInput look;
  Watching watching;
  Ref<Character> lastWatched;
  Running ownBody, turning;
  float usualField = 60, pitch = 0, yaw = 0;
  glm::vec2 kickedFrom{0};
  bool followsKick = false;
  glm::vec3 shake{0}, fixed{0};
  Ref<Object> fixedAs;
  double shakenAt = 0;
};
