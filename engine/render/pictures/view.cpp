/*
 * Creates the texture of a view and clears it, unless there already is one.
 */
#include "view.h"

#include "engine/render/gl/graphics.h"

namespace engine {
void PrepareView(Picture& view) {
  if (view.View()) return;
  // RegionFor ignores the size for a view.
  Graphics::Get().Begin(
      {.target = RenderTarget::Texture, .texture = view.RegionFor({}).texture.get(), .background = glm::vec4(0)});
}
}  // namespace engine
