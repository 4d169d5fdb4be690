#include "clip.h"

#include <algorithm>
#include <cmath>

namespace engine {

void BonePose::Add(const BonePose& other, float part) {
  part *= other.weight;
  if (part <= 0) return;
  turn = (weight > 0 ? turn : glm::quat(0, 0, 0, 0)) +
         other.turn * (glm::dot(turn, other.turn) < 0 && weight > 0 ? -part : part);
  at += other.at * part;
  size = (weight > 0 ? size : 0) + other.size * part;
  weight += part;
}
void BonePose::Even() {
  if (weight <= 0) return;
  turn = glm::normalize(turn);
  at /= weight;
  size /= weight;
}
BonePose Mix(const BonePose& from, const BonePose& to, float part) {
  BonePose out;
  out.Add(from, 1 - part);
  out.Add(to, part);
  out.Even();
  return out;
}

BonePose Clip::Sample(size_t bone, float progress) const {
  const std::vector<BonePose>& own = frames[bone];
  if (own.size() == 1) return own[0];
  progress = loops ? progress - std::floor(progress) : std::clamp(progress, 0.f, 1.f);
  const float exact = progress * float(frameCount - 1);
  const size_t frame = std::min(size_t(exact), frameCount - 2);
  const BonePose &a = own[frame], &b = own[frame + 1];
  if (a == b) return a;  // exact, so that a frame in which nothing moves isn't drawn again
  const float part = exact - float(frame);
  const float side = glm::dot(a.turn, b.turn) < 0 ? -part : part;
  return {glm::normalize(a.turn * (1 - part) + b.turn * side), glm::mix(a.at, b.at, part),
          glm::mix(a.size, b.size, part), 1};
}
}  // namespace engine
