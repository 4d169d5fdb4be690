#pragma once
#include "gl_objects.h"

namespace engine {

// Brings a picture to a larger screen. Edges are followed and stay sharp, where a plain filter would show their steps.
class GlEnlarger {
 public:
  GlEnlarger();
  void Draw(GLuint picture, GLuint anyArray) const;  // over all of the viewport

 private:
  GLuint program;
};

}  // namespace engine
