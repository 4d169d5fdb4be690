#pragma once
#include "gl_objects.h"

namespace engine {

// Scales a picture up to a larger screen. It follows edges and keeps them sharp, where a linear filter would show
// steps.
class GlUpscaler {
 public:
  GlUpscaler();
  void Draw(GLuint picture, GLuint anyVertexArray) const;  // fills the viewport

 private:
  GLuint program;
};

}  // namespace engine
