#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Animation for a received item: it flies in and hits its frame, which springs open; a ring expands, and sparks fall.
// Plays whenever the object is enabled.
struct Arrival : Component {
  std::vector<OptionalRef<Image>> things, lights, rings, sparks;
  std::vector<OptionalRef<Object>> frames, words;  // frames grow during the flight; words appear after the impact
  float from = 3.2f;     // initial scale: above 1 it comes from the front, below 1 from the back
  float strikes = .34f;  // time of the impact, in seconds
  void Created() override;
  void Enabled() override;

 private:
  static constexpr float duration = 1.7f;
  Routine Play();
  void Update();
  float time = 0;
  std::vector<float> alphas;  // original opacity of the lights
};
