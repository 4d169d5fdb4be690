#pragma once
#include "game/match/camera/other_eyes.h"
#include "game/match/camera/watched_bodies.h"

// Whom the player looks at instead of fighting: himself when he has died, then the others, one after the other. From
// behind, or with their own eyes. It moves the scene's camera, after his own eyes have.
struct Watching : Component {
  static inline Ref<Watching> instance;

  Ref<Character> who;

  void Watch(Character& whom);
  void End();                     // the next one will be the next all the same
  Character* SeenWithin() const;  // none: it looks from behind

  void Created() override;
  void Frame() override;
  void LateFrame() override;

 private:
  void Begin(Ref<Character> whom);
  void WatchNext();
  Ref<Character> Next(const std::vector<Ref<Character>>& among) const;
  Routine ShowOwnBody();
  glm::vec3 WhereHeLies();
  void Place(float pitch, float yaw);  // behind him, before any wall
  void GoRound(glm::vec3 at, float pitch, float yaw);

  Ref<Character> last;
  bool throughHisEyes = false;
  float secondsDown = 0;
  glm::vec3 fallPlace{0};                    // of his hips
  float turnAside = 0, wantedTurnAside = 0;  // from behind him; degrees
  float eyeDistance = 0;
  OtherEyes eyes;
  WatchedBodies bodies;
  Running ownBody;
};
