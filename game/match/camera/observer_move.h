#pragma once
#include "game/engine.h"

struct Character;

// How an observer watches a match: in free flight, from the map's cameras, following a player, or from above. Observers
// are invisible and pass through walls.
struct ObserverMove : Component {
  ENUM_IN(ObserverStatus, int, free, mapcamera, showCharacter, top)

  using enum ObserverStatus;

  ObserverStatus observerStatus = free;
  bool isCanMove = true;       // in free flight; otherwise the observer stands still
  bool ispPnetration = false;  // sees players through walls
  glm::vec3 m_currentDir{0};   // to the right and forward

  static bool IsFromAbove();  // the player watches the whole map from above

  void Begin();     // at the map's first camera, in free flight
  void Follow();    // the player whom Watching has chosen
  void StepBack();  // from any view to free flight; there, toggles isCanMove
  void Init();      // stops moving

  void Created() override;
  void Frame() override;

 private:
  void ReadKeys();
  void Movecamera();  // to the map's next camera
  void MoveTop();
  void MoveUpDown(float direction);
  void Fly();
  void MoveTo(Object& at);
  void EndView();        // ends the current view
  void UpdateTopView();  // no roofs and no fog in the view from above
  float Speed() const;

  Ref<Character> owner;
  std::vector<Ref<Object>> mapCameras;
  Ref<Object> topPoint, ceiling;  // the view from above leaves out everything over the ceiling
  size_t next = 0;                // index in mapCameras
  glm::vec3 restorePosition{0};   // position before the view from above
  float defaultNear = 0, defaultField = 60, defaultFog = 0;
  glm::vec3 targetDirection{0};
};
