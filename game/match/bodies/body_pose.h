#pragma once
#include "engine/animation/animator.h"
#include "game/engine.h"

struct Character;

// How a body is seen to move: the legs go where it walks, the chest looks where it aims, and it leans into what it
// does.
struct BodyPose : Component {
  void Flinch(glm::vec3 away);  // from what has hit it
  glm::vec3 Shoved() const;     // by the last hit; 1, or nothing when that was long ago

  void Created() override;
  void Enabled() override;
  void Frame() override;
  void LateFrame() override;

 private:
  void TurnLegs(float towards, bool walks, float seconds);
  void Lean(glm::vec3 ahead, float seconds);
  void FeelWall(float seconds);
  Ref<Character> owner;
  Ref<Animator> animator;
  Ref<Object> spine, chest, head;
  std::array<Ref<Object>, 2> arms;
  float legs = 0, aim = 0;        // degrees
  float looked = 0;               // of the whole body
  bool steps = false;             // on the spot, after the chest
  float lowers = 0, lowered = 0;  // the weapon, before a wall: as far as it must, and as far as it has come
  float points = 1;               // how much of the aim its chest follows: none on a ladder
  bool flew = false;              // a frame ago
  float gives = 0;                // of the knees, after a landing; 1: all the way down
  glm::vec3 lean{0}, before{0};
  glm::vec3 flinch{0};  // degrees
  glm::vec3 blow{0};    // the last one, whole until word of a death has come
  double blowEnds = 0;
};
