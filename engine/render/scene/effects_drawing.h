#pragma once
#include <array>

#include "camera.h"
#include "engine/core/steps.h"
#include "engine/render/gl/graphics.h"

namespace engine {

// Pictures in the world, particles and trails, as a camera sees them, from far to near.
class Effects {
 public:
  Effects();
  // Call it before the pass begins, because a portrait may have to be rendered first.
  void Gather(const Camera& camera, const PassLight& light);
  bool HasSmoke() const { return firstRange[1] < firstRange[2]; }
  bool IsEmpty() const { return mesh.indices.empty(); }
  void Draw(const glm::mat4& viewProjection, bool isPicture) const;  // isPicture: not a texture
  static void AddFirstUses(Steps& steps);  // pictures of everything that exists, hidden or not
  bool operator==(const Effects& other) const { return mesh == other.mesh; }

 private:
  FlatMesh mesh;
  std::array<size_t, 3> firstRange{};  // of effects behind the smoke, of the smoke, and of those in front of it
  float nearestSmoke = -1;             // its smallest depth, -1 to 1
};

}  // namespace engine
