#include "drawing.h"

#include <algorithm>

#include "engine/render/pictures/flat_drawing.h"
#include "light.h"
#include "scene_drawing.h"

namespace engine {
namespace {
Pass PassOf(const Camera& camera) {
  using Clear = Camera::Clear;
  Pass pass{.colour = camera.background};
  if (camera.target) pass.surface = Surface::Texture, pass.texture = camera.target->View().get();
  pass.clearColour = camera.clear == Clear::Colour;  // the sky covers all
  pass.clearDepth = camera.clear != Clear::Nothing;
  return pass;
}
}  // namespace

void Drawing::Frame(bool scenes) {
  static std::vector<const Camera*> cameras;  // kept, so that a frame allocates nothing
  cameras.clear();
  for (const Camera* c : Camera::All())
    if (scenes && (!c->target || (IsOnScreen(c->target->View().get()) && c->IsDue()))) cameras.push_back(c);
  std::sort(cameras.begin(), cameras.end(),
            [](auto* a, auto* b) { return !a->target != !b->target ? bool(a->target) : a->order < b->order; });

  Graphics::Get().SetSamples(samples);
  if (const Camera* main = Camera::Main(); main && scenes) DrawShadows(*main);
  for (const Camera* camera : cameras) {
    DrawScene(*camera, PassOf(*camera));
    DrawFlat(camera, camera->Projection() * camera->View());
  }
  if (scenes && !Bloom::All().empty()) Graphics::Get().Glow(Bloom::All()[0]->strength);
  const bool isEmpty = cameras.empty() || cameras.back()->target;
  Graphics::Get().Begin({.surface = Surface::Screen, .clearColour = isEmpty});
  DrawFlat(nullptr, glm::mat4(1));
  ForgetFlat();
}
}  // namespace engine
