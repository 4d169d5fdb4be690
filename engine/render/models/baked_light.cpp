#include "baked_light.h"

namespace engine {
using Vertex = MapTriangles::Vertex;

void SplitByLight(MapTriangles& faces, LightCache& known, float minEdge, float tolerance) {
  struct Edges {
    uint32_t middle[3];  // index of the light in the middle of an edge
    bool canCut[3];
  };
  std::vector<Edges> edges;
  for (int round = 0; round < 2; ++round) {
    edges.assign(faces.Count(), {});
    for (size_t i = 0; i < edges.size(); ++i) {
      Vertex* c = &faces.vertices[i * 3];
      const bool isFlat = CanSplit(c);
      for (size_t k = 0; k < 3; ++k) {
        const Vertex& next = c[(k + 1) % 3];
        if (c[k].light == MapTriangles::noLight) c[k].light = known.Request(c[k].position, c[k].normal);
        edges[i].canCut[k] = isFlat && glm::distance(c[k].position, next.position) > minEdge;
        if (edges[i].canCut[k]) edges[i].middle[k] = known.Request((c[k].position + next.position) * .5f, c[0].normal);
      }
    }
    known.Calculate();
    std::vector<Vertex>& out = faces.BackBuffer();
    for (size_t i = 0; i < edges.size(); ++i) {
      const Vertex* c = &faces.vertices[i * 3];
      bool cut[3] = {};
      Vertex middle[3];
      for (size_t k = 0; k < 3; ++k) {
        if (!edges[i].canCut[k]) continue;
        const Vertex& next = c[(k + 1) % 3];
        const MapLight::Place& between = known.Of(edges[i].middle[k]);
        const glm::vec3 d = between.light - (known.Of(c[k].light).light + known.Of(next.light).light) * .5f;
        const bool isOneSeen = known.Of(c[k].light).isSeen != known.Of(next.light).isSeen;
        cut[k] = isOneSeen || (between.isSeen && std::abs(d.x + d.y + d.z) > tolerance * 3);
        middle[k] = {(c[k].position + next.position) * .5f, c[k].normal, c[k].surface, edges[i].middle[k], c[k].cell};
      }
      AppendSplit(out, c, cut, middle);
    }
    faces.SwapBuffers();
  }
}

void BakeLight(MapTriangles& faces, LightCache& known) {
  auto behind = [&](const Vertex& c) { return known.Request(c.position - c.normal * .12f, -c.normal); };
  for (Vertex& c : faces.vertices) {
    if (c.light == MapTriangles::noLight) c.light = known.Request(c.position, c.normal);
    if (faces.SurfaceOf(c).translucent) behind(c);
  }
  known.Calculate();
  for (Vertex& c : faces.vertices) {
    const MapTriangles::Surface& surface = faces.SurfaceOf(c);
    const auto& [found, isSeen] = known.Of(c.light);
    glm::vec3 light = surface.glows ? glm::vec3(.8f) : found;
    if (surface.translucent && !surface.glows) light = glm::max(light, known.Of(behind(c)).light);
    const glm::uvec3 bytes = glm::uvec3(light * 63.f + .5f) * 4u;  // finer steps aren't visible, but take space
    c.light = uint32_t(!isSeen) << 24 | bytes.r << 16 | bytes.g << 8 | bytes.b;
  }
}

}  // namespace engine
