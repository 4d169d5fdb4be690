/*
 * Turns input, recoil and scripted turns into the angles of the view, and places the eye at the
 * player's body. Input, kicks and the turning routines all go through Turn, which keeps pitch and
 * yaw within their ranges. Frame settles these angles and hands them to the living character;
 * LateFrame sets the position, and lets rotationSource override the rotation without touching
 * pitch and yaw. In free flight, Frame moves the camera itself and LateFrame does nothing.
 */
#include "game/match/characters/player_camera.h"

#include "engine/input/gyroscope.h"
#include "engine/input/keys.h"
#include "game/common/data/time_steps.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_move.h"
#include "game/match/characters/player_sit.h"
#include "game/match/controls/input_manager.h"

struct TextUI;

COMPONENT(PlayerCamera, Component, Zoom, arms)

namespace {
constexpr float maxPitch = 75;     // degrees, up and down
constexpr float kickSpeed = 4.2f;  // degrees per second for each degree of recoil
constexpr float turnSeconds = .1f;
constexpr double shakeInterval = 1 / 30.;  // seconds per half swing
}  // namespace

void PlayerCamera::Created() {
  defaultField = object().Get<Camera>()->fieldOfView;
  Gyroscope::Enable(Util::IsMobile());
}
void PlayerCamera::Disabled() {
  Util::HideMouse(false);
  Gyroscope::Enable(false);
}

// ---- view direction

void PlayerCamera::Frame() {
  if (LoadSceneManager::instance->isChanging) return;
  const bool isMessageOpen = UIManager::IsOpen<TextUI>(), canLook = !BlockRotate && !isMessageOpen;
  // A magnified picture moves faster across the screen, so the speed is divided by the
  // magnification: with a ScopedSpeed of 1.2 and a magnification of 4, the factor is .3.
  const float scopeFactor = isZoom && Zoom ? LookInput::ScopedSpeed() / magnification : 1;
  if (canLook && !rotationSource)
    Turn(look.Take(object().Get<Camera>()->fieldOfView / defaultField, isZoom, scopeFactor));
  const Ref<Character>& me = Character::MyPlayer;
  const bool isWaiting = me && me->Status.IsWatch && InGameSend::ReadyToSend;  // a latecomer, who watches this round
  Util::HideMouse(Util::IsPC() && me && canLook && (!InputBlock::All || isWaiting));
  if (isFree) return Fly();
  if (me && me->Status.IsAlive()) {
    InSubsteps(Time::frame, [this](float seconds) { Kick(seconds); });
    if (me->Move) {
      me->Move->AimAngle = pitch;
      me->object().SetAngles({0, yaw, 0});
    }
  }
  object().SetAngles({pitch, yaw, 0});
}
void PlayerCamera::Turn(glm::vec2 by) {
  pitch = std::clamp(pitch + by.x, -maxPitch, maxPitch);
  yaw = std::remainder(yaw + by.y, 360.f);
}
void PlayerCamera::RotateValue(float newPitch, float newYaw) {
  pitch = yaw = 0;
  // A pitch given as 350 becomes -10 here, where Turn alone would clamp it to 75.
  Turn({std::remainder(newPitch, 360.f), newYaw});
}
void PlayerCamera::SetFree(bool on) {
  isFree = on;
  Show(arms, !on);
}
void PlayerCamera::Fly() {
  constexpr float speed = 20;  // metres per second
  object().SetAngles({pitch, yaw, 0});
  const auto along = [](Key forward, Key back) { return float(Keys::Held(forward)) - float(Keys::Held(back)); };
  const glm::vec3 direction = object().Forward() * along(Key::W, Key::S) + object().Right() * along(Key::D, Key::A) +
                              glm::vec3(0, along(Key::Q, Key::E), 0);
  object().SetPosition(object().Position() + direction * speed * float(Time::frame));
}
void PlayerCamera::Kick(float seconds) {
  recoil.Update(seconds);
  const glm::vec2 kick = recoil.GetRot();
  if (followsKick) {
    Turn({kick.y - appliedKick.y, kick.x - appliedKick.x});  // relative, since the player may turn the view meanwhile
    appliedKick = kick;
    followsKick = recoil.IsKicking();
  } else {
    Turn(glm::vec2(kick.y, kick.x) * kickSpeed * seconds);
  }
}
void PlayerCamera::SniperRecoilStart() {
  // Recoil left from earlier shots is the baseline, so that Kick applies only what changes from
  // now on.
  appliedKick = recoil.GetRot();
  followsKick = true;
}
void PlayerCamera::Revive() {
  turning.Stop();
  recoil.Reset();
  followsKick = false;
}
void PlayerCamera::SetZoomFOV(float zoom, float heightShare) {
  magnification = zoom > 0 ? zoom : 1;
  // With a default field of 60, a zoom of 4 and a heightShare of .5 give 60 / 4 * .5 = 7.5
  // degrees.
  if (Zoom) Zoom->fieldOfView = defaultField / magnification * heightShare;
}

