#include "scene_drawing.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "drawing.h"
#include "engine/render/models/map_sunlight.h"
#include "engine/render/models/model_batch.h"
#include "engine/render/pictures/flat_drawing.h"
#include "light.h"

namespace engine {
namespace {
constexpr float movingReach = 20;  // radius of the area in front of the camera with moving shadows, in metres
constexpr float maxStillReach = 90;
constexpr float minStillReach = 12;  // metres to each side; smaller scenes get a smaller map instead of finer pixels
constexpr float nearScale = 4;       // resolution of the shadows near the player, compared to the others
// Sizes of the shadow maps. None is a power of two, because some drivers recompile the shaders when such a texture
// appears.
constexpr int stillStep = 120, maxStillSize = 17 * stillStep;
constexpr glm::ivec2 movingSize(1020);

struct SunShadows {
  glm::mat4 still{0}, moving{0};  // from the world to the map; 0 = no shadows
  glm::mat4 fromSun{0};           // to -1..1, for the still ones
  glm::vec2 near{0};              // centre of the finer map within the other one
  glm::ivec2 size{0};             // of the map of still shadows, in pixels
  glm::vec3 lastSun{0};
  uint32_t drawnChanges = ~0u;
  glm::vec3 drawnAt{0};
  bool coversPart = false;  // the map only covers the surroundings of drawnAt
  GraphicsEdition edition;
} shadows;

Culling culling;

const Light* Sun() {
  const Light* best = nullptr;
  for (const Light* l : Light::All())
    if (l->kind == Light::Kind::Sun && (!best || l->intensity > best->intensity)) best = l;
  return best;
}

// The world as seen from the sun: -1..1 for `reach` metres to each side of the centre.
glm::mat4 FromSun(glm::vec3 sun, glm::vec3 centre, glm::vec2 reach, float depth, glm::ivec2 size) {
  const glm::vec3 up = std::abs(sun.y) > .99f ? glm::vec3(0, 0, 1) : glm::vec3(0, 1, 0);
  const glm::mat4 turn = glm::lookAtLH(glm::vec3(0), -sun, up);
  const glm::vec3 at(turn * glm::vec4(centre, 1));
  // Aligned to whole pixels, because the edges would crawl when the camera moves.
  const glm::vec2 pixel = 2.f * reach / glm::vec2(size), p = glm::floor(glm::vec2(at) / pixel) * pixel, min = p - reach,
                  max = p + reach;
  return glm::orthoLH_NO(min.x, max.x, min.y, max.y, at.z - depth, at.z + depth) * turn;
}
glm::mat4 ToMap(const glm::mat4& m) {
  return glm::scale(glm::translate(glm::mat4(1), glm::vec3(.5f)), glm::vec3(.5f)) * m;
}

const MapShade* ShadeFrom(glm::vec3 sun) {
  for (const ModelRenderer* r : ModelRenderer::All())
    if (r->model && r->model->shade && r->model->sunDirection == sun) return r->model->shade.get();
  return nullptr;
}
void AddSeenBySun(ModelBatch& models, const glm::mat4& fromSun, bool still, const MapShade* shade = nullptr) {
  const Frustum sun(fromSun, glm::vec3(0), 0);
  models.Clear();
  for (const ModelRenderer* r : ModelRenderer::All()) {
    if (r->still != still || !r->CastsShadow()) continue;
    const Bounds bounds = r->WorldBounds();
    if (!still && bounds.Radius() >= movingReach) continue;  // hills and seas of the backdrop cast none
    if (shade && shade->Hides(bounds)) continue;
    if (models.Add(*r, bounds, Paint::Shadow, sun) && !still) culling.sun.Add(bounds);
  }
  models.Finish();
}
void DrawShadowMap(RenderTarget target, const PassLight& light, const ModelBatch& models) {
  Graphics::Get().Begin({.target = target,
                         .shadowSize = target == RenderTarget::MovingShadows ? movingSize : shadows.size,
                         .light = &light,
                         .instances = models.Instances(),
                         .selection = models.Selection()});
  models.Draw(Paint::Shadow, Paint::Shadow);
}

void DrawStillShadowMap(RenderTarget target, const glm::mat4& fromSun) {
  PassLight light;
  light.viewProjection = fromSun;
  static ModelBatch models;
  AddSeenBySun(models, fromSun, true);
  DrawShadowMap(target, light, models);
}
void DrawNearShadows(glm::vec2 here) {
  const glm::vec2 pixel = 1 / nearScale / glm::vec2(shadows.size);
  shadows.near = glm::floor(here / pixel) * pixel;
  const glm::mat4 scale = glm::scale(glm::mat4(1), {nearScale, nearScale, 1});
  DrawStillShadowMap(RenderTarget::NearShadows,
                     glm::translate(scale, glm::vec3(1.f - 2.f * shadows.near, 0)) * shadows.fromSun);
}
void DrawStillShadows(glm::vec3 sun, glm::vec3 eye) {
  // The area that the sun sees: the smaller it is, the finer are the shadows.
  const glm::mat4 turn = FromSun(sun, glm::vec3(0), glm::vec2(1), 1, glm::ivec2(maxStillSize));
  glm::vec3 min(1e9f), max(-1e9f);
  auto add = [&](const Bounds& box) {
    const Bounds seen = box.Moved(turn);
    min = glm::min(min, seen.centre - seen.half);
    max = glm::max(max, seen.centre + seen.half);
  };
  for (const ModelRenderer* r : ModelRenderer::All())
    if (r->still && r->CastsShadow()) {
      const auto& chunks = r->model->levels[Model::Shadow].chunks;
      if (chunks.size() < 2) add(r->WorldBounds());
      else
        for (const auto& chunk : chunks) add(chunk.bounds.Moved(r->BoneMatrix(0)));
    }
  const glm::vec3 here = turn * glm::vec4(eye, 1);
  if (min.x > max.x) min = max = here;
  const glm::vec3 half = (max - min) * .5f;
  glm::vec3 centre = (min + max) * .5f;
  for (int i = 0; i < 2; ++i)  // in a wide scene, only what is around the player
    if (half[i] > maxStillReach) centre[i] = std::clamp(here[i], min[i] + maxStillReach, max[i] - maxStillReach);
  const glm::vec2 reach = glm::clamp(glm::vec2(half), 1.f, maxStillReach);
  // Its pixels are almost square, so that a long scene needs less memory.
  const float whole = std::max({reach.x, reach.y, minStillReach});
  shadows.size = glm::ivec2(glm::ceil(reach / whole * float(maxStillSize / stillStep))) * stillStep;
  shadows.coversPart = std::max(half.x, half.y) > maxStillReach;
  shadows.drawnAt = eye;
  shadows.fromSun = FromSun(sun, glm::inverse(turn) * glm::vec4(centre, 1), reach, half.z + 1, shadows.size);
  shadows.still = ToMap(shadows.fromSun);
  DrawStillShadowMap(RenderTarget::StillShadows, shadows.fromSun);
}

PassLight LightFor(const Camera& camera) {
  static const Air clearDay;
  const Air& air = Air::All().empty() ? clearDay : *Air::All()[0];
  PassLight out = air.Light();
  if (!Drawing::fog) out.horizon.a = 0;
  out.viewProjection = camera.Projection() * camera.View();
  out.toStillShadows = shadows.still;
  out.toMovingShadows = shadows.moving;
  out.nearShadows = glm::vec4(shadows.near, nearScale, 0);
  out.eye = glm::vec4(camera.object().Position(), 1);
  if (const Light* sun = Sun()) {
    out.sun = glm::vec4(-sun->object().Forward(), 0);
    out.sunColour = sun->colour * (1.9f * sun->intensity);
  }
  return out;
}

// The two lamps that are brightest at the camera's position.
void AddLamps(PassLight& light) {
  const Light* best[2] = {};
  float strength[2] = {};
  for (const Light* l : Light::All()) {
    if (l->kind != Light::Kind::Lamp || l->intensity <= 0) continue;
    const float s = l->intensity * l->range / (1 + glm::distance(l->object().Position(), glm::vec3(light.eye)));
    if (s > strength[0]) {
      best[1] = best[0];
      strength[1] = strength[0];
      best[0] = l;
      strength[0] = s;
    } else if (s > strength[1]) {
      best[1] = l;
      strength[1] = s;
    }
  }
  for (size_t i = 0; i < 2; ++i)
    if (const Light* l = best[i]) {
      light.lamps[i * 2] = glm::vec4(l->object().Position(), 1 / (l->range * l->range));
      light.lamps[i * 2 + 1] = l->colour * l->intensity;
    }
}

void AddSeen(ModelBatch& models, const ModelRenderer& r, const Frustum& from) {
  const Material::Look look = r.material ? r.material->look : Material::Look::Solid;
  if (look == Material::Look::ShadowOnly) return;
  const Bounds bounds = r.WorldBounds();
  if (look == Material::Look::ThroughWalls) models.Add(r, bounds, Paint::Hidden, from);
  models.Add(r, bounds, look == Material::Look::Transparent || r.colour.a < 1 ? Paint::Transparent : Paint::Solid, from,
             &culling);
  if (r.edge.a > 0) models.Add(r, bounds, Paint::Edge, from, &culling);
}
}  // namespace

bool ScenePass::Contents::operator==(const Contents& other) const {
  return target == other.target && clear == other.clear && background == other.background && light == other.light &&
         models.LooksLike(other.models) && effects == other.effects;
}

static const Light* SunWithShadows() {
  const Light* sun = Drawing::shadows ? Sun() : nullptr;
  return sun && sun->shadows != Light::Shadows::None ? sun : nullptr;
}
bool UpdateStillShadows(const Camera& main) {
  const Light* light = SunWithShadows();
  if (!light) return false;
  const glm::vec3 sun = -light->object().Forward(), eye = main.object().Position();
  const bool isFar = shadows.coversPart && glm::distance(shadows.drawnAt, eye) > maxStillReach / 4;
  const bool isNew =
      shadows.edition.Renew() || isFar || shadows.drawnChanges != ModelRenderer::stillChanges || shadows.lastSun != sun;
  if (isNew) DrawStillShadows(sun, eye);
  shadows.drawnChanges = ModelRenderer::stillChanges;
  shadows.lastSun = sun;
  const glm::vec2 here(shadows.still * glm::vec4(eye, 1));
  if (!isNew && glm::distance(here, shadows.near) < 1 / (8 * nearScale)) return false;
  DrawNearShadows(here);
  return true;
}

bool ScenePass::GatherShadows(const Camera& main) {
  std::swap(now, before);
  const Light* light = Sun();
  if (!SunWithShadows()) {
    shadows.still = shadows.moving = glm::mat4(0);
    culling.sun.Begin(light ? -light->object().Forward() : glm::vec3(0), glm::mat4(1), false);
    shadows.drawnChanges = ~0u;
    return false;  // Gather notices that there are none
  }
  const bool isStillNew = UpdateStillShadows(main);
  const glm::vec3 sun = -light->object().Forward(), eye = main.object().Position();
  const glm::mat4& fromSun = now.light.viewProjection =
      FromSun(sun, eye + main.object().Forward() * movingReach * .7f, glm::vec2(movingReach), 60, movingSize);
  const MapShade* shade = ShadeFrom(sun);
  culling.sun.Begin(sun, fromSun, true, shade);
  AddSeenBySun(now.models, fromSun, false, shade);
  shadows.moving = ToMap(fromSun);
  return isStillNew || !(now == before);
}
void ScenePass::DrawShadows() const {
  if (shadows.moving != glm::mat4(0)) DrawShadowMap(RenderTarget::MovingShadows, now.light, now.models);
}

bool ScenePass::Gather(const Camera& camera) {
  std::swap(now, before);
  now.target = camera.target ? camera.target->View().get() : nullptr;
  now.clear = camera.clear;
  now.background = camera.background;
  PassLight& light = now.light = LightFor(camera);
  AddLamps(light);
  const float pixels = camera.TargetSize().y / (2 * std::tan(camera.Angle() / 2));
  const Frustum from(light.viewProjection, glm::vec3(light.eye), pixels, camera.isFree);
  culling.cover.Begin(light.viewProjection, glm::vec3(light.eye));
  for (const ModelRenderer* r : ModelRenderer::All())
    if (r->model && !r->model->occluders.empty() && camera.layers >> r->object().Layer() & 1)
      culling.cover.Add(r->model->occluders, r->BoneMatrix(0));
  now.models.Clear();
  for (const ModelRenderer* r : ModelRenderer::All())
    if (r->model && camera.layers >> r->object().Layer() & 1) AddSeen(now.models, *r, from);
  now.models.Finish();
  now.effects.Gather(camera, light);
  return !(now == before);
}
void ScenePass::Begin(bool clearColour, bool clearDepth, glm::vec4 background) const {
  Graphics::Get().Begin({.target = now.target ? RenderTarget::Texture : RenderTarget::Picture,
                         .texture = now.target,
                         .clearColour = clearColour,
                         .clearDepth = clearDepth,
                         .isViewModel = now.clear == Camera::Clear::Depth,
                         .background = background,
                         .light = &now.light,
                         .instances = now.models.Instances(),
                         .selection = now.models.Selection()});
}
bool ScenePass::IsViewModelOf(const ScenePass& scene) const {
  return now.clear == Camera::Clear::Depth && !now.target && !scene.now.target && now.models.Has(Paint::Solid) &&
         !now.models.Has(Paint::Hidden) && !scene.now.models.Has(Paint::Hidden);  // it shows through everything
}
void ScenePass::Draw(const ScenePass* viewModel) const {
  using Clear = Camera::Clear;
  const bool clearColour = now.clear == Clear::Colour;  // the sky covers everything
  const bool clearDepth = now.clear != Clear::Nothing;
  if (viewModel) {
    viewModel->Begin(clearColour, clearDepth, now.background);
    viewModel->now.models.Draw(Paint::Solid, Paint::Solid);
  }
  Begin(!viewModel && clearColour, !viewModel && clearDepth, now.background);
  now.models.Draw(Paint::Solid, Paint::Hidden);
  now.models.Draw(Paint::Edge, Paint::Edge);
  if (now.clear == Clear::Sky) Graphics::Get().Draw({.paint = Paint::Sky, .count = 3});
  now.models.Draw(Paint::Transparent, Paint::Transparent);
  now.effects.Draw(now.light.viewProjection, !now.target);
}
void ScenePass::DrawRest() const {
  if (!now.models.Has(Paint::Transparent) && now.effects.IsEmpty()) return;
  Begin(false, false, now.background);
  now.models.Draw(Paint::Transparent, Paint::Transparent);
  now.effects.Draw(now.light.viewProjection, true);
}
}  // namespace engine
