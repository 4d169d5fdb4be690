#pragma once
#include "gl_objects.h"

namespace engine {

// Makes bright things glow: a small copy of the picture's bright parts is blurred in both directions and laid over it.
class GlBloom {
 public:
  explicit GlBloom(GLuint copy);  // the program for plain copies
  // Takes a picture of that size, or with 0 the bound screen. Returns the texture to lay over it.
  const GlTexture& Make(GLuint picture, glm::ivec2 size, float darkest, GLuint anyArray);

 private:
  std::unique_ptr<GlTexture> halved[2], small, blurred;
  const GLuint copy, program;
  GLint step, cut;
};

}  // namespace engine
