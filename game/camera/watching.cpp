#include "game/camera/watching.h"

#include <algorithm>

#include "engine/physics/physics.h"
#include "game/bodies/character.h"

void Watching::Begin(Ref<Character> whom) {
  who = last = whom;
  lies = 0;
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

void Watching::Place(Object& eye, float pitch, float yaw) {
  constexpr float away = 2.4f, aside = .1f;
  if (Character* seer = SeenWithin()) return eyes.Open(*seer, eye);
  eyes.Close();
  const bool isDown = who->Status.IsDeath();
  lies = isDown ? lies + float(Time::frame) : 0;
  const glm::vec3 at =
      isDown ? who->Hips->Position() + glm::vec3(0, .35f, 0) : who->object().Position() + glm::vec3(0, 1.6f, 0);
  const glm::quat turn = TurnOf({isDown ? std::max(pitch, 25.f) : pitch, yaw, 0});
  const glm::vec3 back = turn * glm::vec3(0, 0, -1);
  float room = away;
  for (float side : {-aside, aside}) {  // one alone may pass between two parts of a wall
    const auto wall = Physics::Ray(at + turn * glm::vec3(side, 0, 0), back, away + aside, PersonModel::ObjectLayer);
    if (wall) room = std::clamp(wall->distance - aside, 0.f, room);
  }
  eye.SetPosition(at + back * room);
  eye.SetRotation(turn);
}
