#pragma once
#include "engine/core/live.h"

namespace engine {
struct PassLight;

// The sun shines along its object's z on everything; the strongest one counts. A lamp shines around itself, briefly:
// shots, explosions. The two that matter most are seen.
struct Light : Live<Light> {
  ENUM_IN(Kind, uint8_t, Sun, Lamp)
  ENUM_IN(Shadows, uint8_t, None, Hard, Soft)
  Kind kind = Kind::Sun;
  Colour colour{1, .885f, .71f};
  float intensity = 1;
  float range = 10;  // of a lamp
  Shadows shadows = Shadows::Soft;
};

// The air of a scene: the sky, the light that comes from everywhere, the haze. Without one it is a clear day.
struct Air : Live<Air> {
  Colour zenith{.20f, .33f, .60f}, horizon{.50f, .60f, .72f};
  Colour sky{.42f, .55f, .80f}, soil{.34f, .28f, .21f};  // light from above and from below
  float brightness = .62f;                               // of that
  float fog = .012f;                                     // part of the light lost in each metre

  PassLight Light() const;
};

// On a camera or below it: what is bright shines around itself.
struct Bloom : Live<Bloom> {
  float strength = .6f;
  float darkest = .8f;  // that still shines; white is 1
};

}  // namespace engine
