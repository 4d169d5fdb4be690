#pragma once
#include "game/match/camera/first_person_spectator.h"
#include "game/match/camera/spectated_players.h"

// The spectator camera: shows the player's own body after death, then other players in turn, from behind or through
// their eyes. It moves the scene's camera after PlayerCamera has.
struct Watching : Component {
  static inline Ref<Watching> instance;

  Ref<Character> target;  // null once the player has left the match

  void Watch(Ref<Character> whom);
  void End();                            // keeps the place in the order of players
  Character* FirstPersonTarget() const;  // null when watching from behind

  void Created() override;
  void Frame() override;
  void LateFrame() override;

 private:
  void Begin(Ref<Character> whom);
  void WatchNext();
  Ref<Character> Next(const std::vector<Ref<Character>>& among) const;
  Routine ShowOwnBody();
  glm::vec3 BodyPosition();
  void Place(float pitch, float yaw);  // behind the player, in front of any wall
  void CircleBody(glm::vec3 at, float pitch, float yaw);

  Ref<Character> last;
  bool isFirstPerson = false;
  float secondsDown = 0;
  glm::vec3 lastBodyPosition{0};             // of the hips
  float sideAngle = 0, targetSideAngle = 0;  // around the dead body; degrees
  float eyeDistance = 0;
  FirstPersonSpectator eyes;
  SpectatedPlayers bodies;
  RoutineHandle ownBody;
};