void PlayerCamera::Reverse() {
  turning.Stop();
  turning = Run(TurnAround());
}
void PlayerCamera::TurnTo(Ref<Character> whom) {
  turning.Stop();
  turning = Run(Follow(whom));
}
Routine PlayerCamera::Follow(Ref<Character> whom) {
  constexpr float rate = 5;
  constexpr double duration = 1.2;  // seconds
  for (const double end = Time::now + duration; whom && Time::now < end; co_await NextFrame()) {
    const glm::vec3 offset = whom->object().Position() - object().Position();
    const float remaining = std::remainder(glm::degrees(std::atan2(offset.x, offset.z)) - yaw, 360.f);
    // The share depends on the length of the frame: about 8% of the rest at 60 frames per second.
    // For a target that stands still, e^-6 or .25% of the angle is left after 1.2 seconds, at any
    // frame rate.
    Turn(glm::vec2(watchingPitch - pitch, remaining) * (1 - std::exp(-rate * float(Time::frame))));
  }
}
Routine PlayerCamera::TurnAround() {
  for (float remaining = 180; remaining > 0; co_await NextFrame()) {
    // 180 / .1 makes 1800 degrees per second, or 30 in a frame of 1/60 second. The minimum cuts
    // the last step, so that the turn ends at exactly 180.
    const float step = std::min(remaining, 180 / turnSeconds * float(Time::frame));
    remaining -= step;
    Turn({0, step});
  }
}

void PlayerCamera::Shake(float power) {
  auto random = [power] { return Random::Between(-power, power); };
  shake = {random(), random(), random()};
  shakenAt = Time::now;
}
glm::vec3 PlayerCamera::ShakeOffset() const {
  const double swings = std::floor((Time::now - shakenAt) / shakeInterval);
  // The sign flips with each swing while the size shrinks: 1, -.9, .81 and so on. It ends after 20
  // swings, which take 2/3 of a second, or once the offset is down to .05.
  const glm::vec3 offset = swings < 20 ? shake * float(std::pow(-.9, swings)) : glm::vec3(0);
  return glm::length(offset) > .05f ? offset : glm::vec3(0);
}

// ---- eye position

void PlayerCamera::LateFrame() {
  if (isFree) return;
  const Ref<Character>& me = Character::MyPlayer;
  if (me && (me->Status.IsAlive() || me->IsRespawning())) PlaceEye(*me);
  if (rotationSource) object().SetRotation(rotationSource->Rotation());
}
// The eye is at the centre of the body, whose collider keeps walls away on all sides.
void PlayerCamera::PlaceEye(const Character& me) {
  glm::vec3 at = me.object().Position();
  at.y += me._PlayerSit ? me._PlayerSit->EyeHeight() : 0;
  at.y -= UpdateStepLag(at.y, me.Move && (me.Move->IsGround() || me.Move->IsClimbing()));
  object().SetPosition(at + ShakeOffset());
}
// Stairs, landing and crouching move the body abruptly. The eye follows on a critically damped spring.
float PlayerCamera::UpdateStepLag(float height, bool isSupported) {
  constexpr float maxLag = .6f, stiffness = 26, teleportHeight = 1.5f;  // metres; per second; metres: teleported
  const auto seconds = float(Time::frame);
  if (seconds <= 0) return stepLag;
  const float rise = height - std::exchange(lastHeight, height);
  // So large a change of height within one frame isn't a step, so the eye goes along at once
  // instead of gliding there.
  if (std::abs(rise) > teleportHeight) return stepLag = stepLagSpeed = airSpeed = 0;
  if (isSupported) {
    stepLag = std::clamp(stepLag + rise, -maxLag, maxLag);
    // Landing after a fall at 5 metres per second raises the speed of the lag by 5, so the eye
    // first keeps sinking at that speed and then springs back.
    stepLagSpeed -= std::exchange(airSpeed, 0.f);
  } else {
    airSpeed = rise / seconds;
  }

  // This solves the spring exactly for the whole frame, so it stays stable in long frames. A step
  // of .2 m leaves a lag of about .186 m after the first 1/60 second.
  const float decay = std::exp(-stiffness * seconds), pull = stepLagSpeed + stiffness * stepLag;
  stepLag = (stepLag + pull * seconds) * decay;
  stepLagSpeed = (stepLagSpeed - stiffness * pull * seconds) * decay;
  return stepLag;
}
