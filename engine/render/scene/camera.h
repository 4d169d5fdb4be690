#pragma once
#include "engine/core/live.h"
#include "engine/render/pictures/picture.h"

namespace engine {

// Which layers a camera sees. In templates by name, what is left out with a minus: "FirstPerson", "all -FirstPerson
// -Mine".
struct LayerMask {
  uint32_t bits = ~0u;
  LayerMask(uint32_t b = ~0u) : bits(b) {}
  operator uint32_t() const { return bits; }
  static bool Read(std::string_view text, LayerMask& to);
};
template <>
struct KindFor<LayerMask> : Kind {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view s) const override { return LayerMask::Read(s, *static_cast<LayerMask*>(f)); }
};

// Sees the scene from its object's place, along its z, into the picture or into a texture that screens show.
struct Camera : Live<Camera> {
  ENUM_IN(Clear, uint8_t, Sky, Colour, Depth, Nothing)

  float fieldOfView = 60;  // up and down, in degrees
  float across = 0;        // at least so much from side to side: on a narrow screen there is more above and below
  float nearClip = .1f, farClip = 300;
  LayerMask layers;
  int order = 0;  // a higher one draws over a lower one
  Clear clear = Clear::Sky;
  engine::Colour background{0, 0, 0, 1};
  Asset<Picture> target;  // none: the picture itself
  bool flies = false;     // it may be where no player's eyes ever are: what is seen there of a map isn't known

  static Ref<Camera> Main();  // the lowest live one that draws into the picture

  glm::vec2 TargetSize() const;
  float Angle() const;  // up and down, as it is on this screen; in radians
  glm::mat4 View() const;
  glm::mat4 Projection() const;

  // One whose picture is only a part of the screen draws every second frame: a second view costs as much as the first.
  bool IsDue() const;

 private:
  mutable uint64_t drawnAt = ~1ull;  // never yet
};

}  // namespace engine
