#pragma once
#include <memory>
#include <string>

#include "map_triangles.h"
#include "numbering.h"
#include "rays.h"

namespace engine {

// The lights of a map, which never change.
struct MapLamps {
  struct Lamp {
    glm::vec3 position, colour;
    float range;
  };
  glm::vec3 sun{0, 1, 0}, sunColour{0}, sky{0}, soil{0};  // sun: direction towards it
  std::vector<Lamp> lamps;
};

// Calculates the static light of a map by tracing rays: from the sky, from lamps, and reflected by what is near.
// Sunlight has dynamic shadows, so only its reflections count here.
class MapLight {
 public:
  MapLight(const MapTriangles& solids, const MapLamps& lamps);
  struct Sample {
    glm::vec3 light;  // square root of light / brightest, which stores dark colours more precisely
    bool isHidden;    // covered by other solids, so the light is that of its surroundings
  };
  static constexpr float brightest = 4;
  Sample At(glm::vec3 position, glm::vec3 normal) const;
  std::string FindInvisible(const MapTriangles& triangles) const;  // 1 for each triangle that players can't see

 private:
  enum class Points { InView, OnSurface, Anywhere };
  std::vector<glm::vec3> PointsAround(glm::vec3 position, glm::vec3 normal, float radius, Points allowed) const;
  glm::vec3 AverageLight(const std::vector<glm::vec3>& points, glm::vec3 normal) const;
  glm::vec3 Illuminate(const RayTree::Triangle& triangle, bool hasReflections) const;
  glm::vec4 Gather(glm::vec3 position, glm::vec3 normal, size_t first, size_t step) const;
  glm::vec3 LampLight(glm::vec3 position, glm::vec3 normal, size_t first, size_t step) const;
  bool IsCovered(glm::vec3 position, glm::vec3 normal) const;
  bool LooksOutside(glm::vec3 position, glm::vec3 normal) const;
  bool IsInvisible(const MapTriangles::Vertex* triangle, const RayTree& visibleSolids) const;

  const MapLamps& lamps;
  std::vector<glm::vec3> directions;  // evenly distributed
  std::unique_ptr<RayTree> tree;      // of the solids
  std::vector<glm::vec3> reflected;   // light, by each triangle of the tree
  // Lamps are spheres: the hard shadows of point lights would need far more vertices.
  static constexpr size_t pointsPerLamp = 16;
  std::vector<glm::vec3> lampPoints;  // on the surfaces of the spheres
};

// Caches the light of points. They are collected first, and then calculated in parallel.
class LightCache {
 public:
  explicit LightCache(const MapLight& l) : light(l) {}
  uint32_t Request(glm::vec3 position, glm::vec3 normal);  // returns the index of the point
  void Calculate();                                        // the light of all requested points
  const MapLight::Sample& Result(uint32_t index) const { return results[index]; }

 private:
  struct Point {
    glm::vec3 position, normal;
  };
  const MapLight& light;
  Numbering<uint64_t> points;
  std::vector<MapLight::Sample> results;
  std::vector<Point> requested;  // not calculated yet
};

}  // namespace engine
