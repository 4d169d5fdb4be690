#pragma once
#include "gl_objects.h"

namespace engine {

// Draws large soft effects such as smoke at a low resolution and lays them over the picture.
class GlSmoke {
 public:
  GlSmoke();
  // From here on, draw calls go into a small texture, behind what is already in the picture.
  void Begin(glm::ivec2 pictureSize, GLuint depths, GLuint anyVertexArray);
  const GlTexture& Drawn() const { return *smoke; }

 private:
  std::unique_ptr<GlTexture> smoke;
  GLuint program;
};

}  // namespace engine
