#pragma once
#include <GLES3/gl3.h>

#include <string>

namespace engine {

// Compiles and links a program. Throws the compiler's message if one of our shaders is wrong.
GLuint MakeProgram(const std::string& vertex, const std::string& fragment);

// One triangle that covers the viewport, without any vertex data.
inline constexpr char fullScreenVertex[] = R"(
out vec2 uv;
void main() {
  vec2 at = vec2(gl_VertexID == 1 ? 3. : -1., gl_VertexID == 2 ? 3. : -1.);
  uv = at * .5 + .5;
  gl_Position = vec4(at, 0., 1.);
})";
inline constexpr char copyFragment[] = R"(
uniform sampler2D picture;
in vec2 uv;
out vec4 result;
void main() { result = texture(picture, uv); })";
// Fills the viewport, ignoring what is there. Faster than a blit with software drivers, which compile the shaders for
// blits at every start. OpenGL ES needs a vertex array even if the shader reads no vertices; any will do.
void DrawFullScreen(GLuint program, GLuint texture, GLuint anyVertexArray);

}  // namespace engine
