#pragma once
#include "engine/physics/physics.h"
#include "engine/render/scene/camera.h"
#include "game/match/characters/look_input.h"
#include "game/match/weapons/recoil.h"

struct Character;

// The player's view, on the scene's main camera.
struct PlayerCamera : Component {
  static constexpr float watchingPitch = 10;  // initial pitch in degrees when watching another player

  OptionalRef<Camera> Zoom;  // renders the view through a scope
  OptionalRef<Camera> arms;  // renders them and the weapon, over the world
  Recoil recoil;
  bool BlockRotate = false, isZoom = false;

  struct AimRay {
    glm::vec3 origin{0}, direction{0, 0, 1};
  };
  AimRay GetRay() const { return {object().Position(), object().Forward()}; }
  float GetAimAngle() const { return object().Angles().x; }
  glm::vec2 Look() const { return {pitch, yaw}; }  // degrees
  void RotateValue(float newPitch, float newYaw);
  void Reverse();                    // turns around quickly
  void TurnTo(Ref<Character> whom);  // turns slowly, to show a dead player who killed them
  void Shake(float power);
  void SetZoomFOV(float zoom,
                  float heightShare = 1);  // magnification; share of the screen's height that the picture covers
  void SniperRecoilStart();                // the view follows all of the next kick, and returns
  void Revive();
  void fixingShow(Object* as) { rotationSource = as; }  // copies the rotation of that object until freed
  void freeFixingshow() { rotationSource = nullptr; }
  void SetFree(bool on);  // flies through everything, while the character stays where it is
  bool IsFree() const { return isFree; }

  void Created() override;
  void Disabled() override;
  void Frame() override;
  void LateFrame() override;

 private:
  void Turn(glm::vec2 by);
  void Fly();
  void Kick(float seconds);
  void PlaceEye(const Character& me);
  float UpdateStepLag(float height, bool isSupported);
  glm::vec3 ShakeOffset() const;
  Routine TurnAround();
  Routine Follow(Ref<Character> whom);

  LookInput look;
  RoutineHandle turning;
  float defaultField = 60, pitch = 0, yaw = 0;
  float magnification = 1;               // of the scope
  float lastHeight = 0, stepLag = 0;     // metres
  float stepLagSpeed = 0, airSpeed = 0;  // metres per second
  glm::vec2 appliedKick{0};              // part of the followed kick that is already applied
  bool followsKick = false;
  glm::vec3 shake{0};
  Ref<Object> rotationSource;
  bool isFree = false;
  double shakenAt = 0;
};
