#pragma once
#include <array>

#include "camera.h"
#include "engine/core/steps.h"
#include "engine/render/gl/graphics.h"

namespace engine {

// Pictures in the world, particles and trails, as a camera sees them: the farthest first.
class Effects {
 public:
  Effects();
  // Before its pass begins, since a picture may have to be taken first.
  void Gather(const Camera& camera, const PassLight& light);
  bool HasHaze() const { return firstRange[1] < firstRange[2]; }
  bool IsEmpty() const { return mesh.indices.empty(); }
  void Draw(const glm::mat4& toPicture, bool isPicture) const;  // or a texture
  static void AddFirstUses(Steps& steps);                       // of the pictures of all that there is, hidden or not
  bool operator==(const Effects& other) const { return mesh == other.mesh; }

 private:
  FlatMesh mesh;
  std::array<size_t, 3> firstRange{};  // of what lies behind the haze, of the haze, and of what lies before it
  float nearestHaze = -1;              // its depth in the picture, -1 to 1
};

}  // namespace engine
