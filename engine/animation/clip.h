#pragma once
#include <glm/gtc/quaternion.hpp>

#include "engine/assets/asset.h"

namespace engine {

// The pose of one bone: offset, rotation and scale relative to its place in the template.
struct BonePose {
  glm::quat rotation{1, 0, 0, 0};
  glm::vec3 offset{0};
  float scale = 1;
  float weight = 0;  // 0 = the bone isn't animated

  void Add(const BonePose& other, float part);  // adds to a weighted sum; call Normalise afterwards
  void Normalise();

  bool operator==(const BonePose&) const = default;
};
BonePose Mix(const BonePose& from, const BonePose& to, float part);

// An animation of named bones. File format: docs/animations.md.
class Clip {
 public:
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Clip> Read(const File& file);

  const std::string& Name() const { return name; }  // file name without folder and extension
  float Length() const { return length; }           // seconds
  bool Loops() const { return loops; }
  const std::vector<std::string>& Bones() const { return bones; }
  // `progress` is in lengths of the clip. Beyond 1, loops go on and other clips stay at their end.
  BonePose Sample(size_t bone, float progress) const;

 private:
  friend struct ClipReader;
  std::string name;
  float length = 1;
  bool loops = false;
  std::vector<std::string> bones;
  std::vector<std::vector<BonePose>> frames;  // by bone, evenly spaced; a single one if it doesn't move
  size_t frameCount = 0;
};

}  // namespace engine
