#pragma once
#include "engine/physics/physics.h"
#include "engine/render/scene/camera.h"
#include "game/match/bodies/look_input.h"
#include "game/match/weapons/recoil.h"

struct Character;

// The player's eyes, on the scene's main camera.
struct PlayerCamera : Component {
  static constexpr float above = 10;  // degrees, from which somebody else is seen at first

  Maybe<Camera> Zoom;  // draws what a scope shows
  Recoil recoil;
  bool BlockRotate = false, isZoom = false;

  struct Line {
    glm::vec3 from{0}, along{0, 0, 1};
  };
  Line GetRay() const { return {object().Position(), object().Forward()}; }
  float GetAimAngle() const { return object().Angles().x; }
  glm::vec2 Look() const { return {pitch, yaw}; }  // degrees
  void RotateValue(float newPitch, float newYaw);
  void Reverse();                    // looks back, at once
  void TurnTo(Ref<Character> whom);  // without haste: who has died sees by whom
  void Shake(float power);
  void SetZoomFOV(float times, float shown = 1);  // in a picture of that part of the screen's height
  void SniperRecoilStart();                       // the view follows the whole of the next kick, and comes back
  void Revive();
  void fixingShow(Object* as) { fixedAs = as; }  // looks as that does, until it is freed
  void freeFixingshow() { fixedAs = nullptr; }

  void Created() override;
  void Disabled() override;
  void Frame() override;
  void LateFrame() override;

 private:
  void Turn(glm::vec2 by);
  void Kick(float seconds);
  void PlaceEye(const Character& me);
  float Climbed(float height, bool stands);
  glm::vec3 Shaken() const;
  Routine TurnBack();
  Routine Follow(Ref<Character> whom);

  LookInput look;
  Running turning;
  float usualField = 60, pitch = 0, yaw = 0;
  float magnification = 1;               // by a scope
  float lastHeight = 0, stepLag = 0;     // metres
  float stepLagSpeed = 0, airSpeed = 0;  // metres a second
  glm::vec2 kickSoFar{0};                // by the shot that it follows
  bool followsKick = false;
  glm::vec3 shake{0};
  Ref<Object> fixedAs;
  double shakenAt = 0;
};
