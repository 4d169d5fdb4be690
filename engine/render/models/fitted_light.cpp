#include "fitted_light.h"

namespace engine {
using Vertex = MapTriangles::Vertex;

namespace {
struct Corner {  // of a triangle
  uint32_t place;
  bool isHidden;
  glm::vec3 shown, slope;  // its colour on the screen, and how fast that changes with the light
};

// How much the light at a place has to change.
struct Correction {
  glm::vec3 sum{0}, weight{0};
};

// Distributes the error at a point of a triangle to the corners. `weights` are its barycentric coordinates.
void Correct(std::vector<Correction>& corrections, const Corner (&corners)[3], glm::vec3 wanted, glm::vec3 weights,
             float importance = 1) {
  glm::vec3 error = wanted;
  for (int i = 0; i < 3; ++i) error -= corners[i].shown * weights[i];
  for (int i = 0; i < 3; ++i) {
    const glm::vec3 effect = corners[i].slope * (weights[i] * importance);
    corrections[corners[i].place].sum += error * effect;
    corrections[corners[i].place].weight += corners[i].slope * effect;
  }
}

// Moves the coordinates into the triangle if rounding errors have put the position outside.
glm::vec3 BarycentricCoordinates(glm::vec3 position, const Vertex* triangle) {
  const glm::vec3 a = triangle[0].position, ab = triangle[1].position - a, ac = triangle[2].position - a;
  const glm::vec3 normal = glm::cross(ab, ac), weighted = normal / glm::dot(normal, normal);
  const float b = glm::dot(glm::cross(position - a, ac), weighted),
              c = glm::dot(glm::cross(ab, position - a), weighted);
  const glm::vec3 weights = glm::max(glm::vec3(1 - b - c, b, c), 0.f);
  return weights / (weights.x + weights.y + weights.z);
}

// Hidden corners have no light of their own. Next to visible ones, they should look alike, because the surface between
// them may be visible.
void CorrectHidden(std::vector<Correction>& corrections, const Corner (&corners)[3]) {
  constexpr float importance = .2f;  // compared with samples in the triangle
  glm::vec3 sum(0);
  float visible = 0;
  for (const Corner& corner : corners)
    if (!corner.isHidden) {
      sum += corner.shown;
      ++visible;
    }
  for (int i = 0; i < 3; ++i)
    if (corners[i].isHidden && visible > 0) Correct(corrections, corners, sum / visible, glm::mat3(1)[i], importance);
}
}  // namespace

uint32_t FittedLight::PlaceOf(const MapTriangles& triangles, const Vertex& vertex) {
  const MapTriangles::Surface& surface = triangles.SurfaceOf(vertex);
  const uint32_t place = places.Of({.position = glm::floor(vertex.position * 500.f + .3f),
                                    .normal = glm::round(vertex.normal * 7.f),
                                    .kind = uint8_t(surface.glows * 2 + surface.translucent)});
  if (place == lights.size()) lights.push_back(UnpackLight(vertex.light));
  return place;
}

// Solves the least-squares problem by simultaneous iterative reconstruction: each round distributes the error of each
// sample to the corners of its triangle.
void FittedLight::Fit(MapTriangles& triangles, const std::vector<std::vector<LightSample>>& samples) {
  constexpr int rounds = 12;
  const size_t firstNew = lights.size();
  std::vector<Vertex>& vertices = triangles.vertices;
  std::vector<uint32_t> placeOf;
  for (const Vertex& vertex : vertices) placeOf.push_back(PlaceOf(triangles, vertex));
  std::vector<Correction> corrections;
  for (int round = 0; round < rounds; ++round) {
    corrections.assign(lights.size(), {});
    for (size_t first = 0; first < vertices.size(); first += 3) {
      const Vertex* triangle = &vertices[first];
      if (triangles.SurfaceOf(*triangle).glows) continue;
      Corner corners[3];
      for (size_t i = 0; i < 3; ++i) {
        constexpr float step = .02f;
        const uint32_t place = placeOf[first + i];
        const glm::vec3 shown = ShownColour(triangles, triangle[i], lights[place]),
                        brighter = ShownColour(triangles, triangle[i], lights[place] + step);
        corners[i] = {place, IsHidden(triangle[i].light), shown, (brighter - shown) / step};
      }
      for (int i = 0; i < 3; ++i)
        if (!corners[i].isHidden)
          Correct(corrections, corners, ShownColour(triangles, triangle[i], UnpackLight(triangle[i].light)),
                  glm::mat3(1)[i]);
      CorrectHidden(corrections, corners);
      for (const LightSample& sample : samples[first / 3])
        Correct(corrections, corners, sample.shown, BarycentricCoordinates(sample.position, triangle));
    }
    for (size_t i = firstNew; i < lights.size(); ++i)
      lights[i] = glm::clamp(lights[i] + corrections[i].sum / (corrections[i].weight + 1e-4f), 0.f, 1.f);
  }
  for (size_t i = 0; i < vertices.size(); ++i)
    if (!triangles.SurfaceOf(vertices[i]).glows)
      vertices[i].light = PackLight(lights[placeOf[i]], IsHidden(vertices[i].light));
}

}  // namespace engine
