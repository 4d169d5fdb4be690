#include "effects_drawing.h"

#include <algorithm>
#include <tuple>
#include <variant>

#include "drawing.h"
#include "effects.h"
#include "engine/core/world.h"
#include "engine/render/models/model_batch.h"
#include "engine/render/pictures/flat_drawing.h"

namespace engine {
namespace {
// What a camera sees, and from where.
struct View {
  const Camera& camera;
  glm::vec3 eye, forward;
  Frustum frustum;

  float DepthOf(glm::vec3 point) const { return glm::dot(point - eye, forward); }  // metres along the view direction
};

using Effect = std::variant<const PictureRenderer*, ParticleSystem*, TrailRenderer*>;
// Smoke is drawn apart from the rest, at a lower resolution. So the other effects are divided into those behind it and
// those in front of it.
enum Group { BehindSmoke, Smoke, InFrontOfSmoke };
struct Item {
  Group group;
  int queue;
  float depth;
  Effect effect;

  bool operator<(const Item& o) const {  // far ones first
    return std::tie(group, queue, o.depth) < std::tie(o.group, o.queue, depth);
  }
};

// Effects with nothing to show. In a fight, most of them are.
bool IsUnseen(const PictureRenderer& r, const Frustum& frustum) {
  const glm::mat4& m = r.object().Matrix();
  const glm::vec3 half = (glm::abs(glm::vec3(m[0])) * r.size.x + glm::abs(glm::vec3(m[1])) * r.size.y) * .5f;
  return !frustum.Sees({glm::vec3(m[3]), half});
}
bool IsUnseen(const ParticleSystem& s, const Frustum&) { return s.IsOver(); }
bool IsUnseen(const TrailRenderer&, const Frustum&) { return false; }

template <class T>
void AddVisible(const View& view, std::vector<Item>& items) {
  for (auto* r : T::All()) {
    if (IsUnseen(*r, view.frustum)) continue;
    const float depth = view.DepthOf(r->object().Position());
    const bool isOnLayer = view.camera.layers >> r->object().Layer() & 1;
    if (isOnLayer && depth > -20 && depth < view.camera.farClip)
      items.push_back({BehindSmoke, r->renderQueue, depth, r});
  }
}

// Whether the particles cover the picture more than once. Then they cost more than the rest of the scene.
bool IsSmoke(ParticleSystem& s, const View& view) {
  if (s.stretch > 0 || s.Alive().size() < 3) return false;
  const float halfHeight = std::tan(view.camera.Angle() / 2);  // of the picture, at a distance of one metre
  float covered = 0;                                           // in squares as high as the picture
  for (const auto& p : s.Alive()) {
    const float age = float(Time::now - p.born), half = glm::mix(s.size.x, s.size.y, age / p.lifetime) * p.size * .5f;
    const glm::vec3 at = s.PositionOf(p, age);
    if (!view.frustum.Sees({at, glm::vec3(half)})) continue;
    const float height = std::min(half / (halfHeight * std::max(view.frustum.Distance(at), half)), 1.f);
    covered += height * height;
  }
  return covered > 2;
}
void DivideBySmoke(const View& view, std::vector<Item>& items) {
  constexpr float none = 1e9f;
  float smokeDepth = none;  // of the nearest smoke, by its centre
  for (Item& item : items) {
    const auto* particles = std::get_if<ParticleSystem*>(&item.effect);
    if (!particles || !IsSmoke(**particles, view)) continue;
    item.group = Smoke;
    smokeDepth = std::min(smokeDepth, item.depth);
  }
  if (smokeDepth == none) return;
  for (Item& item : items)
    if (item.group == BehindSmoke && item.depth < smokeDepth) item.group = InFrontOfSmoke;
}

constexpr float pictureSide = 128, particleSide = 64;  // resolution of each, in pixels
const Asset<Picture>& PictureOf(const ParticleSystem& s) {
  static const Asset<Picture> dot = AssetCache::Load<Picture>("effects/dot");
  return s.picture ? s.picture : dot;
}
AtlasRegion Region(Picture& picture, float side) {
  return picture.RegionFor(glm::vec2(side / float(1 << Drawing::textureLimit)));
}

class EffectMesh {
 public:
  EffectMesh(const Camera& camera, const PassLight& light, FlatMesh& to)
      : mesh(to),
        eye(light.eye),
        right(camera.object().Right()),
        up(camera.object().Up()),
        fogColour(glm::sqrt(glm::vec3(light.horizon))),
        fog(light.horizon.a) {
    mesh.Clear();
    ++mesh.version;
  }

