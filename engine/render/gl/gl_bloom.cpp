#include "gl_bloom.h"

#include "gl_program.h"

namespace engine {
namespace {
// One direction of a separable Gaussian blur. Each sample lies between two pixels, so that linear filtering reads both
// at once. The first direction also selects the bright parts.
constexpr char blurFragment[] = R"(
uniform sampler2D picture;
uniform vec2 pixelStep;  // to the next pixel, in texture coordinates
uniform float threshold;
in vec2 uv;
out vec4 result;
vec3 bright(float pixels) {
  vec3 c = texture(picture, uv + pixelStep * pixels).rgb;
  return c * smoothstep(threshold, 1., max(c.r, max(c.g, c.b)));
}
void main() {
  result = vec4(bright(0.) * .2 + (bright(1.4) + bright(-1.4)) * .19 + (bright(3.3) + bright(-3.3)) * .13 +
                (bright(5.2) + bright(-5.2)) * .08, 1.);
})";
constexpr float lowestThreshold = -1;  // for the second direction; only dims what is dark
}  // namespace

GlBloom::GlBloom(GLuint c) : copyProgram(c), blurProgram(MakeProgram(fullScreenVertex, blurFragment)) {
  pixelStepUniform = glGetUniformLocation(blurProgram, "pixelStep");
  thresholdUniform = glGetUniformLocation(blurProgram, "threshold");
}

const GlTexture& GlBloom::Make(GLuint picture, glm::ivec2 pictureSize, float threshold, float radius,
                               GLuint anyVertexArray) {
  const glm::ivec2 size = glm::max(pictureSize / 8, 1);
  Allocate(size);
  Downsample(picture, pictureSize, anyVertexArray);
  Blur(*eighth, *blurred, {radius / float(size.x), 0}, threshold, anyVertexArray);
  Blur(*blurred, *eighth, {0, radius / float(size.y)}, lowestThreshold, anyVertexArray);
  return *eighth;
}

void GlBloom::Allocate(glm::ivec2 size) {
  if (eighth && eighth->Size() == size) return;
  const auto make = [](glm::ivec2 s) { return std::make_unique<GlTexture>(s, Texture::Format::Colour, nullptr); };
  half = make(size * 4);
  quarter = make(size * 2);
  eighth = make(size);
  blurred = make(size);
}

// Halves the picture three times. In a single step, small lamps would flicker, because most pixels would be skipped.
void GlBloom::Downsample(GLuint picture, glm::ivec2 pictureSize, GLuint anyVertexArray) {
  GLint screen = 0;
  glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &screen);
  GLuint source = picture;
  for (GlTexture* target : {half.get(), quarter.get(), eighth.get()}) {
    target->Bind(false);
    if (source) {
      DrawFullScreen(copyProgram, source, anyVertexArray);
    } else {
      const glm::ivec2 size = target->Size();
      glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(screen));
      glBlitFramebuffer(0, 0, pictureSize.x, pictureSize.y, 0, 0, size.x, size.y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    }
    source = target->id;
  }
}

void GlBloom::Blur(const GlTexture& source, GlTexture& target, glm::vec2 pixelStep, float threshold,
                   GLuint anyVertexArray) {
  target.Bind(false);
  glUseProgram(blurProgram);
  glUniform2f(pixelStepUniform, pixelStep.x, pixelStep.y);
  glUniform1f(thresholdUniform, threshold);
  DrawFullScreen(blurProgram, source.id, anyVertexArray);
}
}  // namespace engine
