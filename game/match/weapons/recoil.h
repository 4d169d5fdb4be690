#pragma once
#include "game/engine.h"

// How the player's shots throw up the view, scatter, and open the crosshair. His camera has one.
class Recoil {
 public:
  // A row of the table: what a weapon does to it.
  struct Data {
    float Incline = 0;                                                               // of the view
    float ImpactMax = 0, ImpactDefault = 0, ImpactIncrease = 0, ImpactDecrease = 0;  // of the shots
    float CrossMax = 0, CrossIncrease = 0, CrossDecrease = 0, CrossDiffer = 0;       // of the crosshair, by shots
    float Move = 0, MoveValueIncrease = 0, AddJump = 0, AddWalk = 0;                 // and by moving

    static Data Read(int id);
  };
  Data Current;

  float Fire(int shotsPerMinute);  // how hard it was
  void Update(float seconds);
  void Rest() { crossFire = crossMove = impact = {}, rot = {}; }  // nobody has fired

  glm::vec2 GetRot() const { return rot.current; }  // sideways, and down
  glm::vec2 GetImpact() const;                      // where the next shot goes beside its aim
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
  float due = 0;  // seconds that have passed since the last step
};
