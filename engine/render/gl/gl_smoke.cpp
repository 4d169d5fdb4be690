#include "gl_smoke.h"

#include "gl_program.h"

namespace engine {
namespace {
constexpr int side = 2;  // pixels of the picture for each of these, in both directions

constexpr char vertex[] = R"(
void main() { gl_Position = vec4(gl_VertexID == 1 ? 3. : -1., gl_VertexID == 2 ? 3. : -1., 0., 1.); })";
// Takes the greatest depth around each pixel, so that things standing in smoke don't get a clear outline.
constexpr char fragment[] = R"(
uniform highp sampler2D picture;
out vec4 o;
float depth(int x, int y) {
  ivec2 p = (ivec2(gl_FragCoord.xy) + ivec2(x, y)) * SIDE;
  return texelFetch(picture, clamp(p, ivec2(0), textureSize(picture, 0) - 1), 0).r;
}
void main() {
  gl_FragDepth = max(max(max(depth(-1, -1), depth(1, -1)), max(depth(-1, 1), depth(1, 1))), depth(0, 0));
  o = vec4(0.);
})";
}  // namespace

GlSmoke::GlSmoke() : program(MakeProgram(vertex, "#define SIDE " + std::to_string(side) + fragment)) {}

void GlSmoke::Begin(glm::ivec2 picture, GLuint depths, GLuint anyArray) {
  const glm::ivec2 size = glm::max(picture / side, 1);
  if (!small || small->Size() != size) small = std::make_unique<GlTexture>(size, Texture::Format::Colour, nullptr);
  small->Bind();
  for (GLenum what : {GL_BLEND, GL_CULL_FACE}) glDisable(what);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_ALWAYS);
  glDepthMask(GL_TRUE);
  glUseProgram(program);
  glBindTexture(GL_TEXTURE_2D, depths);
  glBindVertexArray(anyArray);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}
}  // namespace engine
