#pragma once
#include <GLES3/gl3.h>

#include "graphics.h"

namespace engine {

// What lives on the graphics side may outlive them; then it touches nothing any more.
struct GlTexture : Texture {
  GLuint id = 0, frame = 0, depth = 0;  // the latter two when it is drawn into
  GLenum layout;
  GraphicsEdition edition;

  GlTexture(glm::ivec2 s, Format format, const void* pixels);
  ~GlTexture() override;
  void Update(glm::ivec2 at, glm::ivec2 part, const void* pixels) override;
  void Bind(bool withDepth = true);  // to be drawn into
};

struct GlMesh : GraphicsMesh {
  GLuint array = 0, buffers[2] = {};
  GraphicsEdition edition;

  GlMesh();
  ~GlMesh() override;
  void Fill(const void* vertices, size_t bytes, std::span<const uint32_t> indices);
  static void Attribute(GLuint location, GLint parts, GLenum kind, bool normalized, size_t stride, size_t offset);
};

// Where the picture is drawn before it is shown.
class GlFrame {
 public:
  void Bind(glm::ivec2 to, int samples);
  void BindForReading();
  GLuint Colours();  // as textures
  GLuint Depths();
  glm::ivec2 Size() const { return size; }
  GLuint Name() const { return drawn.frame; }

 private:
  struct Buffers {
    GLuint frame = 0, colour = 0, depth = 0;
    GLuint colours = 0, depths = 0;  // the same as textures, when there is one sample for each pixel
    void Make(glm::ivec2 size, int samples);
  };
  void Smooth(GLbitfield what);  // makes one sample of those of each pixel
  Buffers drawn, smoothed;
  glm::ivec2 size{0};
  int samples = 0;
};

// The distance from the sun to what it shines on, in one layer or several.
struct GlShadowMap {
  GLuint texture = 0, frame = 0;
  const glm::ivec2 size;
  GraphicsEdition edition;

  GlShadowMap(glm::ivec2 size, int layers);
  ~GlShadowMap();
  void Bind(int layer);
};

}  // namespace engine
