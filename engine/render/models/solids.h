#pragma once
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// The surface of a solid.
struct Finish {
  glm::vec3 colour{.5f};
  float gloss = .2f;
  bool team = false;         // takes the colour of the wearer's team
  bool soft = false;         // edges don't look worn
  bool glows = false;        // equally bright everywhere; only on maps
  bool translucent = false;  // lets light through; only on maps
};

struct SolidVertex {
  glm::vec3 at, normal;
  Finish finish;
  int bone = 0;
};

// Creates the triangles of simple solids, in centimetres. Bevelled edges are slightly lighter and glossier, as if worn.
struct SolidMaker {
  std::vector<SolidVertex>& triangles;  // three vertices each
  glm::mat4 transform{1};
  bool mirrored = false;
  int bone = 0;
  Finish finish;

  // `top` scales the upper end, `lean` shifts it.
  void Box(glm::vec3 size, float bevel, glm::vec2 top, glm::vec3 lean) const;
  // An outline of z and y, extruded to a width along x.
  void Plate(std::vector<glm::vec2> outline, float width, float bevel) const;
  // A profile of z and radius, rotated around z. `flat` scales its height.
  void Turned(const std::vector<glm::vec2>& profile, int sides, float flat, bool facets) const;

 private:
  void Triangle(const Finish& f, const glm::vec3 (&at)[3], const glm::vec3 (&normal)[3]) const;
  void Face(const Finish& f, const std::vector<glm::vec3>& corners, glm::vec3 outwards) const;
  Finish WornFinish() const;
};

}  // namespace engine
