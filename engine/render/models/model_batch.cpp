#include "model_batch.h"

#include <algorithm>
#include <bit>

#include "map_sunlight.h"
#include "map_visibility.h"
#include "still_map.h"

namespace engine {

// In clip space, the planes are -w <= x, y, z <= w, so they are sums and differences of the matrix's rows.
Frustum::Frustum(const glm::mat4& viewProjection, glm::vec3 e, float p, bool f) : eye(e), pixels(p), isFree(f) {
  const glm::mat4 rows = glm::transpose(viewProjection);
  for (int i = 0; i < 6; ++i) {
    planes[i] = i % 2 ? rows[3] - rows[i / 2] : rows[3] + rows[i / 2];
    planes[i] /= glm::length(glm::vec3(planes[i]));
  }
}

void ShadowFinder::Begin(glm::vec3 towardsSun, const glm::mat4& m, bool shadows, const MapShade* s) {
  sun = towardsSun;
  hasShadows = shadows;
  shade = s;
  sunViewProjection = m;
  moving.clear();
}
void ShadowFinder::Add(const Bounds& b) { moving.push_back(b.Transformed(sunViewProjection)); }
bool ShadowFinder::Misses(const Bounds& bounds) const { return shade && shade->Hides(bounds); }
Shadows ShadowFinder::ShadowsOn(const Bounds& bounds, glm::vec3 normal, Sunlight sunlight) const {
  if (sunlight == Sunlight::None || (normal != glm::vec3(0) && glm::dot(normal, sun) <= 0)) return Shadows::None;
  if (!hasShadows) return Shadows::Open;
  constexpr float softEdge = .01f;  // of a shadow
  const Bounds receiver = bounds.Transformed(sunViewProjection);
  const bool isInMovingShadow = std::any_of(moving.begin(), moving.end(), [&](const Bounds& caster) {
    const glm::vec3 gap = glm::abs(caster.centre - receiver.centre) - caster.half - receiver.half;
    const bool isInFront = caster.centre.z - caster.half.z < receiver.centre.z + receiver.half.z;
    return gap.x < softEdge && gap.y < softEdge && isInFront;
  });
  if (sunlight == Sunlight::Full) return isInMovingShadow ? Shadows::Moving : Shadows::Open;
  return isInMovingShadow ? Shadows::All : Shadows::Still;
}

uint32_t BeginRows(std::vector<glm::vec4>& rows) {
  rows.resize((rows.size() + rowAlignment - 1) / rowAlignment * rowAlignment);
  return uint32_t(rows.size());
}
void PutBone(std::vector<glm::vec4>& rows, const glm::mat4& m, float unit) {
  for (int i = 0; i < 3; ++i) rows.emplace_back(m[0][i] * unit, m[1][i] * unit, m[2][i] * unit, m[3][i]);
}

namespace {
// Culls the chunks of a model one after the other. Neighbours often have the same cell or bounds, so the last results
// are kept.
class ChunkCulling {
 public:
  // occlusion: null = only tests against the frustum
  ChunkCulling(const Model& model, Model::Level l, const glm::mat4& t, const Frustum& f, const OcclusionBuffer* o)
      : detailRadius(model.detailRadius * glm::length(glm::vec3(t[0]))),
        level(l),
        transform(t),
        frustum(f),
        occlusion(o) {}

  // Whether this level of detail is the right one for the chunk's cell.
  bool IsAtLevel(const ModelTriangles::Chunk& chunk) {
    if (cell != chunk.cell) {
      cell = chunk.cell;
      isCellAtLevel = frustum.LevelOf(transform * glm::vec4(cell, 1), detailRadius) == level;
    }
    return isCellAtLevel;
  }
  bool IsVisible(const ModelTriangles::Chunk& chunk) {
    if (!lastBounds || *lastBounds != chunk.bounds) {
      lastBounds = &chunk.bounds;
      worldBounds = chunk.bounds.Transformed(transform);
      isVisible = frustum.Sees(worldBounds) && !(occlusion && occlusion->Hides(worldBounds));
    }
    return isVisible;
  }
  const Bounds& WorldBounds() const { return worldBounds; }  // of the last chunk that IsVisible has tested

