#pragma once
#include <GLES3/gl3.h>

#include "graphics.h"

namespace engine {

// Graphics objects may outlive their context; then they leave it alone.
struct GlTexture : Texture {
  GLuint id = 0;
  GLuint framebuffer = 0, depthBuffer = 0;  // only if it is drawn into
  GLenum pixelFormat;
  GraphicsEdition edition;

  GlTexture(glm::ivec2 s, Format format, const void* pixels);
  ~GlTexture() override;
  void Update(glm::ivec2 at, glm::ivec2 part, const void* pixels) override;
  void Bind(bool withDepth = true);  // as the render target
};

// Draws views into textures with smooth edges, each in a single pass. They share the multisampled buffers, which are
// much larger than a view.
class GlSmoothViews {
 public:
  void Bind(GlTexture& newView, int newSamples);  // as the render target, until Resolve
  void Resolve();                                 // finishes the view, if there is one
  void NextFrame();                               // frees the buffers when no view has been drawn for a while

 private:
  GlTexture* view = nullptr;  // being drawn
  GLuint framebuffer = 0, colourBuffer = 0, depthBuffer = 0;
  glm::ivec2 size{0};  // of the largest view so far
  int samples = 0;
  int unusedFrames = 0;
};

struct GlMesh : GraphicsMesh {
  GLuint vertexArray = 0, vertexBuffer = 0, indexBuffer = 0;
  GraphicsEdition edition;

  GlMesh();
  ~GlMesh() override;
  void Fill(const void* vertices, size_t bytes, std::span<const uint32_t> indices);
  static void Attribute(GLuint location, GLint components, GLenum type, bool normalized, size_t stride, size_t offset);
};

// The render target for the picture, before it is brought to the screen.
class GlFrame {
 public:
  void Bind(glm::ivec2 newSize, int newSamples);
  void BindForReading();
  GLuint ColourTexture();  // with what has been drawn; the depths are lost
  GLuint DepthTexture();
  glm::ivec2 Size() const { return size; }
  GLuint Framebuffer() const { return drawn.id; }

 private:
  struct Buffers {
    GLuint id = 0;                               // of the framebuffer
    GLuint colourBuffer = 0, depthBuffer = 0;    // with multisampling, which textures don't support
    GLuint colourTexture = 0, depthTexture = 0;  // without it
    void Allocate(glm::ivec2 size, int samples);
  };
  void Resolve(GLbitfield buffers);  // averages the samples of each pixel
  Buffers drawn, resolved;
  glm::ivec2 size{0};
  int samples = 0;
};

// Distances from the sun to the nearest surface, in one or more layers.
struct GlShadowMap {
  GLuint texture = 0, framebuffer = 0;
  const glm::ivec2 size;
  GraphicsEdition edition;

  GlShadowMap(glm::ivec2 size, int layers);
  ~GlShadowMap();
  void Bind(int layer);
};

}  // namespace engine
