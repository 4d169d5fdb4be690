#pragma once
#include "engine/core/tracked.h"

namespace engine {
struct PassLight;

// The sun shines on everything along the z axis of its object; only the strongest one counts. A lamp shines around
// itself for a moment: shots, explosions. Only the two most important lamps are visible.
struct Light : Tracked<Light> {
  ENUM_IN(Kind, uint8_t, Sun, Lamp)
  ENUM_IN(Shadows, uint8_t, None, Hard, Soft)
  Kind kind = Kind::Sun;
  Colour colour{1, .885f, .71f};
  float intensity = 1;
  float range = 10;  // of a lamp, in metres
  Shadows shadows = Shadows::Soft;
};

// The atmosphere of a scene: sky, ambient light and fog. The default is a clear day.
struct Air : Tracked<Air> {
  Colour zenith{.20f, .33f, .60f}, horizon{.50f, .60f, .72f};
  Colour sky{.42f, .55f, .80f}, soil{.34f, .28f, .21f};  // ambient light from above and below
  float brightness = .62f;                               // of the ambient light
  float fog = .012f;                                     // fraction of the light lost per metre
  bool hasFog = true;

  PassLight Light() const;
};

// Makes bright areas glow. Belongs on a camera or below it.
struct Bloom : Tracked<Bloom> {
  float strength = .6f;
  float threshold = .8f;  // min brightness that glows; white is 1
  float radius = 1;       // of the glow; it becomes grainy above 2
};

}  // namespace engine
