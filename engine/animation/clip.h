#pragma once
#include <glm/gtc/quaternion.hpp>

#include "engine/assets/asset.h"

namespace engine {

// What a pose does to one bone: moves, turns and sizes it against its place in the template.
struct BonePose {
  glm::quat turn{1, 0, 0, 0};
  glm::vec3 at{0};
  float size = 1;
  float weight = 0;  // how much of it counts; at 0 the bone is left to others

  void Add(const BonePose& other, float part);  // a sum of several, until Even
  void Even();                                  // makes one pose of the sum

  bool operator==(const BonePose&) const = default;
};
BonePose Mix(const BonePose& from, const BonePose& to, float part);

// How named bones move, docs/animations.md says how it is written.
class Clip {
 public:
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Clip> Read(const File& file);

  const std::string& Name() const { return name; }  // of its file, without folder and ending
  float Length() const { return length; }           // seconds
  bool Loops() const { return loops; }
  const std::vector<std::string>& Bones() const { return bones; }
  // `progress` counts lengths: above 1 a loop goes on and the others stay at their end.
  BonePose Sample(size_t bone, float progress) const;

 private:
  friend struct ClipReader;
  std::string name;
  float length = 1;
  bool loops = false;
  std::vector<std::string> bones;
  std::vector<std::vector<BonePose>> frames;  // of each bone, evenly spaced; a single one where it doesn't move
  size_t frameCount = 0;
};

}  // namespace engine
