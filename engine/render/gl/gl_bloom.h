#pragma once
#include "gl_objects.h"

namespace engine {

// What is bright shines around itself: a small copy of the picture, blurred both ways and laid over it.
class GlBloom {
 public:
  GlBloom();
  // Reads what is bound for reading; answers with the texture to be laid over it.
  const GlTexture& Make(glm::ivec2 picture, float darkest, GLuint anyArray);

 private:
  std::unique_ptr<GlTexture> halved[2], small, blurred;
  GLuint program;
  GLint step, cut;
};

}  // namespace engine
