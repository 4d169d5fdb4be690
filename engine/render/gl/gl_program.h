#pragma once
#include <GLES3/gl3.h>

#include <string>

namespace engine {

// Compiles and links; a fault in our own shaders ends the program with the compiler's words.
GLuint MakeProgram(const std::string& vertex, const std::string& fragment);

// One triangle over all of the viewport; t: where on the picture below it.
inline constexpr char overAllVertex[] = R"(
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
// Over all of the viewport, without regard to what is there. Drivers without a chip do it faster than a blit, whose
// shaders they compile anew at each start.
void DrawOverAll(GLuint program, GLuint texture, GLuint anyArray);

}  // namespace engine
