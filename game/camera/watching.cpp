#include "game/camera/watching.h"

#include <algorithm>

#include "engine/physics/physics.h"
#include "game/bodies/character.h"
#include "game/data/frame_parts.h"

static constexpr float away = 2.4f;  // metres

void Watching::Begin(Ref<Character> whom) {
  who = last = whom;
  lies = wantedRound = 0;
  room = away;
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
  return within && who && !who->IsMine && who->Status.IsAlive() ? who.get() : nullptr;
}

// Behind it, before there is a wall.
static float RoomBehind(glm::vec3 at, const glm::quat& turn) {
  constexpr float aside = .1f;
  const glm::vec3 back = turn * glm::vec3(0, 0, -1);
  float room = away;
  for (float side : {-aside, aside}) {  // one alone may pass between two parts of a wall
    const auto wall = Physics::Ray(at + turn * glm::vec3(side, 0, 0), back, away + aside, PersonModel::ObjectLayer);
    if (wall) room = std::clamp(wall->distance - aside, 0.f, room);
  }
  return room;
}
// Where a wall keeps the eye too near to who lies there, or hides him, it goes round him.
void Watching::GoRound(glm::vec3 at, float pitch, float yaw) {
  constexpr float sides[] = {0, 45, -45, 90, -90, 135, -135, 180}, enough = 1.6f, hidden = .5f, rate = 5;
  const auto room = [&](float by) {
    const glm::quat turn = TurnOf({pitch, yaw + by, 0});
    const float behind = RoomBehind(at, turn);
    const glm::vec3 eye = at + turn * glm::vec3(0, 0, -behind), way = who->Hips->Position() - eye;
    const auto wall = Physics::Ray(eye, glm::normalize(way), glm::length(way) - .15f, PersonModel::ObjectLayer);
    return std::min(behind, enough) * (wall ? hidden : 1);
  };
  if (room(wantedRound) < enough)
    wantedRound =
        *std::max_element(std::begin(sides), std::end(sides), [&](float a, float b) { return room(a) < room(b); });
  round = lies > 0 ? Near(round, wantedRound, rate, float(Time::frame)) : wantedRound;
}

void Watching::Place(Object& eye, float pitch, float yaw) {
  constexpr float overHead = .5f, leastDown = 25, goesBack = 6;
  if (Character* seer = SeenWithin()) return eyes.Open(*seer, eye);
  eyes.Close();
  const bool isDown = who->Status.IsDeath();
  const glm::vec3 at =
      isDown ? who->Hips->Position() + glm::vec3(0, .7f, 0) : who->object().Position() + glm::vec3(0, 1.6f, 0);
  if (isDown) GoRound(at, pitch = std::max(pitch, leastDown), yaw);
  lies = isDown ? lies + float(Time::frame) : 0;
  const glm::quat turn = TurnOf({pitch, yaw + (isDown ? round : 0), 0});
  const float most = RoomBehind(at, turn);  // when a wall has passed between them, the eye goes back smoothly
  room = std::min(most, Near(room, most, goesBack, float(Time::frame)));
  const float lift = isDown ? 0 : overHead * (1 - room / away);  // or a head would be all that is seen
  eye.SetPosition(at + turn * glm::vec3(0, 0, -room) + glm::vec3(0, lift, 0));
  eye.SetRotation(turn);
}
