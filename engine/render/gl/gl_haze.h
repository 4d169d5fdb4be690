#pragma once
#include "gl_objects.h"

namespace engine {

// What is soft and covers much, as smoke does, is drawn with few pixels and then laid over the picture.
class GlHaze {
 public:
  GlHaze();
  // From here on, things are drawn into it, behind what stands in the picture.
  void Begin(glm::ivec2 picture, GLuint depths, GLuint anyArray);
  const GlTexture& Drawn() const { return *small; }

 private:
  std::unique_ptr<GlTexture> small;
  GLuint program;
};

}  // namespace engine
