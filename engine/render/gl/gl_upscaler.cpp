#include "gl_upscaler.h"

#include "gl_program.h"

namespace engine {
namespace {
// Like edge-directed anti-aliasing: the gradient of the four samples around a pixel gives the direction of the edge
// there, and the colour is averaged along it. The closer an edge is to horizontal or vertical, the longer its steps
// are, and the further apart are two of the samples, as long as they still hit the same edge.
constexpr char fragment[] = R"(
uniform sampler2D picture;
in vec2 uv;
out vec4 result;
vec3 at(vec2 p) { return texture(picture, p).rgb; }
float luminance(vec3 c) { return dot(c, vec3(.3, .6, .1)); }
float largest(vec3 c) { return max(c.r, max(c.g, c.b)); }

// Averages along the edge, in a direction whose longer component is 1.
vec3 smoothed(vec2 edge, vec2 pixel, float contrast) {
  vec2 nearOffset = edge * (pixel * .5);
  vec2 farOffset = clamp(edge * .35 / (min(abs(edge.x), abs(edge.y)) + .12), -2.5, 2.5) * pixel;
  vec3 near = (at(uv - nearOffset) + at(uv + nearOffset)) * .5, far = (at(uv - farOffset) + at(uv + farOffset)) * .5;
  float leavesEdge = smoothstep(.15, .5, largest(abs(far - near)) / contrast);
  return mix(near, far, .5 - .5 * leavesEdge);
}
void main() {
  vec2 pixel = 1. / vec2(textureSize(picture, 0)), halfPixel = pixel * .5;
  vec3 a = at(uv - halfPixel), b = at(uv + vec2(halfPixel.x, -halfPixel.y));
  vec3 c = at(uv + vec2(-halfPixel.x, halfPixel.y)), d = at(uv + halfPixel);
  vec3 least = min(min(a, b), min(c, d)), most = max(max(a, b), max(c, d)), colour = at(uv);
  float contrast = largest(most - least);
  if (contrast > .04) {
    vec2 edge = vec2(luminance(a + b - c - d), luminance(b + d - a - c));
    edge /= max(abs(edge.x), abs(edge.y)) + .001;
    colour = smoothed(edge, pixel, contrast);
  }
  colour += (colour - (a + b + c + d) * .25) * .8;  // sharpens, but not beyond the colours around
  result = vec4(clamp(colour, least, most), 1.);
})";
}  // namespace

GlUpscaler::GlUpscaler() : program(MakeProgram(fullScreenVertex, fragment)) {}

void GlUpscaler::Draw(GLuint picture, GLuint anyVertexArray) const { DrawFullScreen(program, picture, anyVertexArray); }
}  // namespace engine
