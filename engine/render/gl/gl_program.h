#pragma once
#include <GLES3/gl3.h>

#include <string>

namespace engine {

// Compiles and links a program. Throws the compiler's message if one of our shaders is wrong.
GLuint MakeProgram(const std::string& vertex, const std::string& fragment);

// One triangle that covers the viewport; t: texture coordinates.
inline constexpr char fullScreenVertex[] = R"(
out vec2 t;
void main() {
  vec2 p = vec2(gl_VertexID == 1 ? 3. : -1., gl_VertexID == 2 ? 3. : -1.);
  t = p * .5 + .5;
  gl_Position = vec4(p, 0., 1.);
})";
inline constexpr char copyFragment[] = R"(
uniform sampler2D picture;
in vec2 t;
out vec4 o;
void main() { o = texture(picture, t); })";
// Fills the viewport, ignoring what is there. Faster than a blit with software drivers, which compile the shaders for
// blits at every start.
void DrawFullScreen(GLuint program, GLuint texture, GLuint anyArray);

}  // namespace engine
