/*
 * Chooses whom the spectator watches and places the camera accordingly. The events died and
 * revived start and end the view of the player's own body; Frame then switches the target by time
 * or key, and LateFrame turns the target into a camera position. Place counts secondsDown while
 * the target is dead, and Frame reads it to decide when to move on.
 */
#include "game/match/camera/watching.h"

#include <algorithm>

#include "engine/physics/physics.h"
#include "engine/render/scene/camera.h"
#include "game/common/data/time_steps.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/match/camera/observer_move.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_camera.h"
#include "game/match/controls/input_manager.h"

COMPONENT(Watching, Component)

static constexpr float maxDistance = 2.4f;  // metres

void Watching::Created() {
  instance = this;
  Character::died.Add(this, [this](Character& one) {
    if (!one.IsMine) return;
    isFirstPerson = false;
    ownBody.Stop();
    ownBody = Run(ShowOwnBody());
  });
  Character::revived.Add(this, [this](Character& one) {
    if (!one.IsMine) return;
    ownBody.Stop();
    End();
  });
}
Routine Watching::ShowOwnBody() {
  constexpr double duration = 2;  // seconds
  Begin(Character::MyPlayer);
  // While this wait runs, ownBody makes Frame return early, so Fire cannot skip the view of the
  // body.
  co_await Seconds(duration);
}

// ---- who is watched

// A deadly hit may arrive before the notice of death. Until then, the camera stays where it is.
static bool MayWatch(const Character& me) {
  return me.isObserver || (me.Status.IsDeath() && !me.IsRespawning() && (me.IsDown() || me.Status.IsWatch));
}
// While waiting for the next round, the camera moves on by itself some time after the watched player has died.
void Watching::Frame() {
  const Ref<Character>& me = Character::MyPlayer;
  if (LoadSceneManager::instance->isChanging || !me || !MayWatch(*me) || ownBody) return;
  constexpr float delay = 2;  // seconds
  // Without a target, a dead player is given one at once, while an observer stays unattached until
  // Fire is pressed. With a target, only modes with rounds move on by themselves.
  const bool isOver = target ? secondsDown > delay && HasRounds(Util::CurrentGameMode) : !me->isObserver;
  if (isOver || InputManager::GetKeyDown(KeyEvent::Fire)) WatchNext();
  if (target && InputManager::GetKeyDown(KeyEvent::Jump)) isFirstPerson = !isFirstPerson;
}
void Watching::WatchNext() {
  const Character& me = *Character::MyPlayer;
  const bool ownTeamOnly = !me.isObserver && me.GetTeamFlag() != eTEAMFLAG::INDIVIDUAL;
  const bool livingOnly = ownTeamOnly || HasRounds(Util::CurrentGameMode);
  std::vector<Ref<Character>> others = ActivePlayers();
  std::erase_if(others, [&](const Ref<Character>& one) {
    return one->IsMine || (ownTeamOnly && Character::IsEnemy(me, *one)) || (livingOnly && one->Status.IsDeath());
  });
  if (const Ref<Character> next = Next(others)) Watch(next);
  if (me._observerMove && target) me._observerMove->Follow();
}
void Watching::Watch(Ref<Character> whom) {
  Begin(whom);
  Character::MyPlayer->_PlayerCamera->RotateValue(PlayerCamera::watchingPitch, whom->object().Angles().y);
}
void Watching::Begin(Ref<Character> whom) {
  target = last = whom;
  // Zero tells CircleBody and BodyPosition that this is the first frame with the target, so they
  // take its values at once instead of carrying on from the previous one.
  secondsDown = targetSideAngle = 0;
  eyeDistance = maxDistance;
}
Ref<Character> Watching::Next(const std::vector<Ref<Character>>& among) const {
  if (among.empty()) return nullptr;
  const auto now = std::find_if(among.begin(), among.end(), [this](auto& one) { return one.get() == last.get(); });
  // With players A, B and C, the last watched B leads to C, and C leads back to A. If last has
  // been filtered out, as the player's own body is, the search starts over at the front.
  return now == among.end() || now + 1 == among.end() ? among.front() : now[1];
}
void Watching::End() {
  target = nullptr;
  eyes.Close();
}

// A dead target is shown from behind although isFirstPerson stays set, so the next living one is
// seen through their eyes again.
Character* Watching::FirstPersonTarget() const {
  return isFirstPerson && target && !target->IsMine && target->Status.IsAlive() ? target.get() : nullptr;
}

// ---- camera position

