#include "gl_smoke.h"

#include "gl_program.h"

namespace engine {
namespace {
constexpr int downsampling = 2;  // pixels of the picture per pixel of the smoke, in both directions

constexpr char vertex[] = R"(
void main() { gl_Position = vec4(gl_VertexID == 1 ? 3. : -1., gl_VertexID == 2 ? 3. : -1., 0., 1.); })";
// Downsamples the depth buffer. Takes the greatest depth around each pixel, so that objects in smoke don't get a clear
// outline.
constexpr char fragment[] = R"(
uniform highp sampler2D depths;
out vec4 result;
float depth(int x, int y) {
  ivec2 p = (ivec2(gl_FragCoord.xy) + ivec2(x, y)) * DOWNSAMPLING;
  return texelFetch(depths, clamp(p, ivec2(0), textureSize(depths, 0) - 1), 0).r;
}
void main() {
  gl_FragDepth = max(max(max(depth(-1, -1), depth(1, -1)), max(depth(-1, 1), depth(1, 1))), depth(0, 0));
  result = vec4(0.);
})";
}  // namespace

GlSmoke::GlSmoke() : program(MakeProgram(vertex, "#define DOWNSAMPLING " + std::to_string(downsampling) + fragment)) {}

void GlSmoke::Begin(glm::ivec2 pictureSize, GLuint depths, GLuint anyVertexArray) {
  const glm::ivec2 size = glm::max(pictureSize / downsampling, 1);
  if (!smoke || smoke->Size() != size) smoke = std::make_unique<GlTexture>(size, Texture::Format::Colour, nullptr);
  smoke->Bind();
  for (GLenum state : {GL_BLEND, GL_CULL_FACE}) glDisable(state);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_ALWAYS);
  glDepthMask(GL_TRUE);
  glUseProgram(program);
  glBindTexture(GL_TEXTURE_2D, depths);
  glBindVertexArray(anyVertexArray);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}
}  // namespace engine
