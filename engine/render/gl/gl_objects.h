#pragma once
#include <GLES3/gl3.h>

#include "graphics.h"

namespace engine {

// Graphics objects may outlive their context; then they leave it alone.
struct GlTexture : Texture {
  GLuint id = 0, frame = 0, depth = 0;  // frame, depth: only if it is drawn into
  GLenum layout;
  GraphicsEdition edition;

  GlTexture(glm::ivec2 s, Format format, const void* pixels);
  ~GlTexture() override;
  void Update(glm::ivec2 at, glm::ivec2 part, const void* pixels) override;
  void Bind(bool withDepth = true);  // as the render target
};

struct GlMesh : GraphicsMesh {
  GLuint array = 0, buffers[2] = {};
  GraphicsEdition edition;

  GlMesh();
  ~GlMesh() override;
  void Fill(const void* vertices, size_t bytes, std::span<const uint32_t> indices);
  static void Attribute(GLuint location, GLint parts, GLenum kind, bool normalized, size_t stride, size_t offset);
};

// The render target for the picture, before it is brought to the screen.
class GlFrame {
 public:
  void Bind(glm::ivec2 to, int samples);
  void BindForReading();
  GLuint Colours();  // returns a texture, like Depths
  GLuint Depths();
  glm::ivec2 Size() const { return size; }
  GLuint Name() const { return drawn.frame; }

 private:
  struct Buffers {
    GLuint frame = 0, colour = 0, depth = 0;
    GLuint colours = 0, depths = 0;  // textures, used if there is no multisampling
    void Make(glm::ivec2 size, int samples);
  };
  void Smooth(GLbitfield what);  // resolves multisampling
  Buffers drawn, smoothed;
  glm::ivec2 size{0};
  int samples = 0;
};

// Distances from the sun to the nearest surface, in one or more layers.
struct GlShadowMap {
  GLuint texture = 0, frame = 0;
  const glm::ivec2 size;
  GraphicsEdition edition;

  GlShadowMap(glm::ivec2 size, int layers);
  ~GlShadowMap();
  void Bind(int layer);
};

}  // namespace engine
