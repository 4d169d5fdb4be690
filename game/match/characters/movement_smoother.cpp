#include "game/match/characters/movement_smoother.h"

constexpr float messageInterval = .1f;    // seconds between two messages
constexpr float teleportDistance = 7.5f;  // metres; beyond, the character is teleported

// Whether a position is out of date. One that lies against the direction of movement was sent before the last one.
bool MovementSmoother::IsOvertaken(glm::vec3 offset, glm::vec3 direction) {
  offset.y = direction.y = 0;
  const float distance = glm::length(offset), speed = glm::length(direction);
  const bool isBackwards = speed > 0 && distance > .05f && glm::dot(offset, direction) < -.5f * distance * speed;
  return wasOvertaken = isBackwards && !wasOvertaken;  // twice in a row means that the player is pushed
}

void MovementSmoother::To(const Object& body, glm::vec3 point, float angle, glm::vec3 direction, float speed) {
  if (!std::exchange(isMoving, true)) {
    lastPoint = at = body.Position();
    lastYaw = yaw = body.Angles().y;
  }
  const float elapsed = float(Time::now - std::exchange(lastReceivedAt, Time::now));
  const float delay = isStanding ? 0 : elapsed - messageInterval;  // players who stand still send nothing
  if (elapsed < .5f) maxDelay = std::max(maxDelay * .97f, delay);
  const glm::vec3 offset = point - lastPoint;
  if (glm::length(point - at) > teleportDistance) {
    path.clear();
    at = point;
    yaw = angle;
    isTeleported = true;
  } else if (IsOvertaken(offset, direction)) {
    return;
  } else if (offset != glm::vec3(0) || angle != lastYaw) {
    path.push_back(
        {point, angle, std::max(messageInterval, glm::length(glm::vec2(offset.x, offset.z)) / std::max(speed, 1.f))});
  }
  lastPoint = point;
  lastYaw = angle;
  isStanding = direction == glm::vec3(0);
}

// Moves faster when there is more path than needed for smooth movement, slower when the next message may be late. After
// a long gap in the connection, it skips most of the path: otherwise, players would aim at outdated positions for
// seconds.
void MovementSmoother::Advance(float seconds) {
  constexpr float reserve = .04f, slowest = .7f, fastest = 1.4f, maxBacklog = .6f;
  float queued = 0;
  for (const Segment& segment : path) queued += segment.seconds;
  const float rate = std::clamp(1 + (queued - reserve - maxDelay) * 1.5f, isStanding ? 1 : slowest, fastest);
  const float outdated = queued - maxDelay - maxBacklog;
  for (float remaining = std::max(seconds * rate, outdated); remaining > 0 && !path.empty();) {
    Segment& segment = path.front();
    const float share = std::min(remaining / segment.seconds, 1.f);
    at += (segment.to - at) * share;
    yaw += std::remainder(segment.yaw - yaw, 360.f) * share;
    segment.seconds -= remaining;
    remaining = -segment.seconds;
    if (segment.seconds <= 0) path.erase(path.begin());
  }
}
void MovementSmoother::Step(Object& body) {
  constexpr float smoothing = .05f, arrivalDistance = .01f;  // seconds; metres
  if (!isMoving) return;
  const auto seconds = float(Time::frame);
  Advance(seconds);
  const glm::vec3 offset = at - body.Position();
  const float turn = std::remainder(yaw - body.Angles().y, 360.f);
  const bool hasArrived =
      std::exchange(isTeleported, false) || (glm::length(offset) < arrivalDistance && std::abs(turn) < .5f);
  const float share = hasArrived ? 1 : 1 - std::exp(-seconds / smoothing);
  body.SetPosition(body.Position() + offset * share);
  body.SetAngles({0, body.Angles().y + turn * share, 0});
  isMoving = !hasArrived || !path.empty();
}
