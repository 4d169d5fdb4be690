/*
 * Draws a frame: shadows first, then each camera's scene with its flat drawing on top, and last
 * the flat drawing that belongs to no camera.
 */
#include "drawing.h"

#include <algorithm>

#include "engine/core/screen.h"
#include "flat_drawing.h"
#include "scene_drawing.h"

namespace engine {
namespace {
Pass PassOf(const Camera& camera) {
  using Clear = Camera::Clear;
  Pass pass{.colour = camera.background};
  pass.clearColour = camera.clear == Clear::Colour;  // the sky covers all
  pass.clearDepth = camera.clear != Clear::Nothing;
  return pass;
}
}  // namespace

void Drawing::Frame() {
  static std::vector<const Camera*> cameras;  // kept, so that a frame allocates nothing
  // Sorts a copy, so that the list of live cameras keeps its order.
  cameras.assign(Camera::All().begin(), Camera::All().end());
  std::sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });

  if (const Camera* main = Camera::Main()) DrawShadows(*main);
  // Without cameras the loop below does nothing, so a default pass is begun here for the flat
  // drawing.
  if (cameras.empty()) Graphics::Get().Begin({});
  for (const Camera* camera : cameras) {
    DrawScene(*camera, PassOf(*camera));
    DrawFlat(camera, camera->Projection() * camera->View(), camera->TargetSize());
  }
  DrawFlat(nullptr, glm::mat4(1), Screen::Size());
  ForgetFlat();
}
}  // namespace engine
