#pragma once
#include <array>
#include <span>
#include <vector>

#include "engine/render/pictures/flat.h"
#include "mesh.h"

namespace engine {

// How a draw call is drawn: each value is one shader program with one set of render states, because the first use of
// either is slow.
enum class Paint : uint8_t {
  Flat,  // textured and unlit
  Solid,
  Hidden,  // only where something is in front of it
  Transparent,
  Shadow,
  Sky,
  Edge,  // an outline around solids, where nothing is in front of it
  Count
};

// Which shadows a model can receive; fewer are cheaper. None: no sunlight. Open: sunlight without shadows. Still,
// Moving: only shadows of static or of moving objects. All of these are for models with baked light; Shade means no
// sunlight on other models.
enum class Shadows : uint8_t { None, Open, Still, Moving, Shade, All };

// The render target of a pass. Scenes are drawn into the picture, which is then brought to the screen. Flat elements
// over it are drawn in the screen's own resolution. Shadows of static objects are kept for many frames, with a finer
// map for what is near.
enum class RenderTarget : uint8_t { Picture, Screen, Texture, StillShadows, NearShadows, MovingShadows };

// What all draw calls of a pass share, in the layout of the shaders' uniform block (std140).
struct PassLight {
  glm::mat4 viewProjection{1};                      // from the world to clip space
  glm::mat4 toStillShadows{1}, toMovingShadows{1};  // from the world to 0..1 in the shadow maps
  glm::vec4 nearShadows{0};                         // centre (xy) and scale (z) of the near map within the still one
  glm::vec4 eye{0}, sun{0, 1, 0, 0};                // sun: direction towards it
  glm::vec4 sunColour{0}, sky{0};                   // sky: ambient light from above
  glm::vec4 soil{0};                                // ambient light from below; w: how much brighter the sky is
  glm::vec4 horizon{0}, zenith{0};                  // colours of the sky; horizon.w: density of the fog
  std::array<glm::vec4, 4> lamps{};                 // two lamps: position and 1 / range^2, then colour

  bool operator==(const PassLight&) const = default;
};

struct Pass {
  RenderTarget target = RenderTarget::Picture;
  Texture* texture = nullptr;                  // for RenderTarget::Texture
  glm::ivec2 shadowSize{0};                    // of a shadow map, in pixels
  bool clearColour = true, clearDepth = true;  // a screen that isn't cleared starts with the picture
  bool isViewModel = false;                    // in front of everything else in the picture
  glm::vec4 background{0, 0, 0, 1};
  const PassLight* light = nullptr;
  std::span<const glm::vec4> instances;  // data of all instances, in rows
  std::span<const uint32_t> selection;   // indices for draw calls with `usesSelection`
};

struct DrawCall {
  Paint paint;
  const GraphicsMesh* mesh = nullptr;
  uint32_t first = 0, count = 0;  // in indices
  bool usesSelection = false;     // indices come from Pass::selection, not from the mesh

  // For Paint::Flat.
  glm::mat4 transform{1};  // to clip space
  const Texture* texture = nullptr;

  // For models, which are drawn with instancing. Each instance has a row for its colour, one for its team's colour, and
  // three for each bone.
  uint32_t instanceCount = 1, firstRow = 0, rowsPerInstance = 0;
  bool mirrored = false;
  bool plain = false;              // solid without gloss
  Shadows shadows = Shadows::All;  // others only for solid models

  bool operator==(const DrawCall&) const = default;
};
constexpr uint32_t maxRowsPerCall = 1024;  // available to one draw call
constexpr uint32_t rowAlignment = 16;      // firstRow must be a multiple of it

// The narrow interface through which everything is drawn. Behind it is OpenGL ES 3, or nothing: then it only counts, so
// that tests need no graphics and can check the number of draw calls of a screen.
class Graphics {
 public:
  static Graphics& Get();
  static void Use(std::unique_ptr<Graphics> graphics);  // null = no graphics from now on
  virtual ~Graphics() = default;

  virtual std::shared_ptr<Texture> MakeTexture(glm::ivec2 size, Texture::Format format, const void* pixels);
  virtual std::shared_ptr<GraphicsMesh> MakeFlatMesh(std::span<const FlatVertex> vertices,
                                                     std::span<const uint32_t> indices,
                                                     std::shared_ptr<GraphicsMesh> reused = {});  // an outdated mesh
  virtual std::shared_ptr<GraphicsMesh> MakeModelMesh(std::span<const ModelVertex> vertices,
                                                      std::span<const uint32_t> indices);

  virtual void Begin(const Pass&) {}
  void Draw(const DrawCall& call) {
    ++calls;
    triangles += call.count / 3 * call.instanceCount;
    OnDraw(call);
  }
  virtual void SetWindow(glm::ivec2 size) { (void)size; }  // call before drawing a frame; 0 = no window
  virtual void Flush() {}                                  // other threads fill pixels while this one continues
  virtual void Finish() {}                                 // waits for the picture if there is no window
  // Returns what was drawn into the texture or onto the screen so far, top row first.
  virtual std::vector<glm::u8vec4> Read(Texture* texture = nullptr) {
    (void)texture;
    return std::vector<glm::u8vec4>();
  }
  // For the following pictures: the number of samples for smooth edges (0 = none), and whether the picture is read, for
  // smoke or bloom or to be shown again.
  virtual void SetPicture(int samples, bool isRead) {
    (void)samples;
    (void)isRead;
  }

  // Makes the bright parts of the picture glow.
  virtual void Bloom(float /*strength*/, float /*threshold*/, float /*radius*/) {}

  // Large soft effects such as smoke are cheaper if they are drawn between these two calls, after all solids.
  // `nearestDepth` (-1 to 1) is the smallest depth of any of them.
  virtual void BeginSmoke(float nearestDepth) { (void)nearestDepth; }
  virtual void EndSmoke() {}

  // The first use of each paint takes up to a tenth of a second. So the first frames only show screens, and each of
  // them also warms up one paint by drawing something invisible. Returns true when done.
  virtual bool WarmUp() { return true; }
  // The same for effects that the first scene doesn't need.
  virtual void WarmUpGlow() {}
  virtual void WarmUpSmoke() {}
  void WarmUpPaint(Paint paint, Shadows shadows = Shadows::All, bool plain = false);

  bool isSoftwareRenderer = false;    // software rendering: each pixel costs processor time
  uint32_t calls = 0, triangles = 0;  // reset by the caller

 protected:
  virtual void OnDraw(const DrawCall&) {}
};

std::unique_ptr<Graphics> MakeGlGraphics();  // for the current context

}  // namespace engine
