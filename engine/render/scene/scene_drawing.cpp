#include "scene_drawing.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "drawing.h"
#include "engine/render/models/map_sunlight.h"
#include "engine/render/models/model_batch.h"
#include "light.h"

namespace engine {
namespace {
// The sun's shadows come from three shadow maps, each an orthographic view from the sun:
// - Static objects: drawn once and kept until one changes. It covers the whole scene, or a part of a wide one.
// - The same around the player, at a higher resolution (like a cascade). Drawn again after a few metres.
// - Moving objects in front of the camera: drawn in each frame.
constexpr float movingReach = 20;    // radius of the area in front of the camera with moving shadows, in metres
constexpr float movingDepth = 60;    // metres towards the sun, and away from it
constexpr float maxStillReach = 90;  // half the side of the area with still shadows, in metres
constexpr float minStillReach = 12;  // smaller scenes get a smaller map instead of finer pixels
constexpr float nearScale = 4;       // resolution of the shadows near the player, compared to the others
// Sizes of the shadow maps. None is a power of two, because some drivers recompile the shaders when such a texture
// appears.
constexpr int stillSizeStep = 120, maxStillSize = 17 * stillSizeStep;
constexpr glm::ivec2 movingSize(1020);
constexpr uint32_t neverDrawn = ~0u;

struct SunShadows {
  glm::mat4 toStillMap{0}, toMovingMap{0};  // from the world to 0..1; 0 = no shadows
  glm::mat4 stillViewProjection{0};         // of the map of still shadows
  glm::vec2 nearCentre{0};                  // of the finer map within the other one, 0..1
  glm::ivec2 stillSize{0};                  // in pixels