void Watching::LateFrame() {
  const Ref<Character>& me = Character::MyPlayer;
  const bool isWatching = target && MayWatch(*me);
  // This runs on every frame without a first-person target, so Close has to bear repeated calls.
  if (!isWatching || !FirstPersonTarget()) eyes.Close();
  if (isWatching) {
    const glm::vec2 look = me->_PlayerCamera->Look();
    Place(look.x, look.y);
  }
  const bool hasEyes = FirstPersonTarget() || (me && !me->isObserver && me->Status.IsAlive());
  object().Get<Camera>()->isFree = !hasEyes || object().Get<PlayerCamera>()->IsFree();
  bodies.Draw(FirstPersonTarget(), me && me->_observerMove && me->_observerMove->ispPnetration);
}

// Free distance behind a point, up to `maxDistance`.
static float FreeDistanceBehind(glm::vec3 at, const glm::quat& turn) {
  constexpr float margin = .1f;
  const glm::vec3 backwards = turn * glm::vec3(0, 0, -1);
  float freeDistance = maxDistance;
  for (float side : {-margin, margin}) {  // a single ray may pass between two parts of a wall
    const auto wall =
        Physics::Raycast(at + turn * glm::vec3(side, 0, 0), backwards, maxDistance + margin, PersonModel::ObjectLayer);
    // Hits at 1.5 and 1.0 give 1.4, then 0.9: the upper bound of the clamp keeps the shorter
    // result. A wall nearer than the margin gives 0.
    if (wall) freeDistance = std::clamp(wall->distance - margin, 0.f, freeDistance);
  }
  return freeDistance;
}
// Moves the camera around a dead body if a wall hides it or leaves too little room.
void Watching::CircleBody(glm::vec3 at, float pitch, float yaw) {
  constexpr float sides[] = {0, 45, -45, 90, -90, 135, -135, 180}, minRoom = 1.6f, hiddenFactor = .5f, rate = 5;
  const auto room = [&](float angle) {
    const glm::quat turn = RotationFromAngles({pitch, yaw + angle, 0});
    const float behind = FreeDistanceBehind(at, turn);
    const glm::vec3 eye = at + turn * glm::vec3(0, 0, -behind), offset = target->Hips->Position() - eye;
    const auto wall =
        Physics::Raycast(eye, glm::normalize(offset), glm::length(offset) - .15f, PersonModel::ObjectLayer);
    // Room beyond 1.6 counts as 1.6, so that among equally good sides the first one listed, with
    // the smallest turn, wins. A hidden view with full room scores 0.8 and loses to a clear one
    // with 1.0.
    return std::min(behind, minRoom) * (wall ? hiddenFactor : 1);
  };
  if (room(targetSideAngle) < minRoom)
    targetSideAngle =
        *std::max_element(std::begin(sides), std::end(sides), [&](float a, float b) { return room(a) < room(b); });
  sideAngle = secondsDown > 0 ? Damp(sideAngle, targetSideAngle, rate, float(Time::frame)) : targetSideAngle;
}

// A body that falls off the map or into the sea is followed only while there is something below it.
glm::vec3 Watching::BodyPosition() {
  constexpr float startHeight = .5f, maxDepth = 20;
  const glm::vec3 hips = target->Hips->Position();
  const auto ground =
      Physics::Raycast(hips + glm::vec3(0, startHeight, 0), {0, -1, 0}, maxDepth, PersonModel::ObjectLayer);
  // The first frame takes the hips even if nothing is below them; otherwise the position of an
  // earlier body would be used.
  if (ground || secondsDown == 0) lastBodyPosition = hips;
  return lastBodyPosition;
}

void Watching::Place(float pitch, float yaw) {
  constexpr float closeLift = .5f, minPitch = 25, backOffRate = 6;
  Object& eye = object();
  if (Character* player = FirstPersonTarget()) return eyes.Update(*player, eye);
  const bool isDead = target->Status.IsDeath();
  const glm::vec3 at =
      isDead ? BodyPosition() + glm::vec3(0, .7f, 0) : target->object().Position() + glm::vec3(0, 1.6f, 0);
  if (isDead) CircleBody(at, pitch = std::max(pitch, minPitch), yaw);
  // Counted only after BodyPosition and CircleBody, which must still see 0 on the first frame.
  secondsDown = isDead ? secondsDown + float(Time::frame) : 0;
  const glm::quat turn = RotationFromAngles({pitch, yaw + (isDead ? sideAngle : 0), 0});
  const float room = FreeDistanceBehind(at, turn);  // the camera moves back smoothly when a wall no longer blocks it
  eyeDistance = std::min(room, Damp(eyeDistance, room, backOffRate, float(Time::frame)));
  // At a distance of 2.4 the lift is 0, at 1.2 it is .25, and right at the player .5.
  const float lift =
      isDead ? 0 : closeLift * (1 - eyeDistance / maxDistance);  // otherwise the head would fill the view
  eye.SetPosition(at + turn * glm::vec3(0, 0, -eyeDistance) + glm::vec3(0, lift, 0));
  eye.SetRotation(turn);
}
