#pragma once
#include "game/camera/other_eyes.h"
#include "game/engine.h"

// Whom the player looks at instead of fighting: himself when he has died, then the others, one after the other. From
// behind, or with their own eyes.
class Watching {
 public:
  Ref<Character> who;
  bool within = false;  // through the eyes of whom he watches

  void Begin(Ref<Character> whom);
  Ref<Character> Next(const std::vector<Ref<Character>>& among) const;
  void End();  // the next one will be the next all the same

  Character* SeenWithin() const;  // none: it looks from behind
  bool LiesForLong() const { return lies > 2; }
  void Place(Object& eye, float pitch, float yaw);  // each frame; behind him, before any wall

 private:
  void GoRound(glm::vec3 at, float pitch, float yaw);
  Ref<Character> last;
  float lies = 0;                    // seconds since he fell
  float round = 0, wantedRound = 0;  // degrees from behind him
  float room = 0;                    // metres between him and the eye
  OtherEyes eyes;
};
