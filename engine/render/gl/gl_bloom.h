#pragma once
#include "gl_objects.h"

namespace engine {

// Makes bright areas glow: a small copy of them is blurred in both directions and laid over the picture.
class GlBloom {
 public:
  explicit GlBloom(GLuint copyProgram);
  // Takes a picture of that size, or with 0 the bound screen. Returns the texture to lay over it. Colours above the
  // threshold glow; white is 1.
  const GlTexture& Make(GLuint picture, glm::ivec2 pictureSize, float threshold, float radius, GLuint anyVertexArray);

 private:
  void Allocate(glm::ivec2 size);
  void Downsample(GLuint picture, glm::ivec2 pictureSize, GLuint anyVertexArray);
  void Blur(const GlTexture& source, GlTexture& target, glm::vec2 pixelStep, float threshold, GLuint anyVertexArray);

  std::unique_ptr<GlTexture> half, quarter, eighth, blurred;  // fractions of the picture's size; blurred: an eighth
  const GLuint copyProgram, blurProgram;
  GLint pixelStepUniform, thresholdUniform;
};

}  // namespace engine