 private:
  const float detailRadius;
  const Model::Level level;
  const glm::mat4& transform;
  const Frustum& frustum;
  const OcclusionBuffer* occlusion;
  glm::vec3 cell{1e9f};
  bool isCellAtLevel = false;
  const Bounds* lastBounds = nullptr;
  Bounds worldBounds;
  bool isVisible = false;
};
}  // namespace

void ModelBatch::Clear() {
  items.clear();
  rows.clear();
  selection.clear();
  calls.clear();
}

bool ModelBatch::Add(const ModelRenderer& renderer, const Bounds& bounds, Paint paint, const Frustum& frustum,
                     const Culling* culling) {
  const Model& model = *renderer.model;
  if (!frustum.Sees(bounds) || (culling && culling->occlusion.Hides(bounds))) return false;
  const glm::mat4 transform = renderer.BoneMatrix(0);
  Item item{.renderer = &renderer,
            .centre = bounds.centre,
            .paint = paint,
            .mirrored = glm::determinant(glm::mat3(transform)) < 0};
  const bool hasChunks = model.levels[Model::Near].chunks.size() > 1;
  if (!hasChunks) {
    const float scale = glm::length(glm::vec3(transform[0]));
    item.mesh = &frustum.MeshOf(model, bounds.centre, model.detailRadius * scale);
    item.count = uint32_t(item.mesh->indices.size());
    if (culling && paint == Paint::Solid && culling->sun.Misses(bounds)) item.shadows = Shadows::Shade;
    Push(item, frustum.Distance(bounds.centre), Order::ByMesh);
  } else if (frustum.LevelOf(bounds.centre, 1) == Model::Shadow) {
    AddChunks(item, Model::Shadow, transform, frustum, culling);
  } else {
    for (const Model::Level level : {Model::Near, Model::Middle, Model::Far})
      AddChunks(item, level, transform, frustum, culling);
  }
  return true;
}

// Adds the visible chunks for which this is the right level of detail.
void ModelBatch::AddChunks(Item item, Model::Level level, const glm::mat4& transform, const Frustum& frustum,
                           const Culling* culling) {
  const Model& model = *item.renderer->model;
  item.mesh = &model.levels[level];
  const bool isShadowMap = level == Model::Shadow;
  const glm::vec3 eye(glm::inverse(transform) * glm::vec4(frustum.Eye(), 1));  // relative to the model
  const bool isPrecomputed = model.visibility && !isShadowMap && !frustum.IsFree();
  const ModelTriangles& triangles = isPrecomputed ? model.visibility->VisibleFrom(eye, model, level) : *item.mesh;
  // After the precomputed visibility, occlusion culling would find little more.
  const bool needsOcclusion = culling && &triangles == item.mesh;
  const bool receivesShadows = culling && model.hasBakedLight && !isShadowMap;
  const bool isSunlightKnown = culling && !triangles.sunlight.empty() && culling->sun.Knows(model);

  for (auto& chunks : visibleChunks) chunks.clear();
  ChunkCulling chunkCulling(model, level, transform, frustum, needsOcclusion ? &culling->occlusion : nullptr);
  for (size_t i = 0; i < triangles.chunks.size(); ++i) {
    const ModelTriangles::Chunk& chunk = triangles.chunks[i];
    if (!chunkCulling.IsAtLevel(chunk) || (!isShadowMap && chunk.LooksAway(eye))) continue;
    if (!chunkCulling.IsVisible(chunk)) continue;
    const Bounds& bounds = chunkCulling.WorldBounds();
    const Sunlight sunlight = isSunlightKnown ? triangles.sunlight[i] : Sunlight::Some;
    const Shadows shadows = receivesShadows ? culling->sun.ShadowsOn(bounds, chunk.normal, sunlight) : Shadows::All;
    visibleChunks[size_t(shadows)].push_back({frustum.Distance(bounds.centre), chunk.first, chunk.count});
  }
  for (size_t shadows = 0; shadows < visibleChunks.size(); ++shadows) AddSelection(item, triangles, Shadows(shadows));
}

// Turns the visible chunks with these shadows into one draw call. The nearest come first, so that what they hide isn't
// drawn.
void ModelBatch::AddSelection(Item item, const ModelTriangles& triangles, Shadows shadows) {
  std::vector<VisibleChunk>& chunks = visibleChunks[size_t(shadows)];
  if (chunks.empty()) return;
  std::sort(chunks.begin(), chunks.end(),
            [](const VisibleChunk& a, const VisibleChunk& b) { return a.distance < b.distance; });
  item.usesSelection = true;
  item.shadows = shadows;
  item.first = uint32_t(selection.size());
  for (const VisibleChunk& chunk : chunks) {
    const auto first = triangles.indices.begin() + chunk.first;
    selection.insert(selection.end(), first, first + chunk.count);
  }
  item.count = uint32_t(selection.size()) - item.first;
  Push(item, chunks.front().distance, Order::NearFirst);
}

void ModelBatch::Push(Item item, float distance, Order order) {
  if (!item.count) return;
  item.sortKey = SortKey(item, distance, order);
  items.push_back(item);
}

// The bits of a key, from the highest one: 4 for the paint, 1 for the winding order, 1 for the kind of the rest, and 58
// for the distance or the mesh. So instances of a mesh follow each other.
uint64_t ModelBatch::SortKey(const Item& item, float distance, Order order) {
  // What shows through walls is drawn after that colour (Paint::Hidden), or it would count as hidden by itself.
  const Material* material = item.renderer->material.get();
  const bool isAfterHidden = item.paint == Paint::Solid && material && material->look == Material::Look::ThroughWalls;
  static_assert(int(Paint::Hidden) == int(Paint::Solid) + 1 && int(Paint::Count) <= 8);
  const uint64_t paint = uint64_t(item.paint) * 2 + (isAfterHidden ? 3 : 0);
  const uint64_t group = paint << 60 | uint64_t(item.mirrored) << 59;

  const auto distanceBits = std::bit_cast<uint32_t>(distance);  // in the same order as the positive numbers
  if (item.paint == Paint::Transparent) return group | uint32_t(~distanceBits);  // from far to near
  if (order == Order::NearFirst) return group | distanceBits;
  constexpr uint64_t byMesh = 1ull << 58;
  return group | byMesh | (reinterpret_cast<uintptr_t>(item.mesh) >> 3 & (byMesh - 1));
}

void ModelBatch::Finish() {
  std::sort(items.begin(), items.end(), [](const Item& a, const Item& b) { return a.sortKey < b.sortKey; });
  for (const Item& item : items) {
    const auto rowsPerInstance = uint32_t(2 + 3 * item.renderer->model->usedBones.size());
    const bool isPlain = item.renderer->plain && item.paint == Paint::Solid;
    DrawCall* last = calls.empty() ? nullptr : &calls.back();
    const bool isSameCall = last && last->mesh == item.mesh->Uploaded() && last->paint == item.paint &&
                            last->mirrored == item.mirrored && last->shadows == item.shadows &&
                            last->first == item.first && last->usesSelection == item.usesSelection &&
                            last->plain == isPlain && last->count == item.count;
    if (isSameCall && (last->instanceCount + 1) * rowsPerInstance <= maxRowsPerCall) {
      ++last->instanceCount;
    } else {
      calls.push_back({.paint = item.paint,
                       .mesh = item.mesh->Uploaded(),
                       .first = item.first,
                       .count = item.count,
                       .usesSelection = item.usesSelection,
                       .instanceCount = 1,
                       .firstRow = BeginRows(rows),
                       .rowsPerInstance = rowsPerInstance,
                       .mirrored = item.mirrored,
                       .plain = isPlain,
                       .shadows = item.shadows});
    }
    AddInstance(item);
  }
}

// The fraction of the sky's light that is missing. Negative for moving parts of the map, dunes and hills: they keep the
// colour of the sky, like the map next to them.
static float ShadeOf(const ModelRenderer& renderer, glm::vec3 centre) {
  constexpr float maxRadius = 1.41f;  // in metres; of characters, what they carry, and the smoke of grenades
  const float scale = glm::length(glm::vec3(renderer.BoneMatrix(0)[0]));
  const float shade = StillMap::AmbientOcclusionAt(centre);
  return renderer.model->radius * scale > maxRadius ? -shade : shade;
}

// Adds the rows of an instance: its colour, its team's colour, and its bones.
void ModelBatch::AddInstance(const Item& item) {
  const ModelRenderer& r = *item.renderer;
  const bool glows = item.paint == Paint::Hidden || (r.material && r.material->look == Material::Look::Transparent);
  const bool takesColour = r.material && (glows || r.material->look != Material::Look::ThroughWalls);
  const glm::vec4 materialColour = takesColour ? glm::vec4(r.material->colour) : glm::vec4(1);
  rows.push_back(item.paint == Paint::Edge ? glm::vec4(r.edge) : glm::vec4(r.colour) * materialColour);
  // 1 = glows, 2 = has baked light, otherwise its shade.
  const bool isShaded = !r.still && item.paint != Paint::Shadow;
  const float light = glows ? 1 : r.model->hasBakedLight ? 2 : isShaded ? ShadeOf(r, item.centre) : 0;
  rows.emplace_back(glm::vec3(r.team), light);
  for (size_t bone = 0; bone < r.model->usedBones.size(); ++bone) PutBone(rows, r.BoneMatrix(bone), r.model->unit);
}

bool ModelBatch::Has(Paint paint) const {
  return std::any_of(calls.begin(), calls.end(), [&](const DrawCall& call) { return call.paint == paint; });
}
void ModelBatch::Draw(Paint first, Paint last) const {
  for (const DrawCall& call : calls)
    if (call.paint >= first && call.paint <= last) Graphics::Get().Draw(call);
}
}  // namespace engine
