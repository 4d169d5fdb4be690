#include "drawing.h"

#include <algorithm>
#include <deque>
#include <set>
#include <tuple>

#include "engine/core/time.h"
#include "engine/core/world.h"
#include "engine/render/gl/window.h"
#include "engine/render/models/still_map.h"
#include "engine/render/pictures/flat_drawing.h"
#include "light.h"
#include "scene_drawing.h"

namespace engine {
COMPONENT(CalmView, Component)

static bool IsSeenOnScreen(const Camera* c) { return c->target && IsOnScreen(c->target->View().get()); }

bool Drawing::HasScenes() {
  const auto& all = Camera::All();
  return std::any_of(all.begin(), all.end(), [](const Camera* c) { return !c->target || IsSeenOnScreen(c); });
}

// The scenes' last picture.
static uint64_t drawnAt = ~1ull;  // never yet
static glm::mat4 drawnFrom{0};
static bool isKept = false;  // it can be shown once more, below other screens

static bool CanWait() {
  const Ref<Camera> main = Camera::Main();
  const auto& all = Camera::All();
  return main && !CalmView::All().empty() && Time::frameNumber == drawnAt + 1 && main->object().Matrix() == drawnFrom &&
         !IsFlatNewInScenes() && (!AreScreensNew() || (isKept && std::none_of(all.begin(), all.end(), IsSeenOnScreen)));
}

static void DrawScreens(bool hasPicture) {
  Graphics::Get().Begin({.surface = Surface::Screen, .clearColour = !hasPicture});
  DrawFlat(nullptr, glm::mat4(1));
}
static bool DrawNewScreens() {
  const bool areNew = AreScreensNew();
  if (areNew) {
    Window::PresentWaiting();
    DrawScreens(true);
  }
  ForgetFlat();
  return areNew;
}

bool Drawing::Frame(What what) {
  if (what.onlyNews && CanWait()) return DrawNewScreens();
  static std::vector<const Camera*> cameras;  // kept, so that a frame allocates nothing
  cameras.clear();
  const bool isHidden = !what.scenes || HidesScenes();
  auto isSeen = [&](const Camera& c) { return c.target ? what.scenes && IsSeenOnScreen(&c) && c.IsDue() : !isHidden; };
  for (const Camera* c : Camera::All())
    if (isSeen(*c)) cameras.push_back(c);
  std::sort(cameras.begin(), cameras.end(),
            [](auto* a, auto* b) { return !a->target != !b->target ? bool(a->target) : a->order < b->order; });

  static ScenePass shadows;
  static std::deque<ScenePass> views;  // of the cameras, in their order
  if (!cameras.empty())
    for (StillMap* map : StillMap::All()) map->Show();
  if (views.size() < cameras.size()) views.resize(cameras.size());
  const Camera* main = cameras.empty() ? nullptr : Camera::Main().get();
  const Bloom* bloom = Bloom::All().empty() ? nullptr : Bloom::All()[0];
  static std::tuple<size_t, int, float> before;
  const std::tuple now(cameras.size(), samples, bloom ? bloom->strength : 0);
  bool isNew = std::exchange(before, now) != now || IsFlatNewInScenes();
  if (main) isNew |= shadows.GatherShadows(*main);
  bool hasHaze = false;
  for (size_t i = 0; i < cameras.size(); ++i) {
    isNew |= views[i].Gather(*cameras[i]);
    hasHaze |= views[i].HasHaze();
  }
  if (what.onlyNews && !isNew && (isKept || !AreScreensNew())) return DrawNewScreens();

  drawnAt = Time::frameNumber;
  if (main) drawnFrom = main->object().Matrix();
  Window::PresentWaiting();
  Graphics& graphics = Graphics::Get();
  const bool isCalm = !CalmView::All().empty();
  graphics.SetPicture(samples, hasHaze || isCalm);
  if (main) shadows.DrawShadows();
  const ScenePass* held = nullptr;
  for (size_t i = 0; i < cameras.size(); ++i) {
    if (held == &views[i]) {
      held->DrawRest();
    } else {
      held = i + 1 < cameras.size() && views[i + 1].IsHeldBefore(views[i]) ? &views[i + 1] : nullptr;
      views[i].Draw(held);
    }
    DrawFlat(cameras[i], cameras[i]->Projection() * cameras[i]->View());
  }
  const bool hasPicture = !cameras.empty() && !cameras.back()->target;
  if (hasPicture && bloom) graphics.Bloom(bloom->strength, bloom->darkest);
  isKept = hasPicture && isCalm;
  DrawScreens(hasPicture);
  ForgetFlat();
  return true;
}

// What the lobby and matches are painted with, and the title is not: it comes sooner without.
Steps Drawing::RarePaints() {
  Steps steps;
  const auto add = [&](Paint paint, Shadows shadows = Shadows::All, bool plain = false) {
    steps.push_back([paint, shadows, plain] {
      Graphics::Get().TryOut(paint, shadows, plain);
      isKept = false;
    });
  };
  for (Shadows lit : {Shadows::Still, Shadows::Moving, Shadows::Open, Shadows::None, Shadows::Shade})
    add(Paint::Solid, lit);
  add(Paint::Solid, Shadows::All, true);
  for (Paint paint : {Paint::Hidden, Paint::Transparent, Paint::Edge}) add(paint);
  steps.push_back([] { Graphics::Get().WarmUpRest(); });
  return steps;
}
Steps Drawing::FirstUses() {
  Steps steps;
  for (StillMap* map : StillMap::All()) map->Show();
  std::set<const Model*> models;
  World::Root().Each<ModelRenderer>([&](const ModelRenderer& r) {
    if (!r.IsEnabled() || !r.model || !models.insert(r.model.get()).second) return;
    auto upload = [&](const ModelMesh& mesh) {
      if (!mesh.IsUploaded()) steps.push_back([model = Asset<Model>(r.model), &mesh] { mesh.Uploaded(); });
    };
    for (const ModelMesh& mesh : r.model->levels) upload(mesh);
    if (!r.model->tiny.indices.empty()) upload(r.model->tiny);
  });
  Effects::AddFirstUses(steps);
  steps.push_back([] {
    if (const Ref<Camera> main = Camera::Main()) RenewStillShadows(*main);
  });
  return steps;
}
}  // namespace engine
