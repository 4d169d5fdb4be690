#include "game/bodies/glide.h"

constexpr float tooFar = 7.5f;  // metres: it is put there
constexpr float slack = 1.15f;  // a message may come late

void Glide::To(const Object& body, glm::vec3 to, float angle) {
  const float waited = float(Time::now - std::exchange(toldAt, Time::now));
  if (waited < .3f) apart = glm::mix(apart, std::max(waited, .03f), .2f);
  place = to;
  yaw = angle;
  const glm::vec3 way = place - body.Position();
  left = glm::length(way) > tooFar ? 0 : apart * slack;
  if (left <= 0) left = 1e-6f;
  velocity = way / left;
  turning = std::remainder(yaw - body.Angles().y, 360.f) / left;
}
void Glide::Step(Object& body) {
  if (left <= 0) return;
  const float seconds = float(Time::frame);
  left -= seconds;
  if (left <= 0) {
    body.SetPosition(place);
    body.SetAngles({0, yaw, 0});
  } else {
    body.SetPosition(body.Position() + velocity * seconds);
    body.SetAngles({0, body.Angles().y + turning * seconds, 0});
  }
}
