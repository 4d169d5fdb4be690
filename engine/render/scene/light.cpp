/*
 * Turns an Air into the colours of a pass; its brightness scales only the ambient ones.
 */
#include "light.h"

#include "engine/render/gl/graphics.h"

namespace engine {
COMPONENT(Light, Component, kind, colour, intensity, range, shadows)
COMPONENT(Air, Component, zenith, horizon, sky, soil, brightness, fog)

COMPONENT(Bloom, Component, strength, threshold, radius)

PassLight Air::Light() const {
  PassLight out;
  out.sky = sky * brightness;
  out.soil = soil * brightness;
  out.zenith = zenith;
  // The w component carries the fog, and 0 means none.
  out.horizon = glm::vec4(glm::vec3(horizon), hasFog ? fog : 0);
  return out;
}
}  // namespace engine
