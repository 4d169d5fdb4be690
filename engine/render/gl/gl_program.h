#pragma once
#include <GLES3/gl3.h>

#include <string>

namespace engine {

// Compiles and links; a fault in our own shaders ends the program with the compiler's words.
GLuint MakeProgram(const std::string& vertex, const std::string& fragment);

}  // namespace engine
