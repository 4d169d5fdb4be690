#pragma once
#include "engine/core/tracked.h"
#include "engine/render/pictures/picture.h"

namespace engine {

// The layers that a camera sees. Templates name them, with a minus for those that are left out: "FirstPerson", "all
// -FirstPerson -Mine".
struct LayerMask {
  uint32_t bits = ~0u;
  LayerMask(uint32_t b = ~0u) : bits(b) {}
  operator uint32_t() const { return bits; }
  static bool Read(std::string_view text, LayerMask& to);
};
template <>
struct FieldTypeFor<LayerMask> : FieldType {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override { return LayerMask::Read(s, *static_cast<LayerMask*>(f)); }
};

// Shows the scene from the position of its object, along its z axis. Draws into the picture, or into a texture for
// screens.
struct Camera : Tracked<Camera> {
  ENUM_IN(Clear, uint8_t, Sky, Colour, Depth, Nothing)

  float fieldOfView = 60;              // vertical, in degrees
  float minHorizontalFieldOfView = 0;  // narrow screens show more above and below instead
  float nearClip = .1f, farClip = 300;
  LayerMask layers;
  int order = 0;  // higher ones draw on top
  Clear clear = Clear::Sky;
  engine::Colour background{0, 0, 0, 1};
  Asset<Picture> target;  // null = the picture itself
  bool isFree = false;    // may be where no player can be, where a map's precomputed visibility doesn't apply

  static Ref<Camera> Main();  // the live camera with the lowest order that draws into the picture

  glm::vec2 TargetSize() const;
  float Angle() const;  // vertical field of view on this screen, in radians
  glm::mat4 View() const;
  glm::mat4 Projection() const;

  // A camera with a target draws only every second frame, because a second view costs as much as the first.
  bool ShouldDraw() const;

 private:
  mutable uint64_t drawnAt = ~1ull;  // never
};

}  // namespace engine
