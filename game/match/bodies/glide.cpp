#include "game/match/bodies/glide.h"

constexpr float apart = .1f;    // seconds between two messages
constexpr float tooFar = 7.5f;  // metres; the body is teleported

// A point that lies against the direction of movement was sent before the last one.
bool Glide::IsOvertaken(glm::vec3 way, glm::vec3 ahead) {
  way.y = ahead.y = 0;
  const float far = glm::length(way), runs = glm::length(ahead);
  const bool back = runs > 0 && far > .05f && glm::dot(way, ahead) < -.5f * far * runs;
  return dropped = back && !dropped;  // twice in a row means that the player is pushed
}

void Glide::To(const Object& body, glm::vec3 point, float angle, glm::vec3 ahead, float speed) {
  if (!std::exchange(moves, true)) {
    lastPoint = at = body.Position();
    lastYaw = yaw = body.Angles().y;
  }
  const float waited = float(Time::now - std::exchange(lastHeardAt, Time::now));
  if (waited < .5f) longestDelay = std::max(longestDelay * .97f, waited - apart);
  const glm::vec3 way = point - lastPoint;
  if (glm::length(point - at) > tooFar) {
    legs.clear();
    at = point;
    yaw = angle;
    jumps = true;
  } else if (IsOvertaken(way, ahead)) {
    return;
  } else if (way != glm::vec3(0) || angle != lastYaw) {
    legs.push_back({point, angle, std::max(apart, glm::length(glm::vec2(way.x, way.z)) / std::max(speed, 1.f))});
  }
  lastPoint = point;
  lastYaw = angle;
  stands = ahead == glm::vec3(0);
}

// Moves faster when there is more path than needed for smooth movement, slower when the next message may be late.
void Glide::Follow(float seconds) {
  constexpr float reserve = .04f, slowest = .7f, fastest = 1.4f;
  float ahead = 0;
  for (const Leg& leg : legs) ahead += leg.seconds;
  const float pace = std::clamp(1 + (ahead - reserve - longestDelay) * 1.5f, stands ? 1 : slowest, fastest);
  for (float left = seconds * pace; left > 0 && !legs.empty();) {
    Leg& leg = legs.front();
    const float part = std::min(left / leg.seconds, 1.f);
    at += (leg.to - at) * part;
    yaw += std::remainder(leg.yaw - yaw, 360.f) * part;
    leg.seconds -= left;
    left = -leg.seconds;
    if (leg.seconds <= 0) legs.erase(legs.begin());
  }
}
void Glide::Step(Object& body) {
  constexpr float roundsCorners = .05f, there = .01f;  // seconds; metres
  if (!moves) return;
  const auto seconds = float(Time::frame);
  Follow(seconds);
  const glm::vec3 way = at - body.Position();
  const float turn = std::remainder(yaw - body.Angles().y, 360.f);
  const bool arrives = std::exchange(jumps, false) || (glm::length(way) < there && std::abs(turn) < .5f);
  const float part = arrives ? 1 : 1 - std::exp(-seconds / roundsCorners);
  body.SetPosition(body.Position() + way * part);
  body.SetAngles({0, body.Angles().y + turn * part, 0});
  moves = !arrives || !legs.empty();
}