  // What the map of still shadows was drawn for.
  glm::vec3 sun{0}, eye{0};
  uint32_t changes = neverDrawn;
  bool coversPart = false;  // only the surroundings of `eye`
  GraphicsEdition edition;
} shadows;

Culling culling;

const Light* Sun() {
  const Light* best = nullptr;
  for (const Light* l : Light::All())
    if (l->kind == Light::Kind::Sun && (!best || l->intensity > best->intensity)) best = l;
  return best;
}

// ---- shadow maps

// Returns the orthographic view-projection of a shadow map. `reach` is half its size in metres, `depth` the distance
// that it covers towards the sun and away from it.
glm::mat4 SunViewProjection(glm::vec3 sun, glm::vec3 centre, glm::vec2 reach, float depth, glm::ivec2 mapSize) {
  const glm::vec3 up = std::abs(sun.y) > .99f ? glm::vec3(0, 0, 1) : glm::vec3(0, 1, 0);
  const glm::mat4 view = glm::lookAtLH(glm::vec3(0), -sun, up);
  const glm::vec3 seenCentre(view * glm::vec4(centre, 1));
  // Aligned to whole pixels, because the edges would crawl when the camera moves.
  const glm::vec2 pixel = 2.f * reach / glm::vec2(mapSize);
  const glm::vec2 aligned = glm::floor(glm::vec2(seenCentre) / pixel) * pixel;
  const glm::vec2 min = aligned - reach, max = aligned + reach;
  return glm::orthoLH_NO(min.x, max.x, min.y, max.y, seenCentre.z - depth, seenCentre.z + depth) * view;
}
// From clip space, -1..1, to texture coordinates and depths, 0..1.
glm::mat4 ToMap(const glm::mat4& viewProjection) {
  return glm::scale(glm::translate(glm::mat4(1), glm::vec3(.5f)), glm::vec3(.5f)) * viewProjection;
}

const MapShade* ShadeFrom(glm::vec3 sun) {
  for (const ModelRenderer* r : ModelRenderer::All())
    if (r->model && r->model->shade && r->model->sunDirection == sun) return r->model->shade.get();
  return nullptr;
}

void GatherStillCasters(ModelBatch& models, const glm::mat4& viewProjection) {
  const Frustum sun(viewProjection, glm::vec3(0), 0);
  models.Clear();
  for (const ModelRenderer* r : ModelRenderer::All())
    if (r->still && r->CastsShadow()) models.Add(*r, r->WorldBounds(), Paint::Shadow, sun);
  models.Finish();
}
// Also tells `culling` where moving shadows may fall.
void GatherMovingCasters(ModelBatch& models, const glm::mat4& viewProjection, const MapShade* shade) {
  const Frustum sun(viewProjection, glm::vec3(0), 0);
  models.Clear();
  for (const ModelRenderer* r : ModelRenderer::All()) {
    if (r->still || !r->CastsShadow()) continue;
    const Bounds bounds = r->WorldBounds();
    const bool isBackdrop = bounds.Radius() >= movingReach;  // hills and seas
    if (isBackdrop || (shade && shade->Hides(bounds))) continue;
    if (models.Add(*r, bounds, Paint::Shadow, sun)) culling.sun.Add(bounds);
  }
  models.Finish();
}

void DrawShadowMap(RenderTarget target, const PassLight& light, const ModelBatch& models) {
  Graphics::Get().Begin({.target = target,
                         .shadowSize = target == RenderTarget::MovingShadows ? movingSize : shadows.stillSize,
                         .light = &light,
                         .instances = models.Instances(),
                         .selection = models.Selection()});
  models.Draw(Paint::Shadow, Paint::Shadow);
}
void DrawStillShadowMap(RenderTarget target, const glm::mat4& viewProjection) {
  PassLight light;
  light.viewProjection = viewProjection;
  static ModelBatch models;
  GatherStillCasters(models, viewProjection);
  DrawShadowMap(target, light, models);
}
// centre: within the map of still shadows, 0..1.
void DrawNearShadows(glm::vec2 centre) {
  const glm::vec2 pixel = 1 / nearScale / glm::vec2(shadows.stillSize);
  shadows.nearCentre = glm::floor(centre / pixel) * pixel;
  const glm::mat4 scale = glm::scale(glm::mat4(1), {nearScale, nearScale, 1});
  const glm::mat4 zoom = glm::translate(scale, glm::vec3(1.f - 2.f * shadows.nearCentre, 0));
  DrawStillShadowMap(RenderTarget::NearShadows, zoom * shadows.stillViewProjection);
}

// The bounding box of everything still that casts shadows, in the space of the sun's view.
Extent StillCasters(const glm::mat4& sunView) {
  Extent extent;
  for (const ModelRenderer* r : ModelRenderer::All()) {
    if (!r->still || !r->CastsShadow()) continue;
    const auto& chunks = r->model->levels[Model::Shadow].chunks;
    if (chunks.size() < 2) extent.Add(r->WorldBounds().Transformed(sunView));
    else
      for (const auto& chunk : chunks) extent.Add(chunk.bounds.Transformed(r->BoneMatrix(0)).Transformed(sunView));
  }
  return extent;
}

// The smaller the area of the map, the finer are the shadows. So it covers only what casts any, and in a wide scene
// only what is around the player.
void DrawStillShadows(glm::vec3 sun, glm::vec3 eye) {
  const glm::mat4 sunView = SunViewProjection(sun, glm::vec3(0), glm::vec2(1), 1, glm::ivec2(maxStillSize));
  const glm::vec3 seenEye = sunView * glm::vec4(eye, 1);
  Extent area = StillCasters(sunView);
  if (area.IsEmpty()) area.min = area.max = seenEye;
  const glm::vec3 half = (area.max - area.min) * .5f;
  glm::vec3 centre = (area.min + area.max) * .5f;
  for (int i = 0; i < 2; ++i)
    if (half[i] > maxStillReach)
      centre[i] = std::clamp(seenEye[i], area.min[i] + maxStillReach, area.max[i] - maxStillReach);
  const glm::vec2 reach = glm::clamp(glm::vec2(half), 1.f, maxStillReach);

  // Pixels are almost square, so that a long scene needs less memory.
  const float longest = std::max({reach.x, reach.y, minStillReach});
  shadows.stillSize = glm::ivec2(glm::ceil(reach / longest * float(maxStillSize / stillSizeStep))) * stillSizeStep;
  shadows.coversPart = std::max(half.x, half.y) > maxStillReach;
  shadows.eye = eye;
  shadows.stillViewProjection =
      SunViewProjection(sun, glm::inverse(sunView) * glm::vec4(centre, 1), reach, half.z + 1, shadows.stillSize);
  shadows.toStillMap = ToMap(shadows.stillViewProjection);
  DrawStillShadowMap(RenderTarget::StillShadows, shadows.stillViewProjection);
}

// ---- light

PassLight LightFor(const Camera& camera) {
  static const Air clearDay;
  const Air& air = Air::All().empty() ? clearDay : *Air::All()[0];
  PassLight out = air.Light();
  constexpr glm::vec3 perceived(.3f, .55f, .15f);
  out.soil.a = glm::dot(glm::vec3(out.sky), perceived) / std::max(glm::dot(glm::vec3(out.soil), perceived), .01f);
  out.viewProjection = camera.Projection() * camera.View();
  out.toStillShadows = shadows.toStillMap;
  out.toMovingShadows = shadows.toMovingMap;
  out.nearShadows = glm::vec4(shadows.nearCentre, nearScale, 0);
  out.eye = glm::vec4(camera.object().Position(), 1);
  if (const Light* sun = Sun()) {
    out.sun = glm::vec4(-sun->object().Forward(), 0);
    out.sunColour = sun->colour * (1.9f * sun->intensity);
  }
  return out;
}

// Adds the two lamps that are brightest at the camera's position.
void AddLamps(PassLight& light) {
  struct Candidate {
    const Light* lamp = nullptr;
    float brightness = 0;
  } first, second;
  for (const Light* l : Light::All()) {
    if (l->kind != Light::Kind::Lamp || l->intensity <= 0) continue;
    const float distance = glm::distance(l->object().Position(), glm::vec3(light.eye));
    const Candidate candidate{l, l->intensity * l->range / (1 + distance)};
    if (candidate.brightness > first.brightness) second = std::exchange(first, candidate);
    else if (candidate.brightness > second.brightness) second = candidate;
  }
  auto out = light.lamps.begin();
  for (const Light* l : {first.lamp, second.lamp}) {
    if (!l) break;
    *out++ = glm::vec4(l->object().Position(), 1 / (l->range * l->range));
    *out++ = l->colour * l->intensity;
  }
}

// ---- models

void AddVisible(ModelBatch& models, const ModelRenderer& r, const Frustum& frustum) {
  using Look = Material::Look;
  const Look look = r.material ? r.material->look : Look::Solid;
  if (look == Look::ShadowOnly) return;
  const Bounds bounds = r.WorldBounds();
  const bool isTransparent = look == Look::Transparent || r.colour.a < 1;
  if (look == Look::ThroughWalls) models.Add(r, bounds, Paint::Hidden, frustum);  // without occlusion culling
  models.Add(r, bounds, isTransparent ? Paint::Transparent : Paint::Solid, frustum, &culling);
  if (r.edge.a > 0) models.Add(r, bounds, Paint::Edge, frustum, &culling);
}
bool IsOnLayerOf(const Camera& camera, const ModelRenderer& r) { return camera.layers >> r.object().Layer() & 1; }
}  // namespace

bool ScenePass::Contents::operator==(const Contents& other) const {
  return target == other.target && clear == other.clear && background == other.background && light == other.light &&
         models.LooksLike(other.models) && effects == other.effects;
}

// ---- gathering

static const Light* SunWithShadows() {
  const Light* sun = Drawing::shadows ? Sun() : nullptr;
  return sun && sun->shadows != Light::Shadows::None ? sun : nullptr;
}
bool UpdateStillShadows(const Camera& main) {
  const Light* light = SunWithShadows();
  if (!light) return false;
  const glm::vec3 sun = -light->object().Forward(), eye = main.object().Position();
  const bool hasLeftArea = shadows.coversPart && glm::distance(shadows.eye, eye) > maxStillReach / 4;
  const bool isOutdated =
      shadows.edition.Renew() || hasLeftArea || shadows.changes != ModelRenderer::stillChanges || shadows.sun != sun;
  if (isOutdated) DrawStillShadows(sun, eye);
  shadows.changes = ModelRenderer::stillChanges;
  shadows.sun = sun;

  const glm::vec2 onMap(shadows.toStillMap * glm::vec4(eye, 1));
  const float maxDistance = 1 / (8 * nearScale);  // a quarter of the finer map's reach
  if (!isOutdated && glm::distance(onMap, shadows.nearCentre) < maxDistance) return false;
  DrawNearShadows(onMap);
  return true;
}

bool ScenePass::GatherShadows(const Camera& main) {
  std::swap(now, before);
  const Light* light = Sun();
  if (!SunWithShadows()) {
    shadows.toStillMap = shadows.toMovingMap = glm::mat4(0);
    culling.sun.Begin(light ? -light->object().Forward() : glm::vec3(0), glm::mat4(1), false);
    shadows.changes = neverDrawn;
    return false;  // Gather notices that there are none
  }
  const bool haveStillChanged = UpdateStillShadows(main);
  const glm::vec3 sun = -light->object().Forward(), eye = main.object().Position();
  const glm::vec3 centre = eye + main.object().Forward() * movingReach * .7f;
  const glm::mat4 viewProjection = SunViewProjection(sun, centre, glm::vec2(movingReach), movingDepth, movingSize);
  now.light.viewProjection = viewProjection;
  const MapShade* shade = ShadeFrom(sun);
  culling.sun.Begin(sun, viewProjection, true, shade);
  GatherMovingCasters(now.models, viewProjection, shade);
  shadows.toMovingMap = ToMap(viewProjection);
  return haveStillChanged || !(now == before);
}
void ScenePass::DrawShadows() const {
  if (shadows.toMovingMap != glm::mat4(0)) DrawShadowMap(RenderTarget::MovingShadows, now.light, now.models);
}

bool ScenePass::Gather(const Camera& camera) {
  std::swap(now, before);
  now.target = camera.target ? camera.target->View().get() : nullptr;
  now.clear = camera.clear;
  now.background = camera.background;
  now.light = LightFor(camera);
  AddLamps(now.light);

  const glm::vec3 eye(now.light.eye);
  const float pixelsPerMetre = camera.TargetSize().y / (2 * std::tan(camera.Angle() / 2));  // at a distance of a metre
  const Frustum frustum(now.light.viewProjection, eye, pixelsPerMetre, camera.isFree);
  culling.occlusion.Begin(now.light.viewProjection, eye);
  for (const ModelRenderer* r : ModelRenderer::All())
    if (r->model && !r->model->occluders.empty() && IsOnLayerOf(camera, *r))
      culling.occlusion.Add(r->model->occluders, r->BoneMatrix(0));

  now.models.Clear();
  for (const ModelRenderer* r : ModelRenderer::All())
    if (r->model && IsOnLayerOf(camera, *r)) AddVisible(now.models, *r, frustum);
  now.models.Finish();
  now.effects.Gather(camera, now.light);
  return !(now == before);
}

// ---- drawing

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
  const bool clearColour = now.clear == Clear::Colour;  // not for a sky, which covers everything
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
