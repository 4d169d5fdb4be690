#include "drawing.h"

#include <algorithm>

#include "camera.h"
#include "engine/core/screen.h"
#include "flat_drawing.h"
#include "graphics.h"

namespace engine {

void Drawing::Frame() {
  static std::vector<const Camera*> cameras;  // kept, so that a frame allocates nothing
  cameras.assign(Camera::All().begin(), Camera::All().end());
  std::sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });

  Graphics& graphics = Graphics::Get();
  const glm::ivec2 size = Screen::Size();
  graphics.Begin({});
  for (const Camera* camera : cameras) DrawFlat(camera, camera->Projection() * camera->View(), size);
  DrawFlat(nullptr, glm::mat4(1), size);
  ForgetFlat();
}
}  // namespace engine
