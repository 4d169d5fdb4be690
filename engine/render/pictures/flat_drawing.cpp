/*
 * Collects the flat meshes of a frame in two lists sorted by order, one for those over everything
 * and one for those that cameras see, and draws them on request. Items point to the caller's
 * meshes, which are uploaded on drawing if their version or the graphics edition has changed.
 * EndFlatFrame turns the lists into those of the last frame, so it has to run after drawing and
 * before the next meshes are added, or the comparison of two frames would be wrong.
 */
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
  // Copied when the mesh is added: a mesh that changes until the next frame then compares as
  // different, although its address is the same.
  uint32_t version = mesh->version;

  bool operator==(const Item&) const = default;
};
struct Items {
  std::vector<Item> now, before;  // of this frame and the last one

  void Add(Item item) {
    // The first item of a higher order. With orders 0, 0, 1 in the list, a new 0 goes to index 2:
    // above its equals and below the 1.
    auto after =
        std::upper_bound(now.begin(), now.end(), item.order, [](int order, const Item& i) { return order < i.order; });
    now.insert(after, item);
  }
  void EndFrame() {
    before.swap(now);
    now.clear();
  }
} screens, inScenes;

// Moves everything to the near plane, in front of all scenes: z = -w in clip space.
glm::mat4 OnNearPlane(glm::mat4 transform) {
  // After the division by w the depth is -1 at any position, while x and y stay as they were.
  for (int column = 0; column < 4; ++column) transform[column].z = -transform[column].w;
  return transform;
}

void Upload(const FlatMesh& mesh) {
  // Renew comes first so that it runs on each call, even for a mesh that has no upload yet.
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

void Flat::AddOverlay(const FlatMesh& mesh, const glm::mat4& toScreen, int order) {
  screens.Add({&mesh, OnNearPlane(toScreen), nullptr, order});
}
void Flat::AddToScene(const FlatMesh& mesh, const glm::mat4& toWorld, const Camera& seenBy, int order) {
  inScenes.Add({&mesh, toWorld, &seenBy, order});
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
void DrawFlat(const Camera* seenBy, const glm::mat4& viewProjection) {
  // Cameras are compared by address, so the caller must pass the same object as to AddToScene.
  for (const Item& item : (seenBy ? inScenes : screens).now)
    if (item.seenBy == seenBy) DrawFlatMesh(*item.mesh, item.mesh->ranges, viewProjection * item.transform);
}
bool IsOnScreen(const Texture* texture) {
  auto shows = [&](const Item& item) {
    return std::any_of(item.mesh->ranges.begin(), item.mesh->ranges.end(),
                       [&](auto& r) { return r.texture.get() == texture; });
  };
  auto isIn = [&](const Items& all) { return std::any_of(all.now.begin(), all.now.end(), shows); };
  return texture && (isIn(screens) || isIn(inScenes));
}
bool HidesScenes() {
  return std::any_of(screens.now.begin(), screens.now.end(), [](const Item& item) { return item.mesh->hidesAll; });
}
bool HaveScreensChanged() { return screens.now != screens.before; }
bool HasFlatChangedInScenes() { return inScenes.now != inScenes.before; }
void EndFlatFrame() {
  screens.EndFrame();
  inScenes.EndFrame();
}
}  // namespace engine
