#include "gl_upscaler.h"

#include "gl_program.h"

namespace engine {
namespace {
// Four samples around a pixel give the direction of the edge there, and four more follow it. The closer an edge is to
// horizontal or vertical, the longer its steps are, and the further apart are two of those samples, as long as they
// still hit the same edge.
constexpr char fragment[] = R"(
uniform sampler2D picture;
in vec2 t;
out vec4 o;
vec3 at(vec2 p) { return texture(picture, p).rgb; }
float bright(vec3 c) { return dot(c, vec3(.3, .6, .1)); }
float largest(vec3 c) { return max(c.r, max(c.g, c.b)); }
void main() {
  vec2 pixel = 1. / vec2(textureSize(picture, 0)), aside = pixel * .5;
  vec3 a = at(t - aside), b = at(t + vec2(aside.x, -aside.y)), c = at(t + vec2(-aside.x, aside.y)), d = at(t + aside);
  vec3 least = min(min(a, b), min(c, d)), most = max(max(a, b), max(c, d)), here = at(t);
  float contrast = largest(most - least);
  if (contrast > .04) {
    vec2 way = vec2(bright(a + b - c - d), bright(b + d - a - c));
    way /= max(abs(way.x), abs(way.y)) + .001;
    vec2 far = clamp(way * .35 / (min(abs(way.x), abs(way.y)) + .12), -2.5, 2.5) * pixel;
    vec3 near = (at(t - way * aside) + at(t + way * aside)) * .5, wide = (at(t - far) + at(t + far)) * .5;
    here = mix(near, wide, .5 - .5 * smoothstep(.15, .5, largest(abs(wide - near)) / contrast));
  }
  here += (here - (a + b + c + d) * .25) * .8;  // sharpens
  o = vec4(clamp(here, least, most), 1.);
})";
}  // namespace

GlUpscaler::GlUpscaler() : program(MakeProgram(fullScreenVertex, fragment)) {}

void GlUpscaler::Draw(GLuint picture, GLuint anyArray) const { DrawFullScreen(program, picture, anyArray); }
}  // namespace engine
