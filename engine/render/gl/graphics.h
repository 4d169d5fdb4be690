#pragma once
#include <array>
#include <span>
#include <vector>

#include "engine/render/pictures/flat.h"
#include "mesh.h"

namespace engine {

// What a draw call is drawn with. Each is one program with one set of states, because the first use of either is slow.
enum class Paint : uint8_t {
  Flat,
  Solid,
  Hidden,  // only where something stands before it
  Transparent,
  Shadow,
  Sky,
  Edge,  // a line around solids, where nothing stands before it
  Count
};

// Whose shadows may fall on what is drawn; the fewer, the cheaper. On None no sun falls at all, on Open no shadow does.
// These are for models that know their light. Of the others, what stands in the Shade needs none either.
enum class Shadows : uint8_t { None, Open, Still, Moving, Shade, All };

// What a pass draws into. Scenes are drawn into the picture; it is then brought to the screen, in whose pixels all flat
// things over it are drawn. The shadows of what stands still are kept for many frames, and finer ones of what is near.
enum class Surface : uint8_t { Picture, Screen, Texture, StillShadows, NearShadows, MovingShadows };

// What all that is drawn in a pass has in common, as the shaders read it.
struct PassLight {
  glm::mat4 toPicture{1}, toStillShadows{1}, toMovingShadows{1};
  glm::vec4 nearShadows{0};                                        // in the still ones: their middle; how much finer
  glm::vec4 eye{0}, sun{0, 1, 0, 0};                               // towards the sun
  glm::vec4 sunColour{0}, sky{0}, soil{0}, horizon{0}, zenith{0};  // of the horizon: the fog's density too
  std::array<glm::vec4, 4> lamps{};                                // two: place and reach, colour

  bool operator==(const PassLight&) const = default;
};

struct Pass {
  Surface surface = Surface::Picture;
  Texture* texture = nullptr;                  // to be drawn into
  glm::ivec2 shadowSize{0};                    // of a map of shadows, in pixels
  bool clearColour = true, clearDepth = true;  // a screen that isn't cleared begins with the picture
  bool isHeld = false;                         // before all that other passes of the picture show
  glm::vec4 colour{0, 0, 0, 1};
  const PassLight* light = nullptr;
  std::span<const glm::vec4> instances;  // rows of numbers for all that its draw calls need
  std::span<const uint32_t> chosen;      // indices for those that draw a choice of a mesh's triangles
};

struct DrawCall {
  Paint paint;
  const GraphicsMesh* mesh = nullptr;
  uint32_t first = 0, count = 0;  // of indices
  bool isChoice = false;          // those of the pass, not of the mesh

  // Flat ones.
  glm::mat4 transform{1};  // to -1..1
  const Texture* texture = nullptr;

  // Models: for each copy its colour, its team's colour and three rows for each bone, from this row of the pass on.
  uint32_t copies = 1, firstRow = 0, rowsEach = 0;
  bool mirrored = false;
  bool plain = false;              // solid ones without gloss
  Shadows shadows = Shadows::All;  // fewer only for solid models

  bool operator==(const DrawCall&) const = default;
};
constexpr uint32_t rowsInSight = 1024;  // of one draw call
constexpr uint32_t rowsBoundary = 16;   // a draw call's first row is a multiple of it

// The narrow door through which everything is drawn. Behind it is OpenGL ES 3, or nothing: then it only counts, so that
// tests need no graphics and can hold a screen to its number of draw calls.
class Graphics {
 public:
  static Graphics& Get();
  static void Use(std::unique_ptr<Graphics> graphics);  // none: nothing behind it from now on
  virtual ~Graphics() = default;

  virtual std::shared_ptr<Texture> MakeTexture(glm::ivec2 size, Texture::Format format, const void* pixels);
  virtual std::shared_ptr<GraphicsMesh> MakeFlatMesh(
      std::span<const FlatVertex> vertices, std::span<const uint32_t> indices,
      std::shared_ptr<GraphicsMesh> instead = {});  // of one that has changed
  virtual std::shared_ptr<GraphicsMesh> MakeModelMesh(std::span<const ModelVertex> vertices,
                                                      std::span<const uint32_t> indices);

  virtual void Begin(const Pass&) {}
  void Draw(const DrawCall& call) {
    ++calls;
    triangles += call.count / 3 * call.copies;
    OnDraw(call);
  }
  virtual void SetWindow(glm::ivec2 size) { (void)size; }  // before a frame's drawing; 0: there is none
  virtual void FillMeanwhile() {}                          // others fill the pixels while this thread goes on
  virtual void Finish() {}                                 // the picture is complete
  // What was drawn so far into a texture, or else onto the screen; the top row first.
  virtual std::vector<glm::u8vec4> Read(Texture* texture = nullptr) {
    (void)texture;
    return std::vector<glm::u8vec4>();
  }
  // Of the pictures to come: samples for smooth edges, 0 for none, and whether they are read, by haze or glow or to be
  // shown once more.
  virtual void SetPicture(int samples, bool isRead) {
    (void)samples;
    (void)isRead;
  }

  virtual void Bloom(float /*strength*/, float /*darkest*/) {}  // of what is bright in the picture so far

  // Flat things that are soft and cover much, as smoke does, cost less between these two, after all solids. None of
  // them is nearer than that depth, -1 to 1.
  virtual void BeginHaze(float nearest) { (void)nearest; }
  virtual void EndHaze() {}

  // The first use of each paint takes up to a tenth of a second. So the first frames show the screens alone, and one
  // paint is used, unseen, in each of them. True when that is done.
  virtual bool WarmUp() { return true; }
  // Unseen, what the first scene does without.
  virtual void WarmUpRest() {}
  void TryOut(Paint paint, Shadows shadows = Shadows::All, bool plain = false);

  bool hasNoChip = false;             // the processor draws, so each pixel costs its time
  uint32_t calls = 0, triangles = 0;  // since somebody set them to 0

 protected:
  virtual void OnDraw(const DrawCall&) {}
};

std::unique_ptr<Graphics> MakeGlGraphics();  // for the current context

}  // namespace engine
