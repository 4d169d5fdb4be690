#pragma once
#include <future>
#include <set>

#include "engine/assets/asset.h"
#include "engine/render/gl/texture.h"
#include "pixels.h"

namespace engine {
struct Model;
struct Portrait;

// Where the pixels of a picture are in graphics memory. Many pictures share one texture. The region stays reserved as
// long as its `texture` is in use.
struct AtlasRegion {
  std::shared_ptr<Texture> texture;
  glm::vec4 uv{0, 0, 1, 1};  // left, top, right, bottom
  bool isOpaque = false;     // has no transparent pixels
};

// A picture of the content. It is decoded when first drawn, in the size that is needed. A file has
//   shapes (SVG) or pixels (PNG, or JPEG for large ones);
//   <Portrait model="models/rifle" size="320 180" turn="-8 90 0"/>    a picture of one or more models;
//   <View size="480 270"/>     the view of a camera with this target; without a size, as large as the screen.
struct Picture {
  static constexpr Content::Endings endings = {".svg", ".jpg", ".png", ".xml"};
  static std::shared_ptr<Picture> Read(const File& file);

  // A portrait like this one, but of other models. `fills` fill the picture, `around` may be cropped at its edges.
  std::shared_ptr<Picture> WithModels(std::vector<Asset<Model>> fills, std::vector<Asset<Model>> around) const;

  ~Picture() { drawn.erase(this); }
  glm::vec2 Size() const;                   // as authored
  AtlasRegion RegionFor(glm::vec2 pixels);  // for an area of this size; has no texture yet if it needs more frames
  bool IsView() const { return isView; }    // shows the view of a camera; takes no memory until drawn
  const std::shared_ptr<Texture>& View();   // null until drawn

  static void DropUnused();  // frees the sizes that aren't in use, of all pictures; call at a scene change

  // Rendering a portrait takes a good part of a frame, and decoding a large picture several frames. With false, as
  // during play, there is one portrait per frame, and large pictures are decoded on separate threads and appear a few
  // frames later.
  static inline bool isSynchronous = true;
  // Set while a game is loaded: large pictures only start to decode, and are ready sooner when they are needed.
  static inline bool onlyStartsDecoding = false;

 private:
  void FollowGraphics();
  AtlasRegion RegionOfView();
  AtlasRegion RenderPortrait(glm::ivec2 wanted);
  AtlasRegion DecodeTo(glm::ivec2 wanted);
  void StartDecoding(glm::ivec2 wanted);
  AtlasRegion Keep(glm::ivec2 wanted, const Pixels& pixels);
  // Those with regions. Never destroyed, because some pictures outlive static objects.
  static inline std::set<Picture*>& drawn = *new std::set<Picture*>;
  glm::vec2 size{0};
  std::string name, bytes;
  std::shared_ptr<const Portrait> portrait;
  bool isView = false;
  std::shared_ptr<Texture> view;
  glm::ivec2 viewSize{0};
  std::vector<std::pair<glm::ivec2, AtlasRegion>> regions;  // by size in pixels
  GraphicsEdition edition;
  glm::ivec2 decodingSize{0};
  std::future<Pixels> decoding;
};

}  // namespace engine
