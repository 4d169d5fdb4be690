#include "view.h"

#include "engine/render/gl/graphics.h"

namespace engine {
void PrepareView(Picture& view) {
  if (view.View()) return;
  Graphics::Get().Begin(
      {.surface = Surface::Texture, .texture = view.RegionFor({}).texture.get(), .colour = glm::vec4(0)});
}
}  // namespace engine
