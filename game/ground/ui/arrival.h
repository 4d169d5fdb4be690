#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Something is received: it flies in and strikes, its frame springs open, a ring runs away, light stays and sparks
// fall. Plays whenever it is shown.
struct Arrival : Component {
  std::vector<Maybe<Image>> things, lights, rings, sparks;
  std::vector<Maybe<Object>> frames, words;  // grow meanwhile; come after
  float from = 3.2f;                         // the thing's size at first: from the player's eyes, or from the depth
  float strikes = .34f;                      // after so many seconds
  void Created() override;
  void Enabled() override;

 private:
  static constexpr float ends = 1.7f;
  Routine Fly();
  void Show();
  float time = 0;
  std::vector<float> alphas;  // of the lights, as the template has them
};
