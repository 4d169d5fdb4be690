/*
 * Draws a frame with as little work as it can: it first tries to skip the scenes, then gathers
 * what the due cameras see, and draws only if that differs from the last time. Screens go on top
 * at the end, or alone over the last picture if it can be reused. The static state describes the
 * last full drawing, which alone sets it, except that warm-up steps clear isReusable. Each path
 * through Frame calls EndFlatFrame once. Warm-up functions return steps for the caller to run
 * later.
 */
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

// The last picture of the scenes.
static uint64_t drawnAt = ~1ull;  // never
static glm::mat4 drawnFrom{0};
static bool isReusable = false;  // can be shown again below other screens

// True at most every second frame. A skip leaves drawnAt alone, so after drawing frame 10 and
// skipping 11, frame 12 fails the test for drawnAt + 1.
static bool CanSkipScenes() {
  const Ref<Camera> main = Camera::Main();
  if (!main || CalmView::All().empty() || Time::frameNumber != drawnAt + 1) return false;
  if (main->object().Matrix() != drawnFrom || HasFlatChangedInScenes()) return false;
  if (!HaveScreensChanged()) return true;
  const auto& cameras = Camera::All();
  // Changed screens need a kept picture below them, and a camera texture that is visible on them
  // has to go through the full path.
  return isReusable && std::none_of(cameras.begin(), cameras.end(), IsSeenOnScreen);
}

static void DrawScreens(bool hasPicture) {
  Graphics::Get().Begin({.target = RenderTarget::Screen, .clearColour = !hasPicture});
  DrawFlat(nullptr, glm::mat4(1));
}
static bool DrawNewScreens() {
  const bool areNew = HaveScreensChanged();
  if (areNew) {
    Window::PresentWaiting();
    DrawScreens(true);
  }
  EndFlatFrame();
  return areNew;
}

namespace {
// The cameras that draw now: first those with a target, then the others.
const std::vector<const Camera*>& DueCameras(bool scenes) {
  static std::vector<const Camera*> due;  // kept to avoid allocations
  due.clear();
  const bool isHidden = !scenes || HidesScenes();
  // ShouldDraw comes last because it notes the frame as drawn, which must not happen for a camera
  // that is left out.
  for (const Camera* c : Camera::All())
    if (c->target ? scenes && IsSeenOnScreen(c) && c->ShouldDraw() : !isHidden) due.push_back(c);
  // Textures come first, so that they are finished when the picture or the screens show them.
  std::sort(due.begin(), due.end(), [](const Camera* a, const Camera* b) {
    const bool hasTargetA = bool(a->target), hasTargetB = bool(b->target);
    return hasTargetA != hasTargetB ? hasTargetA : a->order < b->order;
  });
  return due;
}

// What cameras see. Everything is gathered before anything is drawn, because often nothing has changed.
struct Views {
  ScenePass shadows;
  std::deque<ScenePass> each;  // in the order of the cameras

  bool Gather(const std::vector<const Camera*>& cameras, const Camera* main) {
    if (!cameras.empty())
      for (StillMap* map : StillMap::All()) map->Show();
    // Grows but never shrinks, so that passes keep what they gathered before for comparison. Those
    // beyond cameras.size() are stale, which is why HaveSmoke takes a count.
    if (each.size() < cameras.size()) each.resize(cameras.size());
    bool isNew = main && shadows.GatherShadows(*main);
    for (size_t i = 0; i < cameras.size(); ++i) isNew |= each[i].Gather(*cameras[i]);
    return isNew;
  }
  bool HaveSmoke(size_t count) const {
    return std::any_of(each.begin(), each.begin() + long(count), [](const ScenePass& view) { return view.HasSmoke(); });
  }
  void Draw(const std::vector<const Camera*>& cameras, const Camera* main) const {
    if (main) shadows.DrawShadows();
    const ScenePass* viewModel = nullptr;
    for (size_t i = 0; i < cameras.size(); ++i) {
      if (viewModel == &each[i]) {
        viewModel->DrawRest();
      } else {
        // If pass 1 is the view model of pass 0, pass 0 is handed it here, and the next round only
        // draws the rest of pass 1.
        viewModel = i + 1 < cameras.size() && each[i + 1].IsViewModelOf(each[i]) ? &each[i + 1] : nullptr;
        each[i].Draw(viewModel);
      }
      DrawFlat(cameras[i], cameras[i]->Projection() * cameras[i]->View());
    }
  }
};
}  // namespace