  void BeginRange() { mesh.ranges.push_back({.first = uint32_t(mesh.indices.size())}); }

  void Add(const PictureRenderer* r) {
    const glm::mat4& m = r->object().Matrix();
    const glm::vec3 at(m[3]), x = glm::vec3(m[0]) * r->size.x * .5f, y = glm::vec3(m[1]) * r->size.y * .5f;
    const glm::vec3 towardsEye = (eye - at) * .004f;  // slightly closer than the wall that it is on
    Quad(Use(r->picture, pictureSide * r->detail), at + towardsEye, x, y, WithFog(r->colour, at, r->glow), r->glow);
  }

  void Add(ParticleSystem* s) {
    const glm::vec4 uv = Use(PictureOf(*s), particleSide);
    for (const auto& p : s->Alive()) {
      const float age = float(Time::now - p.born), part = age / p.lifetime;
      glm::vec3 at = s->PositionOf(p, age);
      const float half = glm::mix(s->size.x, s->size.y, part) * p.size * .5f;
      Axes axes = s->stretch > 0 ? AxesOfStreak(*s, p, age, at, half)
                  : s->spin > 0  ? Rotated(glm::radians(p.turned + p.spin * age))
                                 : Axes{right, up};
      if (s->onGround) KeepAbove(s->object().Position().y, at, axes, half);
      const glm::vec4 colour =
          glm::mix(glm::vec4(s->startColour), glm::vec4(s->endColour), part) * glm::vec4(s->colour);
      // Large flames are moved towards the camera and made smaller. That looks the same, but the ground doesn't cut
      // them off.
      const float nearer = s->stretch > 0 ? 0 : std::min(.5f, half * s->glow / glm::distance(eye, at));
      const float size = half * (1 - nearer);
      Quad(uv, glm::mix(at, eye, nearer), axes.x * size, axes.y * size, WithFog(colour, at, s->glow), s->glow);
    }
  }

  void Add(TrailRenderer* t) {
    Use(nullptr, 1);
    const auto& points = t->Points();
    const float last = std::max(float(points.size()) - 1, 1.f);
    for (size_t i = 0; i < points.size(); ++i) {
      const float age = float(Time::now - points[i].when) / t->time;
      const float left = std::clamp(1 - age, 0.f, float(i) / last);  // ends softly even if all points are new
      const glm::vec3 aside = points[i].across * (t->width * .5f * left);
      const glm::u8vec4 colour = Bytes(glm::vec4(t->colour) * glm::vec4(1, 1, 1, left));
      const auto next = uint32_t(mesh.vertices.size());
      mesh.vertices.push_back({points[i].at + aside, {}, colour, t->glow});
      mesh.vertices.push_back({points[i].at - aside, {}, colour, t->glow});
      if (i) Triangles({next - 2, next - 1, next, next, next - 1, next + 1});
    }
  }

 private:
  // Directions of a quad's sides. Particles are billboards: they always face the camera.
  struct Axes {
    glm::vec3 x, y;
  };
  Axes Rotated(float angle) const {
    const float cosine = std::cos(angle), sine = std::sin(angle);
    return {right * cosine + up * sine, up * cosine - right * sine};
  }
  // Flattens a particle to half its height at most, and then raises it.
  void KeepAbove(float ground, glm::vec3& at, Axes& axes, float half) const {
    const float reach = half * up.y;  // downwards and upwards; the same for all rotations, since puffs are round
    if (at.y - reach >= ground) return;
    const float part = std::clamp((at.y + reach - ground) / (2 * reach), .5f, 1.f);
    at.y = ground + reach * part;
    axes.x.y *= part;
    axes.y.y *= part;
  }
  // Along the path that the particle has flown lately, in multiples of its size.
  Axes AxesOfStreak(const ParticleSystem& s, const ParticleSystem::Particle& p, float age, glm::vec3 at,
                    float half) const {
    const glm::vec3 path = at - s.PositionOf(p, std::max(age - s.stretch, 0.f));
    const glm::vec3 y = path * .5f / half + glm::normalize(p.velocity) * .2f;
    return {glm::normalize(glm::cross(y, eye - at)), y};
  }

