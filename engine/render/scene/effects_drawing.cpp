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
using Effect = std::variant<const PictureRenderer*, ParticleSystem*, TrailRenderer*>;
enum Order { Before, Smoke, After };
struct Item {
  Order order;
  int queue;
  float distance;  // along the view direction
  Effect effect;

  bool operator<(const Item& o) const {
    return std::tie(order, queue, o.distance) < std::tie(o.order, o.queue, distance);
  }
};

// Effects with nothing to show. In a fight, most of them are.
bool IsUnseen(const PictureRenderer& r, const Frustum& from) {
  const glm::mat4& m = r.object().Matrix();
  const glm::vec3 half = (glm::abs(glm::vec3(m[0])) * r.size.x + glm::abs(glm::vec3(m[1])) * r.size.y) * .5f;
  return !from.Sees({glm::vec3(m[3]), half});
}
bool IsUnseen(const ParticleSystem& s, const Frustum&) { return s.IsOver(); }
bool IsUnseen(const TrailRenderer&, const Frustum&) { return false; }

// Whether the particles cover the picture more than once. Then they cost more than the rest of the scene.
bool IsSmoke(ParticleSystem& s, const Frustum& seen, float angle) {
  if (s.stretch > 0 || s.Alive().size() < 3) return false;
  float covered = 0;
  for (const auto& p : s.Alive()) {
    const float age = float(Time::now - p.born), half = glm::mix(s.size.x, s.size.y, age / p.lifetime) * p.size * .5f;
    const glm::vec3 at = s.PositionOf(p, age);
    if (!seen.Sees({at, glm::vec3(half)})) continue;
    const float high = std::min(half / (std::tan(angle / 2) * std::max(seen.Distance(at), half)), 1.f);
    covered += high * high;
  }
  return covered > 2;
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
    // Slightly closer than the wall that it is on.
    const glm::vec3 nearer = (eye - at) * .004f;
    Quad(Use(r->picture, pictureSide), at + nearer, x, y, WithFog(r->colour, at, r->glow), r->glow);
  }

  void Add(ParticleSystem* s) {
    const glm::vec4 uv = Use(PictureOf(*s), particleSide);
    for (const auto& p : s->Alive()) {
      const float age = float(Time::now - p.born), part = age / p.lifetime;
      const glm::vec3 at = s->PositionOf(p, age);
      const float half = glm::mix(s->size.x, s->size.y, part) * p.size * .5f;
      glm::vec3 x = right, y = up;
      if (s->stretch > 0) {
        const glm::vec3 path = at - s->PositionOf(p, std::max(age - s->stretch, 0.f));
        y = path * .5f / half + glm::normalize(p.way) * .2f;
        x = glm::normalize(glm::cross(y, eye - at));
      } else if (s->spin > 0) {
        const float a = glm::radians(p.turned + p.spin * age), c = std::cos(a), n = std::sin(a);
        x = right * c + up * n;
        y = up * c - right * n;
      }
      const glm::vec4 colour =
          glm::mix(glm::vec4(s->startColour), glm::vec4(s->endColour), part) * glm::vec4(s->colour);
      // Large flames are moved towards the camera and made smaller. That looks the same, but the ground doesn't cut
      // them off.
      const float nearer = s->stretch > 0 ? 0 : std::min(.5f, half * s->glow / glm::distance(eye, at));
      const float size = half * (1 - nearer);
      Quad(uv, glm::mix(at, eye, nearer), x * size, y * size, WithFog(colour, at, s->glow), s->glow);
    }
  }

  void Add(TrailRenderer* t) {
    Use(nullptr, 1);
    const auto& points = t->Points();
    for (size_t i = 0; i < points.size(); ++i) {
      const float left = std::max(1 - float(Time::now - points[i].when) / t->time, 0.f);
      const glm::vec3 aside = points[i].across * (t->width * .5f * left);
      const glm::u8vec4 colour = Bytes(glm::vec4(t->colour) * glm::vec4(1, 1, 1, left));
      const auto next = uint32_t(mesh.vertices.size());
      mesh.vertices.push_back({points[i].at + aside, {}, colour, t->glow});
      mesh.vertices.push_back({points[i].at - aside, {}, colour, t->glow});
      if (i) Triangles({next - 2, next - 1, next, next, next - 1, next + 1});
    }
  }

 private:
  static glm::u8vec4 Bytes(glm::vec4 colour) { return glm::u8vec4(glm::clamp(colour, 0.f, 1.f) * 255.f); }
  glm::u8vec4 WithFog(glm::vec4 colour, glm::vec3 at, float glow) const {
    const float clear = std::exp(-std::max(glm::distance(at, eye) - 8, 0.f) * fog);
    return Bytes({glm::mix(fogColour * (1 - glow), glm::vec3(colour), clear), colour.a});
  }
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
  const glm::vec3 eye(light.eye), ahead = camera.object().Forward();
  const Frustum seen(light.viewProjection, eye, 0);
  auto gather = [&](const auto& all) {
    for (auto* r : all) {
      if (IsUnseen(*r, seen)) continue;
      const float distance = glm::dot(r->object().Position() - eye, ahead);
      if (camera.layers >> r->object().Layer() & 1 && distance > -20 && distance < camera.farClip)
        items.push_back({Before, r->renderQueue, distance, r});
    }
  };
  gather(PictureRenderer::All());
  gather(ParticleSystem::All());
  gather(TrailRenderer::All());

  float nearest = 1e9f;  // distance of the nearest smoke, by its centre
  for (Item& item : items)
    if (auto* s = std::get_if<ParticleSystem*>(&item.effect); s && IsSmoke(**s, seen, camera.Angle())) {
      item.order = Smoke;
      nearest = std::min(nearest, item.distance);
    }
  for (Item& item : items)
    if (item.order == Before && item.distance < nearest && nearest < 1e9f) item.order = After;
  std::sort(items.begin(), items.end());

  EffectMesh to(camera, light, mesh);
  uint32_t firstVertex[4] = {};
  auto item = items.begin();
  for (Order order : {Before, Smoke, After}) {
    firstRange[order] = mesh.ranges.size();
    if (item != items.end() && item->order == order) to.BeginRange();
    for (; item != items.end() && item->order == order; ++item)
      std::visit([&](auto* effect) { to.Add(effect); }, item->effect);
    firstVertex[order + 1] = uint32_t(mesh.vertices.size());
  }
  nearest = 1e9f;
  for (uint32_t i = firstVertex[Smoke]; i < firstVertex[After]; ++i)
    if (const float distance = glm::dot(mesh.vertices[i].at - eye, ahead); distance > camera.nearClip)
      nearest = std::min(nearest, distance);
  const glm::vec4 there = camera.Projection() * glm::vec4(0, 0, nearest, 1);
  nearestSmoke = there.z / there.w;
}

void Effects::AddFirstUses(Steps& steps) {
  const auto add = [&](const Asset<Picture>& picture, float side) {
    if (picture) steps.push_back([picture, side] { Region(*picture, side); });
  };
  World::Root().Each<PictureRenderer>([&](const PictureRenderer& r) { add(r.picture, pictureSide); });
  World::Root().Each<ParticleSystem>([&](const ParticleSystem& s) { add(PictureOf(s), particleSide); });
}

void Effects::Draw(const glm::mat4& toPicture, bool isPicture) const {
  const std::span ranges(mesh.ranges);
  const auto [before, smoke, after] = firstRange;
  DrawFlatMesh(mesh, ranges.first(smoke), toPicture);
  const bool isApart = isPicture && HasSmoke();
  if (isApart) Graphics::Get().BeginSmoke(nearestSmoke);
  DrawFlatMesh(mesh, ranges.subspan(smoke, after - smoke), toPicture);
  if (isApart) Graphics::Get().EndSmoke();
  DrawFlatMesh(mesh, ranges.subspan(after), toPicture);
}
}  // namespace engine
