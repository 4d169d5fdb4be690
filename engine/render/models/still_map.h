#pragma once
#include "engine/core/tracked.h"
#include "renderer.h"

namespace engine {

// A lamp that never changes. It costs nothing during a match, because its light is baked into the StillMap.
struct StillLamp : Tracked<StillLamp> {
  Colour colour{1, .78f, .5f};
  float intensity = 3, range = 9;
};

// Joins all still models below its object into one, divided into cells, and bakes the light at its vertices: from the
// sky, from lamps, and reflected by what is near. Sunlight stays dynamic, with its shadows. This takes half a minute,
// so the result is stored in a content file, and only created again when the map has changed. It happens when the map
// is first drawn, or earlier on a separate thread.
struct StillMap : Tracked<StillMap> {
  bool light = true;  // false = only join the models
  std::string kept;   // path of the stored map, like "light/repair"; empty = bake it each time

  StillMap();
  ~StillMap() override;
  void TakeParts();              // copies its parts before a match hides or moves any
  bool Prepare(double seconds);  // waits up to this time; returns true when the map can be drawn
  void Show();                   // replaces its parts
  void Destroyed() override;

  // Fraction of the sky's light (0 to 1) that doesn't reach a position. For things that move.
  static float AmbientOcclusionAt(glm::vec3 point);

 private:
  struct Baking;
  std::unique_ptr<Baking> baking;
  bool isShown = false;
};

}  // namespace engine
