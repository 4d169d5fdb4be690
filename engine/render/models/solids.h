#pragma once
#include <glm/glm.hpp>
#include <vector>

namespace engine {

// What the surface of a solid is like.
struct Finish {
  glm::vec3 colour{.5f};
  float gloss = .2f;
  bool team = false;         // takes on the colour of whoever wears it
  bool soft = false;         // its edges do not wear
  bool glows = false;        // as bright as ever, wherever it is; on maps only
  bool translucent = false;  // light passes through it; on maps only
};

struct SolidVertex {
  glm::vec3 at, normal;
  Finish finish;
  int bone = 0;
};

// Makes the triangles of simple solids, in centimetres. Bevelled edges are a shade lighter and glossier, as if worn.
struct SolidMaker {
  std::vector<SolidVertex>& triangles;  // three vertices each
  glm::mat4 transform{1};
  bool mirrored = false;
  int bone = 0;
  Finish finish;

  // `top` narrows the upper end, `lean` moves it.
  void Box(glm::vec3 size, float bevel, glm::vec2 top, glm::vec3 lean) const;
  // An outline of z and y, pulled to a width along x.
  void Plate(std::vector<glm::vec2> outline, float width, float bevel) const;
  // A profile of z and radius, turned about z; `flat` squeezes its height.
  void Turned(const std::vector<glm::vec2>& profile, int sides, float flat, bool facets) const;

 private:
  void Triangle(const Finish& f, const glm::vec3 (&at)[3], const glm::vec3 (&normal)[3]) const;
  void Face(const Finish& f, const std::vector<glm::vec3>& corners, glm::vec3 outwards) const;
  Finish Worn() const;
};

}  // namespace engine
