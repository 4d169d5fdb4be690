#pragma once
#include "live.h"
#include "picture.h"

namespace engine {

// Sees the scene from its object's place, along its z, into the picture or into a texture that screens show.
struct Camera : Live<Camera> {
  ENUM_IN(Clear, uint8_t, Sky, Colour, Depth, Nothing)

  float fieldOfView = 60;  // up and down, in degrees
  float nearClip = .1f, farClip = 300;
  uint32_t layers = ~0u;  // one bit for each layer that it sees
  int order = 0;          // a higher one draws over a lower one
  Clear clear = Clear::Sky;
  engine::Colour background{0, 0, 0, 1};
  Asset<Picture> target;  // none: the picture itself

  static Ref<Camera> Main();  // the lowest live one that draws into the picture

  glm::vec2 TargetSize() const;
  glm::mat4 View() const;
  glm::mat4 Projection() const;
  glm::vec3 ToPicture(glm::vec3 point) const;  // pixels from the top left, and how far before the camera; behind it: 0 or less
  glm::vec3 Through(glm::vec2 pixel) const;    // the direction from the camera through that place of the picture
};

}  // namespace engine
