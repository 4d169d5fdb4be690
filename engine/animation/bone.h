#pragma once
#include "clip.h"
#include "engine/core/object.h"

namespace engine {

// An object that is animated, and its rest pose from the template.
struct PosedBone {
  Ref<Object> object;
  glm::vec3 restPosition{0}, restScale{1};
  glm::quat restRotation{1, 0, 0, 0};

  explicit PosedBone(Ref<Object> o);
  void Apply(const BonePose& pose) const;
  void Reset() const { Apply({}); }
};

// Finds the object itself or a descendant.
inline Ref<Object> FindBone(Object& in, const std::string& name) {
  return in.name == name ? Ref<Object>(&in) : in.Find(name);
}

}  // namespace engine
