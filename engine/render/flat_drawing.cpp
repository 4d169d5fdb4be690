/*
 * Queues flat meshes in one list sorted by order, then draws the entries that belong to a given
 * camera, or to none. The list holds pointers, so a queued mesh must stay alive and in place until
 * ForgetFlat empties the list. Geometry is uploaded only when a mesh is drawn.
 */
#include "flat_drawing.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "camera.h"
#include "graphics.h"

namespace engine {
namespace {
// Without a camera, the place leads straight to the picture, and only DrawFlat with a null camera
// draws the item.
struct Item {
  const FlatMesh* mesh;
  glm::mat4 place;
  const Camera* seenBy;
  int order;
};
std::vector<Item> items;

// Equal orders keep the sequence in which they were added: with 0, 0, 5 queued, another 0 goes in
// third.
void Add(Item item) {
  auto after = std::upper_bound(items.begin(), items.end(), item.order, [](int order, const Item& i) { return order < i.order; });
  items.insert(after, item);
}

// The pixels that a clip rectangle covers; it may lie in the world, but straight before the camera.
glm::ivec4 WindowOf(const glm::vec4& clip, const glm::mat4& place, glm::ivec2 picture) {
  // An all-zero window stands for no clipping; only the left edge is tested for it.
  if (clip.x < -1e8f) return glm::ivec4(0);
  glm::vec2 least(1e9f), most(-1e9f);
  // Two opposite corners suffice while the rectangle stays upright in the picture; least and most
  // allow for a flipped axis.
  for (glm::vec2 corner : {glm::vec2(clip.x, clip.y), glm::vec2(clip.z, clip.w)}) {
    const glm::vec4 p = place * glm::vec4(corner, 0, 1);
    const glm::vec2 pixel = (glm::vec2(p) / p.w * .5f + .5f) * glm::vec2(picture);
    least = glm::min(least, pixel);
    most = glm::max(most, pixel);
  }
  const glm::ivec2 from = glm::clamp(glm::round(least), glm::vec2(0), glm::vec2(picture));
  const glm::ivec2 to = glm::clamp(glm::round(most), glm::vec2(0), glm::vec2(picture));
  return {from, to - from};
}

// Before everything, however near that stands.
glm::mat4 InFront(glm::mat4 m) {
  // Depth is z / w, so z = -w gives -1, the nearest depth, at every vertex.
  for (int i = 0; i < 4; ++i) m[i].z = -m[i].w;
  return m;
}

void Upload(const FlatMesh& mesh) {
  if (mesh.uploaded && mesh.uploadedVersion == mesh.version) return;
  mesh.uploaded = Graphics::Get().MakeFlatMesh(mesh.vertices, mesh.indices, std::move(mesh.uploaded));
  mesh.uploadedVersion = mesh.version;
}
}  // namespace

void Flat::OverAll(const FlatMesh& mesh, const glm::mat4& toPicture, int order) { Add({&mesh, InFront(toPicture), nullptr, order}); }
void Flat::At(const FlatMesh& mesh, glm::vec3 point, const Camera& seenBy, bool throughWalls) {
  const glm::mat4 seen = seenBy.Projection() * seenBy.View();
  const glm::vec4 at = seen * glm::vec4(point, 1);
  // Behind the camera, the division by w would mirror the point into view.
  if (at.w <= 0) return;
  const glm::vec2 size = seenBy.TargetSize(), pixel = glm::round((glm::vec2(at) / at.w * .5f + .5f) * size);
  // One mesh unit becomes one pixel, and the zero flattens the mesh to the point's depth. In a
  // picture 800 wide, pixel 200 lands at 200 / 800 * 2 - 1 = -0.5.
  glm::mat4 place = glm::scale(glm::mat4(1), {2 / size.x, 2 / size.y, 0});
  place[3] = glm::vec4(pixel / size * 2.f - 1.f, at.z / at.w, 1);
  // The camera's own matrix is put before it when it is drawn.
  Add({&mesh, glm::inverse(seen) * (throughWalls ? InFront(place) : place), &seenBy, 0});
}
void Flat::InWorld(const FlatMesh& mesh, const glm::mat4& toWorld, const Camera& seenBy, int order) {
  Add({&mesh, toWorld, &seenBy, order});
}

void DrawFlatMesh(const FlatMesh& mesh, const glm::mat4& place, glm::ivec2 pictureSize) {
  Upload(mesh);
  for (const FlatRange& range : mesh.ranges) {
    const glm::ivec4 window = WindowOf(range.clip, place, pictureSize);
    // A clip rectangle wholly outside the picture also yields an empty window, which would
    // otherwise pass for no clipping.
    if (!range.count || (range.clip.x > -1e8f && (window.z <= 0 || window.w <= 0))) continue;
    Graphics::Get().Draw({.paint = Paint::Flat,
                          .mesh = mesh.uploaded.get(),
                          .first = range.first,
                          .count = range.count,
                          .place = place,
                          .texture = range.texture.get(),
                          .window = window});
  }
}
void DrawFlat(const Camera* seenBy, const glm::mat4& toPicture, glm::ivec2 pictureSize) {
  for (const Item& item : items)
    if (item.seenBy == seenBy) DrawFlatMesh(*item.mesh, toPicture * item.place, pictureSize);
}
bool IsOnScreen(const Texture* texture) {
  return texture && std::any_of(items.begin(), items.end(), [&](const Item& item) {
           return std::any_of(item.mesh->ranges.begin(), item.mesh->ranges.end(), [&](auto& r) { return r.texture.get() == texture; });
         });
}
void ForgetFlat() { items.clear(); }
}  // namespace engine
