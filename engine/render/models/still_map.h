#pragma once
#include "engine/core/live.h"
#include "renderer.h"

namespace engine {

// A lamp that never changes. It costs nothing while one plays: its light is worked out into what stands still.
struct StillLamp : Live<StillLamp> {
  Colour colour{1, .78f, .5f};
  float intensity = 3, range = 9;
};

// Makes one model of all still ones below its object, cut into cells, and works out once what light reaches its
// corners: from the sky, from lamps, and thrown back by what is near. The sun itself stays what it was, with its
// shadows. That takes half a minute, so the finished map is kept in a file of the content and made anew only when it
// has changed. It happens when the map is first drawn, or on a thread of its own before.
struct StillMap : Live<StillMap> {
  bool light = true;  // false: only joined
  std::string kept;   // "light/repair"; empty: worked out each time

  StillMap();
  ~StillMap() override;
  void TakeParts();              // as they are now, before a match hides or moves any
  bool Prepare(double seconds);  // waits for it at most so long; true when it is ready to be drawn
  void Show();                   // in place of its parts
  void Destroyed() override;

  // How much of the sky's light is lost at a place, for what moves there: 0 to 1.
  static float ShadeAt(glm::vec3 point);

 private:
  struct Making;
  std::unique_ptr<Making> making;
  bool isShown = false;
};

}  // namespace engine
