#pragma once
#include <span>
#include <vector>

#include "flat.h"

namespace engine {

// Vertices and triangles on the graphics side.
class GraphicsMesh {
 public:
  virtual ~GraphicsMesh() = default;
};

// What a draw call is drawn with. Each is one program with one set of states, because the first use of either is slow.
enum class Paint : uint8_t { Flat, Count };

struct DrawCall {
  Paint paint;
  const GraphicsMesh* mesh = nullptr;
  uint32_t first = 0, count = 0;  // of indices
  glm::mat4 place{1};             // to -1..1
  const Texture* texture = nullptr;
  glm::ivec4 window{0};  // left, bottom, width, height in pixels: nothing is drawn outside; no width: all is
};

struct Pass {
  bool clear = true;
  glm::vec4 colour{0, 0, 0, 1};
};

// The narrow door through which everything is drawn. Behind it is OpenGL ES 3, or nothing: then it only counts, so that
// tests need no graphics and can hold a screen to its number of draw calls.
class Graphics {
 public:
  static Graphics& Get();
  static void Use(std::unique_ptr<Graphics> graphics);  // none: nothing behind it from now on
  virtual ~Graphics() = default;

  virtual std::shared_ptr<Texture> MakeTexture(glm::ivec2 size, Texture::Format format, const void* pixels);
  virtual std::shared_ptr<GraphicsMesh> MakeFlatMesh(std::span<const FlatVertex> vertices, std::span<const uint32_t> indices,
                                                     std::shared_ptr<GraphicsMesh> instead = {});  // of one that has changed

  void Begin(const Pass& pass) { OnBegin(pass); }
  void Draw(const DrawCall& call) {
    ++calls;
    triangles += call.count / 3;
    OnDraw(call);
  }
  virtual void Finish(glm::ivec2 window) { (void)window; }  // shows the complete picture; no size: nowhere
  virtual std::vector<glm::u8vec4> Read() { return {}; }    // the picture as drawn so far, the top row first

  int calls = 0, triangles = 0;  // since somebody set them to 0

 protected:
  virtual void OnBegin(const Pass&) {}
  virtual void OnDraw(const DrawCall&) {}
};

std::unique_ptr<Graphics> MakeGlGraphics();  // for the current context

}  // namespace engine
