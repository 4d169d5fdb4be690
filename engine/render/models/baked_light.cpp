#include "baked_light.h"

namespace engine {
using Vertex = MapTriangles::Vertex;

namespace {
struct Edges {  // of a triangle; edge i begins at vertex i
  bool canSplit[3];
  uint32_t lightAtMidpoint[3];  // index in LightCache
};

Edges RequestLight(Vertex* triangle, LightCache& cache, float minEdge) {
  Edges edges{};
  const bool canSplit = CanSplit(triangle);
  for (size_t i = 0; i < 3; ++i) {
    Vertex& vertex = triangle[i];
    const Vertex& next = triangle[(i + 1) % 3];
    if (vertex.light == MapTriangles::noLight) vertex.light = cache.Request(vertex.position, vertex.normal);
    edges.canSplit[i] = canSplit && glm::distance(vertex.position, next.position) > minEdge;
    if (edges.canSplit[i])
      edges.lightAtMidpoint[i] = cache.Request((vertex.position + next.position) * .5f, triangle[0].normal);
  }
  return edges;
}

// Whether interpolating the light between two vertices would look different from the light at the midpoint.
bool IsLightUneven(const MapTriangles& triangles, const Vertex& vertex, const MapLight::Sample& a,
                   const MapLight::Sample& b, const MapLight::Sample& midpoint, float tolerance) {
  if (a.isHidden != b.isHidden) return true;
  auto shown = [&](const MapLight::Sample& sample) { return ShownColour(triangles, vertex, sample.light); };
  const glm::vec3 difference = shown(midpoint) - (shown(a) + shown(b)) * .5f;
  return !midpoint.isHidden && std::abs(difference.x + difference.y + difference.z) > tolerance * 3;
}

void AppendSplitByLight(std::vector<Vertex>& out, const MapTriangles& triangles, const Vertex* triangle,
                        const Edges& edges, const LightCache& cache, float tolerance) {
  bool isSplit[3] = {};
  Vertex midpoints[3];
  for (size_t i = 0; i < 3; ++i) {
    if (!edges.canSplit[i]) continue;
    const Vertex &vertex = triangle[i], &next = triangle[(i + 1) % 3];
    isSplit[i] = IsLightUneven(triangles, vertex, cache.Result(vertex.light), cache.Result(next.light),
                               cache.Result(edges.lightAtMidpoint[i]), tolerance);
    midpoints[i] = {(vertex.position + next.position) * .5f, vertex.normal, vertex.surface, edges.lightAtMidpoint[i],
                    vertex.cell};
  }
  AppendSplit(out, triangle, isSplit, midpoints);
}
}  // namespace

void SplitByLight(MapTriangles& triangles, LightCache& cache, float minEdge, float tolerance) {
  std::vector<Edges> edges;
  for (int round = 0; round < 2; ++round) {
    edges.clear();
    for (size_t i = 0; i < triangles.vertices.size(); i += 3)
      edges.push_back(RequestLight(&triangles.vertices[i], cache, minEdge));
    cache.Calculate();
    std::vector<Vertex>& out = triangles.BackBuffer();
    for (size_t i = 0; i < edges.size(); ++i)
      AppendSplitByLight(out, triangles, &triangles.vertices[i * 3], edges[i], cache, tolerance);
    triangles.SwapBuffers();
  }
}

void BakeLight(MapTriangles& triangles, LightCache& cache) {
  constexpr float thickness = .12f;  // of translucent solids, in metres
  auto requestBehind = [&](const Vertex& v) { return cache.Request(v.position - v.normal * thickness, -v.normal); };
  for (Vertex& vertex : triangles.vertices) {
    if (vertex.light == MapTriangles::noLight) vertex.light = cache.Request(vertex.position, vertex.normal);
    if (triangles.SurfaceOf(vertex).translucent) requestBehind(vertex);
  }
  cache.Calculate();
  for (Vertex& vertex : triangles.vertices) {
    const MapTriangles::Surface& surface = triangles.SurfaceOf(vertex);
    const auto& [found, isHidden] = cache.Result(vertex.light);
    glm::vec3 light = surface.glows ? glm::vec3(.8f) : found;
    if (surface.translucent && !surface.glows) light = glm::max(light, cache.Result(requestBehind(vertex)).light);
    vertex.light = PackLight(light, isHidden);
  }
}

}  // namespace engine
