/*
 * Keeps one pitch and yaw for the player's view, fed by look input, recoil and timed turns, and
 * puts the camera at the body's eye. Frame takes the input and the kick, then hands the angles to
 * the body and the camera. LateFrame places the eye, and its copy of another object's rotation
 * overrides what Frame set. Changes of angle go through Turn, which keeps them in range. Reverse
 * and TurnTo share one running routine, so starting either ends the other.
 */
#include "game/match/bodies/player_camera.h"

#include "engine/input/gyroscope.h"
#include "game/ground/data/frame_parts.h"
#include "game/ground/scenes/load_scene_manager.h"
#include "game/ground/scenes/util.h"
#include "game/ground/ui/ui_manager.h"
#include "game/match/bodies/character.h"
#include "game/match/bodies/player_move.h"
#include "game/match/bodies/player_sit.h"
#include "game/match/controls/input_manager.h"

struct TextUI;

COMPONENT(PlayerCamera, Component, Zoom)

namespace {
constexpr float steepest = 75;      // max pitch in degrees, up and down
constexpr float kicks = 4.2f;       // degrees per second for each degree of recoil
constexpr float turnsBackIn = .1f;  // seconds
constexpr double shakes = 1 / 30.;  // seconds per half swing
}  // namespace

void PlayerCamera::Created() {
  usualField = object().Get<Camera>()->fieldOfView;
  Gyroscope::Enable(Util::IsMobile());
}
void PlayerCamera::Disabled() {
  Util::HideMouse(false);
  Gyroscope::Enable(false);
}

// ---- view direction

void PlayerCamera::Frame() {
  if (LoadSceneManager::instance->isChanging) return;
  const bool isAsked = UIManager::IsOpen<TextUI>(), looks = !BlockRotate && !isAsked;
  const float scope = isZoom && Zoom ? LookInput::ScopedSpeed() / magnification : 1;
  // Input turns the view less in proportion to a narrower field: 30 degrees instead of 60 halves
  // it. With a scope, the magnification divides it further.
  if (looks && !fixedAs) Turn(look.Take(object().Get<Camera>()->fieldOfView / usualField, isZoom, scope));
  const Ref<Character>& me = Character::MyPlayer;
  Util::HideMouse(Util::IsPC() && me && looks && !InputBlock::All);
  // A dead player can still turn the camera, but the body no longer turns with it and recoil
  // stands still.
  if (me && me->Status.IsAlive()) {
    InParts(Time::frame, [this](float seconds) { Kick(seconds); });
    if (me->Move) {
      // The body gets only the yaw and stays upright; the pitch reaches it as AimAngle.
      me->Move->AimAngle = pitch;
      me->object().SetAngles({0, yaw, 0});
    }
  }
  object().SetAngles({pitch, yaw, 0});
}
void PlayerCamera::Turn(glm::vec2 by) {
  pitch = std::clamp(pitch + by.x, -steepest, steepest);
  // Wraps into -180 to 180, so 170 + 20 becomes -170.
  yaw = std::remainder(yaw + by.y, 360.f);
}
void PlayerCamera::RotateValue(float newPitch, float newYaw) {
  // Turn adds, so both start from zero. The pitch is wrapped first: 350 means -10, and would
  // otherwise be clamped to 75.
  pitch = yaw = 0;
  Turn({std::remainder(newPitch, 360.f), newYaw});
}
void PlayerCamera::Kick(float seconds) {
  recoil.Update(seconds);
  const glm::vec2 kick = recoil.GetRot();
  if (followsKick) {
    Turn({kick.y - kickSoFar.y, kick.x - kickSoFar.x});  // relative, since the player may turn the view meanwhile
    kickSoFar = kick;
    followsKick = kick != glm::vec2(0);
  } else {
    // Here recoil is a speed, not an offset: 2 degrees of it turn the view by 8.4 degrees a
    // second, and nothing turns it back.
    Turn(glm::vec2(kick.y, kick.x) * kicks * seconds);
  }
}
void PlayerCamera::SniperRecoilStart() {
  // Starts from the recoil that is already there, or the first step would add it to the view in
  // one jump.
  kickSoFar = recoil.GetRot();
  followsKick = true;
}
void PlayerCamera::Revive() {
  turning.Stop();
  recoil.Rest();
  followsKick = false;
}
void PlayerCamera::SetZoomFOV(float times, float shown) {
  // Frame divides by the magnification too, so it must not become 0.
  magnification = times > 0 ? times : 1;
  if (Zoom) Zoom->fieldOfView = usualField / magnification * shown;
}