bool Drawing::Frame(Options what) {
  if (what.onlyIfChanged && CanSkipScenes()) return DrawNewScreens();
  static Views views;
  const std::vector<const Camera*>& cameras = DueCameras(what.scenes);
  const Camera* main = cameras.empty() ? nullptr : Camera::Main().get();
  const Bloom* bloom = Bloom::All().empty() ? nullptr : Bloom::All()[0];
  static std::tuple<size_t, int, float> settingsBefore;
  // The number of cameras is included because the passes of the remaining ones can all be
  // unchanged when one disappears.
  const std::tuple settings(cameras.size(), samples, bloom ? bloom->strength : 0);
  bool haveScenesChanged = std::exchange(settingsBefore, settings) != settings || HasFlatChangedInScenes();
  haveScenesChanged |= views.Gather(cameras, main);
  // Unchanged scenes must still be drawn again if the screens have changed and no picture was kept
  // to put below them.
  if (what.onlyIfChanged && !haveScenesChanged && (isReusable || !HaveScreensChanged())) return DrawNewScreens();

  drawnAt = Time::frameNumber;
  if (main) drawnFrom = main->object().Matrix();
  Window::PresentWaiting();
  Graphics& graphics = Graphics::Get();
  const bool isCalm = !CalmView::All().empty();
  graphics.SetPicture(samples, isCalm || views.HaveSmoke(cameras.size()));
  views.Draw(cameras, main);
  // Cameras with a target are sorted first, so the last one has none if any camera draws into the
  // picture.
  const bool hasPicture = !cameras.empty() && !cameras.back()->target;
  if (hasPicture && bloom) graphics.Bloom(bloom->strength, bloom->threshold, bloom->radius);
  isReusable = hasPicture && isCalm;
  DrawScreens(hasPicture);
  EndFlatFrame();
  return true;
}

// Paints that the lobby and matches use, but not the title, which appears sooner without them.
Steps Drawing::PaintWarmUpSteps() {
  Steps steps;
  const auto add = [&](Paint paint, Shadows shadows = Shadows::All, bool plain = false) {
    steps.push_back([paint, shadows, plain] {
      Graphics::Get().WarmUpPaint(paint, shadows, plain);
      isReusable = false;
    });
  };
  for (Shadows lit : {Shadows::Still, Shadows::Moving, Shadows::Open, Shadows::None, Shadows::Shade})
    add(Paint::Solid, lit);
  add(Paint::Solid, Shadows::All, true);
  for (Paint paint : {Paint::Hidden, Paint::Transparent, Paint::Edge}) add(paint);
  steps.push_back([] { Graphics::Get().WarmUpGlow(); });
  steps.push_back([] { Graphics::Get().WarmUpSmoke(); });
  return steps;
}
Steps Drawing::WarmUpSteps() {
  Steps steps;
  for (StillMap* map : StillMap::All()) map->Show();
  std::set<const Model*> models;
  World::Root().Each<ModelRenderer>([&](const ModelRenderer& r) {
    if (!r.IsEnabled() || !r.model || !models.insert(r.model.get()).second) return;
    auto upload = [&](const ModelMesh& mesh) {
      // The step holds its own Asset of the model, because it runs later and refers to a mesh
      // inside that model.
      if (!mesh.IsUploaded()) steps.push_back([model = Asset<Model>(r.model), &mesh] { mesh.Uploaded(); });
    };
    for (const ModelMesh& mesh : r.model->levels) upload(mesh);
    if (!r.model->tiny.indices.empty()) upload(r.model->tiny);
  });
  Effects::AddFirstUses(steps);
  steps.push_back([] {
    // Looked up when the step runs, as the main camera may have changed since the list was made.
    if (const Ref<Camera> main = Camera::Main()) UpdateStillShadows(*main);
  });
  return steps;
}
}  // namespace engine
