/*
 * Merges several models into one with a common skeleton, a common unit for positions and the
 * meshes of the parts one after the other. Joined goes through the parts for the unit and the
 * centre first, since the radius and the conversion of vertices depend on them. After that it
 * matches bones by name and appends each level with its bone and vertex numbers changed to those
 * of the joined lists.
 */
#include <algorithm>
#include <cmath>

#include "model.h"

namespace engine {
namespace {
// Finds the bone with the same name, or adds it with its parents.
int BoneFor(Model& to, const Model& from, int bone) {
  const Model::Bone& own = from.bones[size_t(bone)];
  const auto known = std::find_if(to.bones.begin(), to.bones.end(), [&](auto& b) { return b.name == own.name; });
  if (known != to.bones.end()) return int(known - to.bones.begin());
  // The parent goes in first, so its index is smaller than that of its child. A bone that is
  // already known keeps the parent and rest it got from an earlier part.
  const int parent = own.parent < 0 ? -1 : BoneFor(to, from, own.parent);
  to.bones.push_back({own.name, parent, own.rest});
  return int(to.bones.size()) - 1;
}
uint8_t IndexFor(std::vector<int>& usedBones, int bone) {
  const auto known = std::find(usedBones.begin(), usedBones.end(), bone);
  const auto at = uint8_t(known - usedBones.begin());
  if (known == usedBones.end()) usedBones.push_back(bone);
  return at;
}

// `bones` has the new index of each used bone, and `scale` converts the unit of positions.
void Append(ModelMesh& to, const ModelMesh& from, const std::vector<uint8_t>& bones, float scale) {
  const auto first = uint32_t(to.vertices.size());
  to.vertices.reserve(first + from.vertices.size());
  to.indices.reserve(to.indices.size() + from.indices.size());
  for (ModelVertex v : from.vertices) {
    for (int16_t& x : v.position) x = int16_t(std::lround(float(x) * scale));
    v.bone = bones[v.bone];
    to.vertices.push_back(v);
  }
  // Indices count from the first vertex of their own part: after 100 earlier vertices, 3 becomes
  // 103.
  for (uint32_t i : from.indices) to.indices.push_back(first + i);
}
}  // namespace

std::shared_ptr<Model> Model::Joined(const std::vector<std::shared_ptr<Model>>& parts) {
  auto out = std::make_shared<Model>();
  Extent extent;
  out->unit = 0;
  for (const auto& part : parts) {
    // With the largest unit, the scale of each part is at most 1, so converted positions shrink
    // and still fit 16 bits.
    out->unit = std::max(out->unit, part->unit);
    out->detailRadius = std::max(out->detailRadius, part->detailRadius);
    extent.Add({part->centre, glm::vec3(part->radius)});
  }
  out->centre = extent.ToBounds().centre;
  for (const auto& part : parts)
    out->radius = std::max(out->radius, glm::distance(out->centre, part->centre) + part->radius);
  for (const auto& part : parts) {
    std::vector<uint8_t> bones;
    for (size_t i = 0; i < part->usedBones.size(); ++i) {
      const uint8_t used = bones.emplace_back(IndexFor(out->usedBones, BoneFor(*out, *part, part->usedBones[i])));
      out->boneRadii.resize(out->usedBones.size());
      out->boneRadii[used] = std::max(out->boneRadii[used], part->boneRadii[i]);
    }
    for (size_t level = 0; level < LevelCount; ++level)
      Append(out->levels[level], part->levels[level], bones, part->unit / out->unit);
    // A part without a tiny mesh lends its Far level, or it would be absent from the joined one.
    Append(out->tiny, part->tiny.indices.empty() ? part->levels[Far] : part->tiny, bones, part->unit / out->unit);
  }
  const Bounds bounds{out->centre, glm::vec3(out->radius)};
  for (ModelMesh& mesh : out->levels) mesh.chunks.push_back({.bounds = bounds, .count = uint32_t(mesh.indices.size())});
  return out;
}
}  // namespace engine
