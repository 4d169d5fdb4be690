#include "gl_program.h"

#include <stdexcept>

#include "engine/platform/platform.h"

namespace engine {
namespace {
GLuint Compile(GLenum kind, const std::string& body) {
  const std::string text =
      "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2DArrayShadow;\n" + body;
  const char* source = text.c_str();
  const GLuint shader = glCreateShader(kind);
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint succeeded = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &succeeded);
  if (succeeded) return shader;
  char errors[2000] = "";
  glGetShaderInfoLog(shader, sizeof errors, nullptr, errors);
  throw std::runtime_error(std::string("shader: ") + errors);
}
}  // namespace

GLuint MakeProgram(const std::string& vertex, const std::string& fragment) {
  const GLuint program = glCreateProgram();
  const GLuint shaders[] = {Compile(GL_VERTEX_SHADER, vertex), Compile(GL_FRAGMENT_SHADER, fragment)};
  for (GLuint shader : shaders) glAttachShader(program, shader);
  // A linked program allocates large blocks and uses little of them. In fresh memory only the used part counts, but
  // memory left over from the compiler would count as a whole.
  Platform::ReleaseMemory();
  glLinkProgram(program);
  for (GLuint shader : shaders) {  // no longer needed after linking
    glDetachShader(program, shader);
    glDeleteShader(shader);
  }
  GLint succeeded = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &succeeded);
  if (succeeded) return program;
  char errors[2000] = "";
  glGetProgramInfoLog(program, sizeof errors, nullptr, errors);
  throw std::runtime_error(std::string("can't link the shaders: ") + errors);
}

void DrawFullScreen(GLuint program, GLuint texture, GLuint anyVertexArray) {
  for (GLenum state : {GL_BLEND, GL_DEPTH_TEST, GL_CULL_FACE}) glDisable(state);
  glUseProgram(program);
  glBindTexture(GL_TEXTURE_2D, texture);
  glBindVertexArray(anyVertexArray);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}
}  // namespace engine
