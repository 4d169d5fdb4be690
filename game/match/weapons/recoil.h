#pragma once
#include "game/engine.h"

// Recoil, spread and crosshair size from the player's shots. Owned by PlayerCamera.
class Recoil {
 public:
  // A row of the recoil table.
  struct Data {
    float Incline = 0;                                                               // kick of the view
    float ImpactMax = 0, ImpactDefault = 0, ImpactIncrease = 0, ImpactDecrease = 0;  // spread of the shots
    float CrossMax = 0, CrossIncrease = 0, CrossDecrease = 0, CrossDiffer = 0;       // size of the crosshair from shots
    float Move = 0, MoveValueIncrease = 0, AddJump = 0, AddWalk = 0;                 // and from movement

    static Data Read(int id);
  };
  Data Current;

  float Fire(int shotsPerMinute);  // returns the strength of the kick
  void Update(float seconds);
  void Reset() { crossFire = crossMove = impact = {}, rot = {}; }  // as if no shot had been fired

  glm::vec2 GetRot() const { return rot.current; }  // to the right and down
  bool IsKicking() const { return rot.current != glm::vec2(0) || rot.goal != glm::vec2(0); }
  glm::vec2 GetImpact() const;  // random offset of the next shot from the aim
  float GetCross() const { return (crossFire.current + crossMove.current) * 2; }

 private:
  template <class T>
  struct Pair {
    T current{0}, goal{0};
  };
  void UpdateRot(float seconds);
  void UpdateImpact(float seconds);
  void UpdateCross(float seconds);
  Pair<float> crossFire, crossMove, impact;
  Pair<glm::vec2> rot;
  float unprocessed = 0;  // seconds that are left for the next fixed step
};
