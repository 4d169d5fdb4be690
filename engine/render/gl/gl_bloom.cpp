#include "gl_bloom.h"

#include "gl_program.h"

namespace engine {
namespace {
constexpr char vertex[] = R"(
out vec2 t;
void main() {
  vec2 p = vec2(gl_VertexID == 1 ? 3. : -1., gl_VertexID == 2 ? 3. : -1.);
  t = p * .5 + .5;
  gl_Position = vec4(p, 0., 1.);
})";
constexpr char fragment[] = R"(
uniform sampler2D picture;
uniform vec2 step;
uniform float cut;
in vec2 t;
out vec4 o;
vec3 bright(float i) { return max(texture(picture, t + step * i).rgb - cut, 0.); }
void main() {
  vec3 c = bright(0.) * .2 + (bright(1.4) + bright(-1.4)) * .19 + (bright(3.3) + bright(-3.3)) * .13 + (bright(5.2) + bright(-5.2)) * .08;
  o = vec4(c * (1. + cut), 1.);
})";
constexpr float brightest = .85f;  // what is darker does not shine
}  // namespace

GlBloom::GlBloom() : program(MakeProgram(vertex, fragment)) {
  step = glGetUniformLocation(program, "step");
  cut = glGetUniformLocation(program, "cut");
}

const GlTexture& GlBloom::Make(glm::ivec2 picture, GLuint anyArray) {
  const glm::ivec2 size = glm::max(picture / 4, 1);
  if (!small || small->Size() != size)
    for (auto* t : {&small, &blurred}) *t = std::make_unique<GlTexture>(size, Texture::Format::Colour, nullptr);
  GLint from = 0;
  glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &from);
  small->Bind();
  glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(from));
  glBlitFramebuffer(0, 0, picture.x, picture.y, 0, 0, size.x, size.y, GL_COLOR_BUFFER_BIT, GL_LINEAR);

  for (GLenum what : {GL_BLEND, GL_DEPTH_TEST, GL_CULL_FACE}) glDisable(what);
  glUseProgram(program);
  glBindVertexArray(anyArray);
  auto pass = [&](GlTexture& to, const GlTexture& source, glm::vec2 way, float least) {
    to.Bind();
    glBindTexture(GL_TEXTURE_2D, source.id);
    glUniform2f(step, way.x, way.y);
    glUniform1f(cut, least);
    glDrawArrays(GL_TRIANGLES, 0, 3);
  };
  pass(*blurred, *small, {1 / float(size.x), 0}, brightest);
  pass(*small, *blurred, {0, 1 / float(size.y)}, 0);
  return *small;
}
}  // namespace engine
