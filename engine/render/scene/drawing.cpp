#include "drawing.h"

#include <algorithm>

#include "engine/render/models/still_map.h"
#include "engine/render/pictures/flat_drawing.h"
#include "light.h"
#include "scene_drawing.h"

namespace engine {
namespace {
Pass PassOf(const Camera& camera) {
  using Clear = Camera::Clear;
  Pass pass{.colour = camera.background};
  if (camera.target) {
    pass.surface = Surface::Texture;
    pass.texture = camera.target->View().get();
  }
  pass.clearColour = camera.clear == Clear::Colour;  // the sky covers all
  pass.clearDepth = camera.clear != Clear::Nothing;
  return pass;
}
}  // namespace

bool Drawing::Frame(What what) {
  static std::vector<const Camera*> cameras;  // kept, so that a frame allocates nothing
  cameras.clear();
  const bool isHidden = !what.scenes || HidesScenes();
  auto isSeen = [&](const Camera& c) {
    return c.target ? what.scenes && IsOnScreen(c.target->View().get()) && c.IsDue() : !isHidden;
  };
  for (const Camera* c : Camera::All())
    if (isSeen(*c)) cameras.push_back(c);
  if (what.onlyNews && cameras.empty() && IsFlatAsBefore()) {
    ForgetFlat();
    return false;
  }
  std::sort(cameras.begin(), cameras.end(),
            [](auto* a, auto* b) { return !a->target != !b->target ? bool(a->target) : a->order < b->order; });

  if (!cameras.empty())
    for (StillMap* map : StillMap::All()) map->Show();
  Graphics& graphics = Graphics::Get();
  graphics.SetSamples(samples);
  if (const Camera* main = Camera::Main(); main && !cameras.empty()) DrawShadows(*main);
  for (const Camera* camera : cameras) {
    DrawScene(*camera, PassOf(*camera));
    DrawFlat(camera, camera->Projection() * camera->View());
  }
  const bool hasPicture = !cameras.empty() && !cameras.back()->target;
  if (hasPicture && !Bloom::All().empty()) graphics.Bloom(Bloom::All()[0]->strength);
  graphics.Begin({.surface = Surface::Screen, .clearColour = !hasPicture});
  DrawFlat(nullptr, glm::mat4(1));
  ForgetFlat();
  return true;
}
}  // namespace engine
