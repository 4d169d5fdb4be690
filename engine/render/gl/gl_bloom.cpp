#include "gl_bloom.h"

#include "gl_program.h"

namespace engine {
namespace {
constexpr char fragment[] = R"(
uniform sampler2D picture;
uniform vec2 step;
uniform float cut;
in vec2 t;
out vec4 o;
vec3 bright(float i) {
  vec3 c = texture(picture, t + step * i).rgb;
  return c * smoothstep(cut, 1., max(c.r, max(c.g, c.b)));
}
void main() {
  o = vec4(bright(0.) * .2 + (bright(1.4) + bright(-1.4)) * .19 + (bright(3.3) + bright(-3.3)) * .13 + (bright(5.2) + bright(-5.2)) * .08, 1.);
})";
}  // namespace

GlBloom::GlBloom(GLuint c) : copy(c), program(MakeProgram(fullScreenVertex, fragment)) {
  step = glGetUniformLocation(program, "step");
  cut = glGetUniformLocation(program, "cut");
}

const GlTexture& GlBloom::Make(GLuint picture, glm::ivec2 whole, float darkest, GLuint anyArray) {
  const glm::ivec2 size = glm::max(whole / 8, 1);
  if (!small || small->Size() != size) {
    for (int i = 0; i < 2; ++i)
      halved[i] = std::make_unique<GlTexture>(size * (4 >> i), Texture::Format::Colour, nullptr);
    for (auto* t : {&small, &blurred}) *t = std::make_unique<GlTexture>(size, Texture::Format::Colour, nullptr);
  }
  GLint screen = 0;
  glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &screen);
  GLuint from = picture;
  for (GlTexture* to : {halved[0].get(), halved[1].get(), small.get()}) {  // in steps, or small lamps would flicker
    to->Bind(false);
    if (from) {
      DrawFullScreen(copy, from, anyArray);
    } else {
      glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(screen));
      glBlitFramebuffer(0, 0, whole.x, whole.y, 0, 0, to->Size().x, to->Size().y, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    }
    from = to->id;
  }

  glUseProgram(program);
  auto pass = [&](GlTexture& to, const GlTexture& source, glm::vec2 direction, float threshold) {
    to.Bind(false);
    glUniform2f(step, direction.x, direction.y);
    glUniform1f(cut, threshold);
    DrawFullScreen(program, source.id, anyArray);
  };
  pass(*blurred, *small, {1 / float(size.x), 0}, darkest);
  pass(*small, *blurred, {0, 1 / float(size.y)}, -1);
  return *small;
}
}  // namespace engine