  static glm::u8vec4 Bytes(glm::vec4 colour) { return glm::u8vec4(glm::clamp(colour, 0.f, 1.f) * 255.f); }
  glm::u8vec4 WithFog(glm::vec4 colour, glm::vec3 at, float glow) const {
    const float clear = std::exp(-std::max(glm::distance(at, eye) - 8, 0.f) * fog);
    return Bytes({glm::mix(fogColour * (1 - glow), glm::vec3(colour), clear), colour.a});
  }
  // Continues with this picture, and returns its texture coordinates. A new texture starts a new draw call.
  glm::vec4 Use(const Asset<Picture>& picture, float side) {
    const AtlasRegion region = picture ? Region(*picture, side) : AtlasRegion{};
    if (mesh.ranges.empty() || (mesh.ranges.back().count && mesh.ranges.back().texture != region.texture)) BeginRange();
    mesh.ranges.back().texture = region.texture;
    return region.uv;
  }
  void Quad(glm::vec4 uv, glm::vec3 at, glm::vec3 x, glm::vec3 y, glm::u8vec4 colour, float glow) {
    const auto next = uint32_t(mesh.vertices.size());
    mesh.vertices.push_back({at - x + y, {uv.x, uv.y}, colour, glow});
    mesh.vertices.push_back({at + x + y, {uv.z, uv.y}, colour, glow});
    mesh.vertices.push_back({at + x - y, {uv.z, uv.w}, colour, glow});
    mesh.vertices.push_back({at - x - y, {uv.x, uv.w}, colour, glow});
    Triangles({next, next + 1, next + 2, next, next + 2, next + 3});
  }
  void Triangles(std::initializer_list<uint32_t> indices) {
    mesh.indices.insert(mesh.indices.end(), indices);
    mesh.ranges.back().count += uint32_t(indices.size());
  }

  FlatMesh& mesh;
  const glm::vec3 eye, right, up, fogColour;
  const float fog;
};
}  // namespace

// Reserves memory for a fight in smoke, so that frames don't allocate any.
Effects::Effects() {
  constexpr size_t maxParticles = 2000;
  mesh.vertices.reserve(maxParticles * 4);
  mesh.indices.reserve(maxParticles * 6);
  mesh.ranges.reserve(256);
}
void Effects::Gather(const Camera& camera, const PassLight& light) {
  static std::vector<Item> items;
  items.reserve(1000);
  items.clear();
  const glm::vec3 eye(light.eye);
  const View view{camera, eye, camera.object().Forward(), Frustum(light.viewProjection, eye, 0)};
  AddVisible<PictureRenderer>(view, items);
  AddVisible<ParticleSystem>(view, items);
  AddVisible<TrailRenderer>(view, items);
  DivideBySmoke(view, items);
  std::sort(items.begin(), items.end());

  EffectMesh to(camera, light, mesh);
  uint32_t firstVertex[4] = {};
  auto item = items.begin();
  for (Group group : {BehindSmoke, Smoke, InFrontOfSmoke}) {
    firstRange[group] = mesh.ranges.size();
    if (item != items.end() && item->group == group) to.BeginRange();
    for (; item != items.end() && item->group == group; ++item)
      std::visit([&](auto* effect) { to.Add(effect); }, item->effect);
    firstVertex[group + 1] = uint32_t(mesh.vertices.size());
  }

  float nearest = 1e9f;  // depth of the smoke in metres
  for (uint32_t i = firstVertex[Smoke]; i < firstVertex[InFrontOfSmoke]; ++i)
    if (const float depth = view.DepthOf(mesh.vertices[i].position); depth > camera.nearClip)
      nearest = std::min(nearest, depth);
  const glm::vec4 projected = camera.Projection() * glm::vec4(0, 0, nearest, 1);
  nearestSmoke = projected.z / projected.w;
}

void Effects::AddFirstUses(Steps& steps) {
  const auto add = [&](const Asset<Picture>& picture, float side) {
    if (picture) steps.push_back([picture, side] { Region(*picture, side); });
  };
  World::Root().Each<PictureRenderer>([&](const PictureRenderer& r) { add(r.picture, pictureSide * r.detail); });
  World::Root().Each<ParticleSystem>([&](const ParticleSystem& s) { add(PictureOf(s), particleSide); });
}

void Effects::Draw(const glm::mat4& viewProjection, bool isPicture) const {
  const std::span ranges(mesh.ranges);
  const size_t smoke = firstRange[Smoke], inFront = firstRange[InFrontOfSmoke];
  DrawFlatMesh(mesh, ranges.first(smoke), viewProjection);
  const bool isLowResolution = isPicture && HasSmoke();
  if (isLowResolution) Graphics::Get().BeginSmoke(nearestSmoke);
  DrawFlatMesh(mesh, ranges.subspan(smoke, inFront - smoke), viewProjection);
  if (isLowResolution) Graphics::Get().EndSmoke();
  DrawFlatMesh(mesh, ranges.subspan(inFront), viewProjection);
}
}  // namespace engine
