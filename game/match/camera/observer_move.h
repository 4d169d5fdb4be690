#pragma once
#include "game/engine.h"

struct Character;
struct PlayerCamera;

// How the player watches a match from an observer's seat: he flies, stands at the map's own places, follows those who
// play, or looks at all of it from above. Nobody sees him, and nothing stops him.
struct ObserverMove : Component {
  ENUM_IN(ObserverStatus, int, free, mapcamera, showCharacter, top)

  using enum ObserverStatus;

  ObserverStatus observerStatus = free;
  bool isCanMove = true;       // in free flight; else he stands still there
  bool ispPnetration = false;  // sees players through walls
  glm::vec3 m_currentDir{0};   // to the right and forwards

  void Begin();     // where the map's first camera stands, free to fly
  void Follow();    // whom the camera has chosen
  void StepBack();  // from any view into free flight
  void Init();      // stands still

  void Created() override;
  void Frame() override;

 private:
  void ReadKeys();
  void Movecamera();  // to the next of the map's
  void MoveTop();
  void MoveUpDown(float way);
  void Fly();
  void Stand(Object& at);
  void Leave();         // the view that he has
  void SeeFromAbove();  // through roofs and haze, as long as he is there
  float Speed() const;

  Ref<Character> owner;
  std::vector<Ref<Object>> mapCameras;
  Ref<Object> topPoint, ceiling;  // seen from the top, all above the ceiling is left out
  size_t next = 0;                // of the map's cameras
  glm::vec3 restorePosition{0};   // from where he went up
  float usualNear = 0, usualField = 60, usualFog = 0;
  glm::vec3 wanted{0};
};
