#include "rays.h"

#include <algorithm>
#include <span>

namespace engine {
namespace {
constexpr float skin = .35f;  // metres by which simplified solids may stand out; rays that start there can leave
}

RayTree::RayTree(std::vector<Triangle> t) : triangles(std::move(t)) {
  if (!triangles.empty()) Build(0, uint32_t(triangles.size()));
}

namespace {
struct Box {
  glm::vec3 min{1e9f}, max{-1e9f};
  void Add(const RayTree::Triangle& t) {
    for (const glm::vec3& p : {t.a, t.a + t.ab, t.a + t.ac}) {
      min = glm::min(min, p);
      max = glm::max(max, p);
    }
  }
  float Surface() const {
    const glm::vec3 s = max - min;
    return s.x * s.y + s.y * s.z + s.z * s.x;
  }
};
}  // namespace

uint32_t RayTree::Build(uint32_t first, uint32_t count) {
  const auto at = uint32_t(nodes.size());
  const std::span<Triangle> all(&triangles[first], count);
  Box box;
  for (const Triangle& t : all) box.Add(t);
  nodes.push_back({box.min, box.max, first, count});
  if (count <= 4) return at;
  // Splits where the fewest rays will have to look into both halves.
  const glm::vec3 size = box.max - box.min;
  const int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
  std::sort(all.begin(), all.end(), [&](const Triangle& a, const Triangle& b) {
    return a.a[axis] * 3 + a.ab[axis] + a.ac[axis] < b.a[axis] * 3 + b.ab[axis] + b.ac[axis];
  });
  std::vector<float> costs(count);  // of a split before each triangle
  Box left, right;
  for (uint32_t i = 1; i < count; ++i) {
    left.Add(all[i - 1]);
    costs[i] += left.Surface() * float(i);
    right.Add(all[count - i]);
    costs[count - i] += right.Surface() * float(i);
  }
  const uint32_t end = count / 8 + 1;  // very uneven halves would make the tree too deep
  const auto half = uint32_t(std::min_element(costs.begin() + end, costs.end() - end + 1) - costs.begin());
  Build(first, half);
  nodes[at].first = Build(first + half, count - half);
  nodes[at].count = 0;
  nodes[at].axis = axis;
  return at;
}

// `each` returns true to stop. It may reduce `reach`.
template <class F>
void RayTree::Walk(glm::vec3 from, glm::vec3 direction, float& reach, F each) const {
  if (nodes.empty()) return;
  const glm::vec3 inverse = 1.f / direction;
  uint32_t stack[256], count = 0;
  stack[count++] = 0;
  while (count) {
    const uint32_t i = stack[--count];
    const Node& n = nodes[i];
    const glm::vec3 a = (n.min - from) * inverse, b = (n.max - from) * inverse, in = glm::min(a, b),
                    out = glm::max(a, b);
    if (std::max({in.x, in.y, in.z, 0.f}) > std::min({out.x, out.y, out.z, reach})) continue;
    if (!n.count) {
      const bool isBack = direction[n.axis] < 0;  // the nearer half comes first
      stack[count++] = isBack ? i + 1 : n.first;
      stack[count++] = isBack ? n.first : i + 1;
      continue;
    }
    for (uint32_t k = n.first; k < n.first + n.count; ++k) {
      const Triangle& t = triangles[k];
      const glm::vec3 p = glm::cross(direction, t.ac);
      const float det = glm::dot(t.ab, p);
      if (std::abs(det) < 1e-9f) continue;
      const glm::vec3 s = from - t.a;
      const float u = glm::dot(s, p) / det;
      if (u < 0 || u > 1) continue;
      const glm::vec3 q = glm::cross(s, t.ab);
      const float v = glm::dot(direction, q) / det;
      if (v < 0 || u + v > 1) continue;
      const float distance = glm::dot(t.ac, q) / det;
      if (distance > 0 && distance < reach && each(t, distance, det < 0)) return;
    }
  }
}

RayTree::Hit RayTree::First(glm::vec3 from, glm::vec3 direction, float reach) const {
  Hit hit;
  Walk(from, direction, reach, [&](const Triangle& t, float distance, bool inside) {
    if (inside && distance < skin) return false;
    hit = {&t, distance, inside};
    reach = distance;
    return false;
  });
  return hit;
}
RayTree::Hit RayTree::Nearest(glm::vec3 from, glm::vec3 direction, float reach) const {
  Hit hit;
  Walk(from, direction, reach, [&](const Triangle& t, float distance, bool inside) {
    hit = {&t, distance, inside};
    reach = distance;
    return false;
  });
  return hit;
}
bool RayTree::Any(glm::vec3 from, glm::vec3 direction, float reach) const {
  bool any = false;
  Walk(from, direction, reach,
       [&](const Triangle&, float distance, bool inside) { return any = !inside || distance >= skin; });
  return any;
}
}  // namespace engine
