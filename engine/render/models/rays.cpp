#include "rays.h"

#include <algorithm>
#include <span>

#include "bounds.h"

namespace engine {
namespace {
constexpr float skin = .35f;  // metres by which simplified solids may stand out; rays that start there can leave
constexpr uint32_t maxLeafSize = 4;

struct Box : Extent {
  void Add(const RayTree::Triangle& t) {
    for (const glm::vec3& vertex : {t.a, t.a + t.ab, t.a + t.ac}) Extent::Add(vertex);
  }
  float Surface() const {  // half of it
    const glm::vec3 s = max - min;
    return s.x * s.y + s.y * s.z + s.z * s.x;
  }
};

// Surface area heuristic: the larger the surface of a box, the more rays hit it. Returns the index of the first
// triangle for the second child.
uint32_t BestSplit(std::span<const RayTree::Triangle> sorted) {
  const auto count = uint32_t(sorted.size());
  std::vector<float> costs(count);  // of a split before each triangle
  Box left, right;
  for (uint32_t i = 1; i < count; ++i) {
    left.Add(sorted[i - 1]);
    costs[i] += left.Surface() * float(i);
    right.Add(sorted[count - i]);
    costs[count - i] += right.Surface() * float(i);
  }
  const uint32_t minCount = count / 8 + 1;  // very uneven children would make the tree too deep
  return uint32_t(std::min_element(costs.begin() + minCount, costs.end() - minCount + 1) - costs.begin());
}

struct Intersection {
  float distance = -1;  // negative = the ray misses the triangle
  bool isBackFace = false;
};
// The Moeller-Trumbore algorithm.
Intersection Intersect(const RayTree::Triangle& t, glm::vec3 from, glm::vec3 direction) {
  const glm::vec3 p = glm::cross(direction, t.ac);
  const float determinant = glm::dot(t.ab, p);
  if (std::abs(determinant) < 1e-9f) return {};  // parallel
  const glm::vec3 toStart = from - t.a;
  const float u = glm::dot(toStart, p) / determinant;
  if (u < 0 || u > 1) return {};
  const glm::vec3 q = glm::cross(toStart, t.ab);
  const float v = glm::dot(direction, q) / determinant;
  if (v < 0 || u + v > 1) return {};
  return {glm::dot(t.ac, q) / determinant, determinant < 0};
}
}  // namespace

RayTree::RayTree(std::vector<Triangle> t) : triangles(std::move(t)) {
  if (!triangles.empty()) Build(0, uint32_t(triangles.size()));
}

uint32_t RayTree::Build(uint32_t first, uint32_t count) {
  const auto index = uint32_t(nodes.size());
  const std::span<Triangle> all(&triangles[first], count);
  Box box;
  for (const Triangle& t : all) box.Add(t);
  nodes.push_back({box.min, box.max, first, count});
  if (count <= maxLeafSize) return index;

  const glm::vec3 size = box.max - box.min;
  const int longestAxis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
  auto centre = [&](const Triangle& t) { return t.a[longestAxis] * 3 + t.ab[longestAxis] + t.ac[longestAxis]; };
  std::sort(all.begin(), all.end(), [&](const Triangle& a, const Triangle& b) { return centre(a) < centre(b); });
  const uint32_t split = BestSplit(all);
  Build(first, split);
  nodes[index].first = Build(first + split, count - split);
  nodes[index].count = 0;
  nodes[index].axis = longestAxis;
  return index;
}

// Calls `onHit` for triangles that the ray hits, roughly from near to far, until it returns true. It may reduce
// `reach`.
template <class F>
void RayTree::Traverse(glm::vec3 from, glm::vec3 direction, float& reach, F onHit) const {
  if (nodes.empty()) return;
  const glm::vec3 inverse = 1.f / direction;
  auto misses = [&](const Node& node) {  // the slab test
    const glm::vec3 a = (node.min - from) * inverse, b = (node.max - from) * inverse;
    const glm::vec3 entry = glm::min(a, b), exit = glm::max(a, b);
    return std::max({entry.x, entry.y, entry.z, 0.f}) > std::min({exit.x, exit.y, exit.z, reach});
  };
  uint32_t stack[256], stackSize = 0;
  stack[stackSize++] = 0;
  while (stackSize) {
    const uint32_t index = stack[--stackSize];
    const Node& node = nodes[index];
    if (misses(node)) continue;
    if (!node.count) {
      const bool isReversed = direction[node.axis] < 0;
      const uint32_t nearChild = isReversed ? node.first : index + 1, farChild = isReversed ? index + 1 : node.first;
      stack[stackSize++] = farChild;
      stack[stackSize++] = nearChild;
      continue;
    }
    for (const Triangle& triangle : std::span(&triangles[node.first], node.count)) {
      const auto [distance, isBackFace] = Intersect(triangle, from, direction);
      if (distance > 0 && distance < reach && onHit(triangle, distance, isBackFace)) return;
    }
  }
}

RayTree::Hit RayTree::First(glm::vec3 from, glm::vec3 direction, float reach) const {
  Hit hit;
  Traverse(from, direction, reach, [&](const Triangle& t, float distance, bool inside) {
    if (inside && distance < skin) return false;
    hit = {&t, distance, inside};
    reach = distance;
    return false;
  });
  return hit;
}
RayTree::Hit RayTree::Nearest(glm::vec3 from, glm::vec3 direction, float reach) const {
  Hit hit;
  Traverse(from, direction, reach, [&](const Triangle& t, float distance, bool inside) {
    hit = {&t, distance, inside};
    reach = distance;
    return false;
  });
  return hit;
}
bool RayTree::Any(glm::vec3 from, glm::vec3 direction, float reach) const {
  bool any = false;
  Traverse(from, direction, reach,
           [&](const Triangle&, float distance, bool inside) { return any = !inside || distance >= skin; });
  return any;
}
}  // namespace engine
