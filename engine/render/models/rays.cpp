#include "rays.h"

#include <algorithm>

namespace engine {
namespace {
constexpr float skin =
    .35f;  // simple forms stand out of the fine ones by so much at most: rays that begin in them get out
}

RayTree::RayTree(std::vector<Triangle> t) : triangles(std::move(t)) {
  if (!triangles.empty()) Build(0, uint32_t(triangles.size()));
}

uint32_t RayTree::Build(uint32_t first, uint32_t count) {
  const auto at = uint32_t(nodes.size());
  Node node{glm::vec3(1e9f), glm::vec3(-1e9f), first, count};
  for (uint32_t i = first; i < first + count; ++i)
    for (const glm::vec3& p : {triangles[i].a, triangles[i].a + triangles[i].ab, triangles[i].a + triangles[i].ac}) {
      node.least = glm::min(node.least, p);
      node.most = glm::max(node.most, p);
    }
  nodes.push_back(node);
  if (count <= 4) return at;
  const glm::vec3 size = node.most - node.least;
  const int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
  const uint32_t half = count / 2;
  auto middle = [&](const Triangle& t) { return t.a[axis] * 3 + t.ab[axis] + t.ac[axis]; };
  std::nth_element(triangles.begin() + first, triangles.begin() + first + half, triangles.begin() + first + count,
                   [&](const Triangle& a, const Triangle& b) { return middle(a) < middle(b); });
  Build(first, half);
  nodes[at].first = Build(first + half, count - half);
  nodes[at].count = 0;
  return at;
}

// `each` answers true to end it; it may shorten the reach.
template <class F>
void RayTree::Walk(glm::vec3 from, glm::vec3 way, float& reach, F each) const {
  if (nodes.empty()) return;
  const glm::vec3 inverse = 1.f / way;
  uint32_t waiting[64], count = 0;
  waiting[count++] = 0;
  while (count) {
    const uint32_t i = waiting[--count];
    const Node& n = nodes[i];
    const glm::vec3 a = (n.least - from) * inverse, b = (n.most - from) * inverse, in = glm::min(a, b),
                    out = glm::max(a, b);
    if (std::max({in.x, in.y, in.z, 0.f}) > std::min({out.x, out.y, out.z, reach})) continue;
    if (!n.count) {
      waiting[count++] = n.first;
      waiting[count++] = i + 1;
      continue;
    }
    for (uint32_t k = n.first; k < n.first + n.count; ++k) {
      const Triangle& t = triangles[k];
      const glm::vec3 p = glm::cross(way, t.ac);
      const float det = glm::dot(t.ab, p);
      if (std::abs(det) < 1e-9f) continue;
      const glm::vec3 s = from - t.a;
      const float u = glm::dot(s, p) / det;
      if (u < 0 || u > 1) continue;
      const glm::vec3 q = glm::cross(s, t.ab);
      const float v = glm::dot(way, q) / det;
      if (v < 0 || u + v > 1) continue;
      const float distance = glm::dot(t.ac, q) / det;
      if (distance > 0 && distance < reach && each(t, distance, det < 0)) return;
    }
  }
}

RayTree::Hit RayTree::First(glm::vec3 from, glm::vec3 way, float reach) const {
  Hit hit;
  Walk(from, way, reach, [&](const Triangle& t, float distance, bool inside) {
    if (inside && distance < skin) return false;
    hit = {&t, distance, inside};
    reach = distance;
    return false;
  });
  return hit;
}
bool RayTree::IsInside(glm::vec3 point, glm::vec3 way) const {
  float reach = 100;
  bool inside = false;
  Walk(point, way, reach, [&](const Triangle&, float distance, bool i) {
    reach = distance;
    inside = i;
    return false;
  });
  return inside;
}
bool RayTree::Any(glm::vec3 from, glm::vec3 way, float reach) const {
  bool any = false;
  Walk(from, way, reach,
       [&](const Triangle&, float distance, bool inside) { return any = !inside || distance >= skin; });
  return any;
}
}  // namespace engine
