#include "clip.h"

#include <algorithm>
#include <cmath>

namespace engine {

void BonePose::Add(const BonePose& other, float part) {
  part *= other.weight;
  if (part <= 0) return;
  rotation = (weight > 0 ? rotation : glm::quat(0, 0, 0, 0)) +
             other.rotation * (glm::dot(rotation, other.rotation) < 0 && weight > 0 ? -part : part);
  offset += other.offset * part;
  scale = (weight > 0 ? scale : 0) + other.scale * part;
  weight += part;
}
void BonePose::Normalise() {
  if (weight <= 0) return;
  rotation = glm::normalize(rotation);
  offset /= weight;
  scale /= weight;
}
BonePose Mix(const BonePose& from, const BonePose& to, float part) {
  BonePose out;
  out.Add(from, 1 - part);
  out.Add(to, part);
  out.Normalise();
  return out;
}

BonePose Clip::Sample(size_t bone, float progress) const {
  const std::vector<BonePose>& boneFrames = frames[bone];
  if (boneFrames.size() == 1) return boneFrames[0];
  progress = loops ? progress - std::floor(progress) : std::clamp(progress, 0.f, 1.f);
  const float exact = progress * float(frameCount - 1);
  const size_t frame = std::min(size_t(exact), frameCount - 2);
  const BonePose &a = boneFrames[frame], &b = boneFrames[frame + 1];
  if (a == b) return a;  // exact, so that a frame in which nothing moves isn't drawn again
  const float part = exact - float(frame);
  const float signedPart = glm::dot(a.rotation, b.rotation) < 0 ? -part : part;
  return {glm::normalize(a.rotation * (1 - part) + b.rotation * signedPart), glm::mix(a.offset, b.offset, part),
          glm::mix(a.scale, b.scale, part), 1};
}
}  // namespace engine
