#pragma once
#include "gl_objects.h"

namespace engine {

// Draws soft things that cover a lot, such as smoke, at a low resolution and lays them over the picture.
class GlSmoke {
 public:
  GlSmoke();
  // From here on, draw calls go into the small texture, behind what is already in the picture.
  void Begin(glm::ivec2 picture, GLuint depths, GLuint anyArray);
  const GlTexture& Drawn() const { return *small; }

 private:
  std::unique_ptr<GlTexture> small;
  GLuint program;
};

}  // namespace engine
