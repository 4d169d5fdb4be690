#pragma once
#include "gl_objects.h"

namespace engine {

// What is bright shines around itself: a small copy of the picture, blurred both ways and laid over it.
class GlBloom {
 public:
  explicit GlBloom(GLuint copy);  // a program
  // Of a picture of that size, or with 0 of the screen that is bound; answers with the texture to be laid over it.
  const GlTexture& Make(GLuint picture, glm::ivec2 size, float darkest, GLuint anyArray);

 private:
  std::unique_ptr<GlTexture> halved[2], small, blurred;
  const GLuint copy, program;
  GLint step, cut;
};

}  // namespace engine
