#include "gl_program.h"

#include <stdexcept>

#include "engine/platform/platform.h"

namespace engine {
namespace {
GLuint Compile(GLenum kind, const std::string& text) {
  const std::string whole =
      "#version 300 es\nprecision highp float;\nprecision highp int;\nprecision highp sampler2DArrayShadow;\n" + text;
  const char* source = whole.c_str();
  const GLuint shader = glCreateShader(kind);
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint good = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
  if (good) return shader;
  char why[2000] = "";
  glGetShaderInfoLog(shader, sizeof why, nullptr, why);
  throw std::runtime_error(std::string("shader: ") + why);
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
  GLint good = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &good);
  if (good) return program;
  char why[2000] = "";
  glGetProgramInfoLog(program, sizeof why, nullptr, why);
  throw std::runtime_error(std::string("can't link the shaders: ") + why);
}

void DrawFullScreen(GLuint program, GLuint texture, GLuint anyArray) {
  for (GLenum what : {GL_BLEND, GL_DEPTH_TEST, GL_CULL_FACE}) glDisable(what);
  glUseProgram(program);
  glBindTexture(GL_TEXTURE_2D, texture);
  glBindVertexArray(anyArray);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}
}  // namespace engine
