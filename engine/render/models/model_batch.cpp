#include "model_batch.h"

#include "map_sunlight.h"
#include "map_visibility.h"
#include "still_map.h"

#include <algorithm>
#include <cstring>

namespace engine {

Frustum::Frustum(const glm::mat4& toPicture, glm::vec3 e, float p, bool f) : eye(e), pixels(p), isFree(f) {
  const glm::mat4 m = glm::transpose(toPicture);
  for (int i = 0; i < 6; ++i) {
    planes[i] = i % 2 ? m[3] - m[i / 2] : m[3] + m[i / 2];
    planes[i] /= glm::length(glm::vec3(planes[i]));
  }
}

void ShadowFinder::Begin(glm::vec3 towardsSun, const glm::mat4& m, bool shadows, const MapShade* s) {
  sun = towardsSun;
  hasShadows = shadows;
  shade = s;
  fromSun = m;
  moving.clear();
}
void ShadowFinder::Add(const Bounds& b) { moving.push_back(b.Moved(fromSun)); }
bool ShadowFinder::Misses(const Bounds& bounds) const { return shade && shade->Hides(bounds); }
Shadows ShadowFinder::ShadowsOn(const Bounds& bounds, glm::vec3 normal, Sunlight sunlight) const {
  if (sunlight == Sunlight::None || (normal != glm::vec3(0) && glm::dot(normal, sun) <= 0)) return Shadows::None;
  if (!hasShadows) return Shadows::Open;
  constexpr float soft = .01f;  // because shadows have soft edges
  const Bounds here = bounds.Moved(fromSun);
  const bool any = std::any_of(moving.begin(), moving.end(), [&](const Bounds& m) {
    const glm::vec3 apart = glm::abs(m.centre - here.centre) - m.half - here.half;
    return apart.x < soft && apart.y < soft && m.centre.z - m.half.z < here.centre.z + here.half.z;
  });
  if (sunlight == Sunlight::Full) return any ? Shadows::Moving : Shadows::Open;
  return any ? Shadows::All : Shadows::Still;
}

uint32_t BeginRows(std::vector<glm::vec4>& rows) {
  rows.resize((rows.size() + rowAlignment - 1) / rowAlignment * rowAlignment);
  return uint32_t(rows.size());
}
void PutBone(std::vector<glm::vec4>& rows, const glm::mat4& m, float unit) {
  for (int i = 0; i < 3; ++i) rows.emplace_back(m[0][i] * unit, m[1][i] * unit, m[2][i] * unit, m[3][i]);
}

void ModelBatch::Clear() {
  items.clear();
  rows.clear();
  selection.clear();
  calls.clear();
}

bool ModelBatch::Add(const ModelRenderer& renderer, const Bounds& bounds, Paint paint, const Frustum& from,
                     const Culling* culling) {
  const Model& model = *renderer.model;
  if (!from.Sees(bounds) || (culling && culling->cover.Hides(bounds))) return false;
  const glm::mat4 transform = renderer.BoneMatrix(0);
  Item item{.renderer = &renderer,
            .middle = bounds.centre,
            .paint = paint,
            .mirrored = glm::determinant(glm::mat3(transform)) < 0};
  if (model.levels[Model::Near].chunks.size() > 1) {
    const bool shadow = from.LevelOf(bounds.centre, 1) == Model::Shadow;
    for (int level = shadow ? Model::Shadow : Model::Near; level < (shadow ? Model::LevelCount : Model::Shadow);
         ++level)
      AddChunks(item, Model::Level(level), transform, from, culling);
  } else {
    const float size = glm::length(glm::vec3(transform[0]));
    item.mesh = &from.MeshOf(model, bounds.centre, model.detailRadius * size);
    item.count = uint32_t(item.mesh->indices.size());
    if (culling && paint == Paint::Solid && culling->sun.Misses(bounds)) item.shadows = Shadows::Shade;
    Push(item, from.Distance(bounds.centre));
  }
  return true;
}

// The visible chunks become one draw call for each kind of shadows. The nearest come first, so that what they hide
// isn't drawn.
void ModelBatch::AddChunks(Item item, Model::Level level, const glm::mat4& transform, const Frustum& from,
                           const Culling* culling) {
  const Model& model = *item.renderer->model;
  item.mesh = &model.levels[level];
  const bool isLit = model.hasBakedLight && level != Model::Shadow;
  const float size = glm::length(glm::vec3(transform[0]));
  const glm::vec3 eye(glm::inverse(transform) * glm::vec4(from.Eye(), 1));
  glm::vec3 cell(1e9f);
  bool isLevel = false;
  for (auto& p : pieces) p.clear();
  const bool isKnown = model.visibility && level != Model::Shadow && !from.IsFree();
  const ModelTriangles& seen = isKnown ? model.visibility->VisibleFrom(eye, model, level) : *item.mesh;
  // After the precomputed visibility, it would find little more.
  const OcclusionBuffer* cover = culling && &seen == item.mesh ? &culling->cover : nullptr;
  const Bounds* last = nullptr;
  Bounds bounds;
  bool isInView = false;
  const bool isSunKnown = culling && !seen.sunlight.empty() && culling->sun.Knows(model);
  for (size_t i = 0; i < seen.chunks.size(); ++i) {
    const ModelTriangles::Chunk& chunk = seen.chunks[i];
    if (cell != chunk.cell) {
      cell = chunk.cell;
      isLevel = from.LevelOf(transform * glm::vec4(cell, 1), model.detailRadius * size) == level;
    }
    if (!isLevel || (level != Model::Shadow && chunk.LooksAway(eye))) continue;
    if (!last || *last != chunk.bounds) {  // chunks that only differ in their sunlight follow each other
      last = &chunk.bounds;
      bounds = chunk.bounds.Moved(transform);
      isInView = from.Sees(bounds) && !(cover && cover->Hides(bounds));
    }
    if (!isInView) continue;
    const Sunlight sunlight = isSunKnown ? seen.sunlight[i] : Sunlight::Some;
    const Shadows shadows = culling && isLit ? culling->sun.ShadowsOn(bounds, chunk.normal, sunlight) : Shadows::All;
    pieces[size_t(shadows)].push_back({from.Distance(bounds.centre), chunk.first, chunk.count});
  }
  item.usesSelection = true;
  for (size_t kind = 0; kind < pieces.size(); ++kind) {
    std::vector<Piece>& those = pieces[kind];
    if (those.empty()) continue;
    std::sort(those.begin(), those.end(), [](const Piece& a, const Piece& b) { return a.distance < b.distance; });
    item.first = uint32_t(selection.size());
    for (const Piece& p : those) {
      const auto first = seen.indices.begin() + p.first;
      selection.insert(selection.end(), first, first + p.count);
    }
    item.count = uint32_t(selection.size()) - item.first;
    item.shadows = Shadows(kind);
    Push(item, those.front().distance, true);
  }
}

void ModelBatch::Push(Item item, float distance, bool nearFirst) {
  if (!item.count) return;
  // Groups equal paint, winding and mesh. Transparent ones are sorted from far to near.
  uint32_t far;
  std::memcpy(&far, &distance, 4);
  // What shows through walls is drawn after that colour (Paint::Hidden), or it would count as hidden by itself.
  const Material* material = item.renderer->material.get();
  const bool marked = item.paint == Paint::Solid && material && material->look == Material::Look::ThroughWalls;
  const uint64_t turn = uint64_t(item.paint) * 2 + (marked ? 3 : 0);
  static_assert(int(Paint::Hidden) == int(Paint::Solid) + 1 && int(Paint::Count) <= 8);
  item.order = turn << 60 | uint64_t(item.mirrored) << 59;
  const bool inOrder = item.paint == Paint::Transparent || nearFirst;
  if (item.paint == Paint::Transparent) far = ~far;
  item.order |=
      inOrder ? uint64_t(far) : 1ull << 58 | (reinterpret_cast<uintptr_t>(item.mesh) >> 3 & ((1ull << 58) - 1));
  items.push_back(item);
}

void ModelBatch::Finish() {
  std::sort(items.begin(), items.end(), [](const Item& a, const Item& b) { return a.order < b.order; });
  for (const Item& item : items) {
    const auto each = uint32_t(2 + 3 * item.renderer->model->usedBones.size());
    const bool isPlain = item.renderer->plain && item.paint == Paint::Solid;
    DrawCall* last = calls.empty() ? nullptr : &calls.back();
    const bool joins = last && last->mesh == item.mesh->Uploaded() && last->paint == item.paint &&
                       last->mirrored == item.mirrored && last->shadows == item.shadows && last->first == item.first &&
                       last->usesSelection == item.usesSelection && last->plain == isPlain &&
                       last->count == item.count && (last->copies + 1) * each <= maxRowsPerCall;
    if (joins) {
      ++last->copies;
    } else {
      calls.push_back({.paint = item.paint,
                       .mesh = item.mesh->Uploaded(),
                       .first = item.first,
                       .count = item.count,
                       .usesSelection = item.usesSelection,
                       .copies = 1,
                       .firstRow = BeginRows(rows),
                       .rowsPerCopy = each,
                       .mirrored = item.mirrored,
                       .plain = isPlain,
                       .shadows = item.shadows});
    }
    PutRows(item);
  }
}

void ModelBatch::PutRows(const Item& item) {
  const ModelRenderer& r = *item.renderer;
  const bool glows = item.paint == Paint::Hidden || (r.material && r.material->look == Material::Look::Transparent);
  const bool takesColour = r.material && (glows || r.material->look != Material::Look::ThroughWalls);
  const glm::vec4 own = item.paint == Paint::Edge
                            ? glm::vec4(r.edge)
                            : glm::vec4(r.colour) * (takesColour ? glm::vec4(r.material->colour) : glm::vec4(1));
  rows.push_back(own);
  const bool isShaded = !r.still && item.paint != Paint::Shadow;
  const float light = glows ? 1 : r.model->hasBakedLight ? 2 : isShaded ? StillMap::ShadeAt(item.middle) : 0;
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
