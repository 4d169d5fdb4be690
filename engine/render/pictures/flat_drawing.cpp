#include "flat_drawing.h"

#include <algorithm>

#include "engine/render/gl/graphics.h"
#include "engine/render/scene/camera.h"

namespace engine {
namespace {
struct Item {
  const FlatMesh* mesh;
  glm::mat4 transform;
  const Camera* seenBy;
  int order;
  uint32_t version = mesh->version;

  bool operator==(const Item&) const = default;
};
std::vector<Item> items, before;  // of this frame and the last

void Add(Item item) {
  auto after = std::upper_bound(items.begin(), items.end(), item.order,
                                [](int order, const Item& i) { return order < i.order; });
  items.insert(after, item);
}

// Before everything, however near that stands.
glm::mat4 InFront(glm::mat4 m) {
  for (int i = 0; i < 4; ++i) m[i].z = -m[i].w;
  return m;
}

void Upload(const FlatMesh& mesh) {
  if (!mesh.edition.Renew() && mesh.uploaded && mesh.uploadedVersion == mesh.version) return;
  mesh.uploaded = Graphics::Get().MakeFlatMesh(mesh.vertices, mesh.indices, std::move(mesh.uploaded));
  mesh.uploadedVersion = mesh.version;
}
}  // namespace

void FlatShape::Clear() {
  vertices.clear();
  indices.clear();
  ranges.clear();
  hidesAll = false;
}

void Flat::OverAll(const FlatMesh& mesh, const glm::mat4& toPicture, int order) {
  Add({&mesh, InFront(toPicture), nullptr, order});
}
void Flat::InWorld(const FlatMesh& mesh, const glm::mat4& toWorld, const Camera& seenBy, int order) {
  Add({&mesh, toWorld, &seenBy, order});
}

void DrawFlatMesh(const FlatMesh& mesh, std::span<const FlatRange> ranges, const glm::mat4& transform) {
  if (ranges.empty()) return;
  Upload(mesh);
  for (const FlatRange& range : ranges)
    if (range.count)
      Graphics::Get().Draw({.paint = Paint::Flat,
                            .mesh = mesh.uploaded.get(),
                            .first = range.first,
                            .count = range.count,
                            .transform = transform,
                            .texture = range.texture.get()});
}
void DrawFlat(const Camera* seenBy, const glm::mat4& toPicture) {
  for (const Item& item : items)
    if (item.seenBy == seenBy) DrawFlatMesh(*item.mesh, item.mesh->ranges, toPicture * item.transform);
}
bool IsOnScreen(const Texture* texture) {
  return texture && std::any_of(items.begin(), items.end(), [&](const Item& item) {
           return std::any_of(item.mesh->ranges.begin(), item.mesh->ranges.end(),
                              [&](auto& r) { return r.texture.get() == texture; });
         });
}
bool HidesScenes() {
  return std::any_of(items.begin(), items.end(), [](const Item& item) { return !item.seenBy && item.mesh->hidesAll; });
}
bool IsFlatAsBefore() { return items == before; }
void ForgetFlat() {
  before.swap(items);
  items.clear();
}
}  // namespace engine
