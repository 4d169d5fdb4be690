#pragma once
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// The material of a solid, as defined in model files.
struct SolidMaterial {
  glm::vec3 colour{.5f};
  float gloss = .2f;
  bool team = false;         // takes the colour of the wearer's team
  bool soft = false;         // edges don't look worn
  bool glows = false;        // equally bright everywhere; only on maps
  bool translucent = false;  // lets light through; only on maps
};

struct SolidVertex {
  glm::vec3 position, normal;
  SolidMaterial material;
  int bone = 0;
};

// Creates the triangles of simple solids, in centimetres. Bevelled edges are slightly lighter and glossier, as if worn.
struct SolidMaker {
  std::vector<SolidVertex>& triangles;  // three vertices each
  glm::mat4 transform{1};
  bool mirrored = false;
  int bone = 0;
  SolidMaterial material;

  // `top` scales the upper end, `lean` shifts it.
  void Box(glm::vec3 size, float bevel, glm::vec2 top, glm::vec3 lean) const;
  // An outline of z and y, extruded to a width along x.
  void Plate(std::vector<glm::vec2> outline, float width, float bevel) const;
  // A surface of revolution: a profile of z and radius, rotated around z. `flat` scales its height. Without `facets`,
  // the sides are smooth.
  void Turned(const std::vector<glm::vec2>& profile, int sides, float flat, bool facets) const;

 private:
  void AddTriangle(const SolidMaterial& m, const glm::vec3 (&positions)[3], const glm::vec3 (&normals)[3]) const;
  // Adds a flat convex polygon. Its vertices may have either order; `outwards` tells which side is the front.
  void AddPolygon(const SolidMaterial& m, const std::vector<glm::vec3>& positions, glm::vec3 outwards) const;
  SolidMaterial WornMaterial() const;

  struct BoxShape;
  struct Side;
  void AddFaces(const BoxShape& box) const;
  void AddBevels(const BoxShape& box) const;
  void AddCorners(const BoxShape& box) const;
  void AddSide(const SolidMaterial& m, const BoxShape& box, const Side& side, glm::vec3 outwards) const;
};

}  // namespace engine
