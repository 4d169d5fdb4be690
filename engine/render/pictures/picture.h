#pragma once
#include <future>
#include <set>

#include "engine/assets/asset.h"
#include "engine/render/gl/texture.h"
#include "pixels.h"

namespace engine {
struct Model;
struct Portrait;

// Where a picture's pixels lie on the graphics side: many share one texture. It lasts as long as anybody keeps it.
struct AtlasRegion {
  std::shared_ptr<Texture> texture;
  glm::vec4 uv{0, 0, 1, 1};  // left, top, right, bottom
  bool isOpaque = false;     // nothing shines through it
};

// A picture of the content. It is decoded when first drawn, at the size at which it is drawn. A file has
//   shapes (SVG) or pixels (PNG);
//   <Portrait model="models/rifle" size="320 180" yaw="90"/>    a picture taken of a model or template;
//   <View size="480 270"/>     what a camera sees whose target it is; without a size as large as the screen.
struct Picture {
  static constexpr Content::Endings endings = {".svg", ".png", ".xml"};
  static std::shared_ptr<Picture> Read(const File& file);

  // A portrait, but of these: what fills the picture, and what is cut off at its edges.
  std::shared_ptr<Picture> Of(std::vector<Asset<Model>> fills, std::vector<Asset<Model>> around) const;

  ~Picture() { drawn.erase(this); }
  glm::vec2 Size() const;                 // as authored
  AtlasRegion Drawn(glm::vec2 pixels);    // for a place of so many pixels; without a texture: in one of the next frames
  bool IsView() const { return isView; }  // of a camera: it takes no memory before somebody looks
  const std::shared_ptr<Texture>& View();  // none before it is drawn

  static void DropUnseen();  // of all pictures, the sizes in which nobody shows them: at a scene change

  // Taking a portrait costs a good part of a frame, decoding a large picture several. While somebody plays, a list of
  // portraits fills up one by one, and large pictures come from threads of their own, a few frames later.
  static inline bool allAtOnce = true;
  // While a game is loaded, large pictures are only begun by those who ask with this, and quickly there when they are
  // asked for again.
  static inline bool onlyBegins = false;

 private:
  void FollowGraphics();
  AtlasRegion Keep(glm::ivec2 wanted, const Pixels& pixels);
  static inline std::set<Picture*>& drawn = *new std::set<Picture*>;  // that have regions; some outlive static objects
  glm::vec2 size{0};
  std::string name, bytes;
  std::shared_ptr<const Portrait> portrait;
  bool isView = false;
  std::shared_ptr<Texture> view;
  glm::ivec2 viewSize{0};
  std::vector<std::pair<glm::ivec2, AtlasRegion>> regions;  // by their size in pixels
  GraphicsEdition edition;
  glm::ivec2 begunSize{0};
  std::future<Pixels> begun;
};

}  // namespace engine
