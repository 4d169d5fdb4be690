#pragma once
#include "gl_objects.h"

namespace engine {

// What is bright shines around itself: a small copy of the picture, blurred both ways and added to it.
class GlBloom {
 public:
  GlBloom();
  // Reads what is bound for reading; answers with the texture to be added.
  const GlTexture& Make(glm::ivec2 picture, GLuint anyArray);

 private:
  std::unique_ptr<GlTexture> small, blurred;
  GLuint program;
  GLint step, cut;
};

}  // namespace engine
