#include "game/match/camera/watching.h"

#include <algorithm>

#include "engine/physics/physics.h"
#include "engine/render/scene/camera.h"
#include "game/ground/data/frame_parts.h"
#include "game/ground/scenes/load_scene_manager.h"
#include "game/ground/scenes/util.h"
#include "game/match/bodies/character.h"
#include "game/match/bodies/player_camera.h"
#include "game/match/camera/observer_move.h"
#include "game/match/controls/input_manager.h"

COMPONENT(Watching, Component)

static constexpr float away = 2.4f;  // metres

void Watching::Created() {
  instance = this;
  Character::died.Add(this, [this](Character& one) {
    if (!one.IsMine) return;
    throughHisEyes = false;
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
  constexpr double seesItself = 2;  // seconds
  Begin(Character::MyPlayer);
  co_await Seconds(seesItself);
}

// ---- who is watched

// While waiting for the next round, the camera moves on by itself some time after the watched player has died.
void Watching::Frame() {
  const Ref<Character>& me = Character::MyPlayer;
  if (LoadSceneManager::instance->isChanging || !me || !(me->isObserver || me->Status.IsDeath()) || ownBody) return;
  constexpr float forLong = 2;  // seconds
  const bool isOver = who ? secondsDown > forLong && HasRounds(Util::CurrentGameMode) : !me->isObserver;
  if (isOver || InputManager::GetKeyDown(KeyEvent::Fire)) WatchNext();
  if (who && InputManager::GetKeyDown(KeyEvent::Jump)) throughHisEyes = !throughHisEyes;
}
void Watching::WatchNext() {
  const Character& me = *Character::MyPlayer;
  const bool ownTeamOnly = !me.isObserver && me.GetTeamFlag() != eTEAMFLAG::INDIVIDUAL;
  const bool livingOnly = ownTeamOnly || HasRounds(Util::CurrentGameMode);
  std::vector<Ref<Character>> others = WhoPlays();
  std::erase_if(others, [&](const Ref<Character>& one) {
    return one->IsMine || (ownTeamOnly && Character::IsEnemy(me, *one)) || (livingOnly && one->Status.IsDeath());
  });
  if (const Ref<Character> next = Next(others)) Watch(*next);
  if (me._observerMove && who) me._observerMove->Follow();
}
void Watching::Watch(Character& whom) {
  Begin(&whom);
  Character::MyPlayer->_PlayerCamera->RotateValue(PlayerCamera::above, whom.object().Angles().y);
}
void Watching::Begin(Ref<Character> whom) {
  who = last = whom;
  secondsDown = wantedTurnAside = 0;
  eyeDistance = away;
}
Ref<Character> Watching::Next(const std::vector<Ref<Character>>& among) const {
  if (among.empty()) return nullptr;
  const auto now = std::find_if(among.begin(), among.end(), [this](auto& one) { return one.get() == last.get(); });
  return now == among.end() || now + 1 == among.end() ? among.front() : now[1];
}
void Watching::End() {
  who = nullptr;
  eyes.Close();
}

Character* Watching::SeenWithin() const {
  return throughHisEyes && who && !who->IsMine && who->Status.IsAlive() ? who.get() : nullptr;
}

// ---- camera position

void Watching::LateFrame() {
  const Ref<Character>& me = Character::MyPlayer;
  if (who) {
    const glm::vec2 look = me->_PlayerCamera->Look();
    Place(look.x, look.y);
  }
  const bool hasEyes = SeenWithin() || (me && !me->isObserver && me->Status.IsAlive());
  object().Get<Camera>()->flies = !hasEyes;
  bodies.Draw(SeenWithin(), me && me->_observerMove && me->_observerMove->ispPnetration);
}

// Free distance behind a point, up to `away`.
static float RoomBehind(glm::vec3 at, const glm::quat& turn) {
  constexpr float aside = .1f;
  const glm::vec3 back = turn * glm::vec3(0, 0, -1);
  float room = away;
  for (float side : {-aside, aside}) {  // a single ray may pass between two parts of a wall
    const auto wall = Physics::Ray(at + turn * glm::vec3(side, 0, 0), back, away + aside, PersonModel::ObjectLayer);
    if (wall) room = std::clamp(wall->distance - aside, 0.f, room);
  }
  return room;
}
// Moves the camera around a dead body if a wall hides it or leaves too little room.
void Watching::GoRound(glm::vec3 at, float pitch, float yaw) {
  constexpr float sides[] = {0, 45, -45, 90, -90, 135, -135, 180}, enough = 1.6f, hidden = .5f, rate = 5;
  const auto room = [&](float by) {
    const glm::quat turn = TurnOf({pitch, yaw + by, 0});
    const float behind = RoomBehind(at, turn);
    const glm::vec3 eye = at + turn * glm::vec3(0, 0, -behind), way = who->Hips->Position() - eye;
    const auto wall = Physics::Ray(eye, glm::normalize(way), glm::length(way) - .15f, PersonModel::ObjectLayer);
    return std::min(behind, enough) * (wall ? hidden : 1);
  };
  if (room(wantedTurnAside) < enough)
    wantedTurnAside =
        *std::max_element(std::begin(sides), std::end(sides), [&](float a, float b) { return room(a) < room(b); });
  turnAside = secondsDown > 0 ? Near(turnAside, wantedTurnAside, rate, float(Time::frame)) : wantedTurnAside;
}

// A body that falls off the map or into the sea is followed only while there is something below it.
glm::vec3 Watching::WhereHeLies() {
  constexpr float above = .5f, farthest = 20;
  const glm::vec3 hips = who->Hips->Position();
  const auto ground = Physics::Ray(hips + glm::vec3(0, above, 0), {0, -1, 0}, farthest, PersonModel::ObjectLayer);
  if (ground || secondsDown == 0) fallPlace = hips;
  return fallPlace;
}

void Watching::Place(float pitch, float yaw) {
  constexpr float overHead = .5f, leastDown = 25, goesBack = 6;
  Object& eye = object();
  if (Character* seer = SeenWithin()) return eyes.Open(*seer, eye);
  eyes.Close();
  const bool isDown = who->Status.IsDeath();
  const glm::vec3 at = isDown ? WhereHeLies() + glm::vec3(0, .7f, 0) : who->object().Position() + glm::vec3(0, 1.6f, 0);
  if (isDown) GoRound(at, pitch = std::max(pitch, leastDown), yaw);
  secondsDown = isDown ? secondsDown + float(Time::frame) : 0;
  const glm::quat turn = TurnOf({pitch, yaw + (isDown ? turnAside : 0), 0});
  const float most = RoomBehind(at, turn);  // the camera moves back smoothly when a wall no longer blocks it
  eyeDistance = std::min(most, Near(eyeDistance, most, goesBack, float(Time::frame)));
  const float lift = isDown ? 0 : overHead * (1 - eyeDistance / away);  // otherwise the head would fill the view
  eye.SetPosition(at + turn * glm::vec3(0, 0, -eyeDistance) + glm::vec3(0, lift, 0));
  eye.SetRotation(turn);
}