void PlayerCamera::Reverse() {
  turning.Stop();
  turning = Run(TurnBack());
}
void PlayerCamera::TurnTo(Ref<Character> whom) {
  turning.Stop();
  turning = Run(Follow(whom));
}
Routine PlayerCamera::Follow(Ref<Character> whom) {
  constexpr float rate = 5;
  constexpr double lasts = 1.2;  // seconds
  for (const double end = Time::now + lasts; whom && Time::now < end; co_await NextFrame()) {
    const glm::vec3 way = whom->object().Position() - object().Position();
    // The shorter way round: from yaw -170 to 170 it is -20, not 340.
    const float left = std::remainder(glm::degrees(std::atan2(way.x, way.z)) - yaw, 360.f);
    // Covers the same share of the way in the same time at any frame rate, about 63% in 0.2
    // seconds.
    Turn(glm::vec2(above - pitch, left) * (1 - std::exp(-rate * float(Time::frame))));
  }
}
Routine PlayerCamera::TurnBack() {
  for (float left = 180; left > 0; co_await NextFrame()) {
    // 1800 degrees a second; the last step is cut to what is left, so that the sum is exactly 180.
    const float step = std::min(left, 180 / turnsBackIn * float(Time::frame));
    left -= step;
    Turn({0, step});
  }
}

void PlayerCamera::Shake(float power) {
  auto some = [power] { return Random::Between(-power, power); };
  shake = {some(), some(), some()};
  shakenAt = Time::now;
}
glm::vec3 PlayerCamera::Shaken() const {
  const double times = std::floor((Time::now - shakenAt) / shakes);
  // Each half swing reverses the offset and takes a tenth off: 1, -0.9, 0.81. After 20 of them,
  // two thirds of a second, it ends.
  const glm::vec3 now = times < 20 ? shake * float(std::pow(-.9, times)) : glm::vec3(0);
  return glm::length(now) > .05f ? now : glm::vec3(0);
}

// ---- eye position

void PlayerCamera::LateFrame() {
  if (const Ref<Character>& me = Character::MyPlayer; me && me->Status.IsAlive()) PlaceEye(*me);
  if (fixedAs) object().SetRotation(fixedAs->Rotation());
}
// The eye is at the centre of the body, whose collider keeps walls away on all sides.
void PlayerCamera::PlaceEye(const Character& me) {
  glm::vec3 at = me.object().Position();
  at.y += me._PlayerSit ? me._PlayerSit->EyeHeight() : 0;
  // Climbed advances the spring, so it must be called just once a frame.
  at.y -= Climbed(at.y, me.Move && (me.Move->IsGround() || me.Move->Climbs()));
  object().SetPosition(at + Shaken());
}
// Stairs, landing and crouching move the body abruptly. The eye follows on a critically damped spring.
float PlayerCamera::Climbed(float height, bool stands) {
  constexpr float most = .6f, stiff = 26, farthest = 1.5f;  // metres; per second; metres: teleported
  const auto seconds = float(Time::frame);
  // Without elapsed time, the speed below would divide by zero. lastHeight stays as it is, so the
  // next frame still counts the movement.
  if (seconds <= 0) return stepLag;
  const float rises = height - std::exchange(lastHeight, height);
  if (std::abs(rises) > farthest) return stepLag = stepLagSpeed = airSpeed = 0;
  if (stands) {
    // A step up of 0.3 adds 0.3 to the lag, so the eye stays at its old height at first and then
    // catches up.
    stepLag = std::clamp(stepLag + rises, -most, most);
    // On landing, the eye keeps the speed of the fall: -6 in the air makes the lag grow by 6 a
    // second, so the eye dips and comes back.
    stepLagSpeed -= std::exchange(airSpeed, 0.f);
  } else {
    airSpeed = rises / seconds;
  }

  // The exact solution of the spring, which stays stable in long frames. A lag of 0.3 at rest
  // shrinks to about 0.28 after 1/60 second.
  const float left = std::exp(-stiff * seconds), pull = stepLagSpeed + stiff * stepLag;
  stepLag = (stepLag + pull * seconds) * left;
  stepLagSpeed = (stepLagSpeed - stiff * pull * seconds) * left;
  return stepLag;
}
