#include "light.h"

namespace engine {
COMPONENT(Light, Component, kind, colour, intensity, range, shadows)
COMPONENT(Air, Component, zenith, horizon, sky, soil, light, fog)
}  // namespace engine
