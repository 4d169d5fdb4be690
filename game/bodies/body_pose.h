#pragma once
#include "engine/animation/animator.h"
#include "game/engine.h"

struct Character;

// How a body is seen to move: the legs go where it walks, the chest looks where it aims, and it leans into what it
// does.
struct BodyPose : Component {
  void Flinch(glm::vec3 away);  // from who has hit it

  void Created() override;
  void Enabled() override;
  void Frame() override;
  void LateFrame() override;

 private:
  void Lean(glm::vec3 ahead, float seconds);
  Ref<Character> owner;
  Ref<Animator> animator;
  Ref<Object> spine, chest;
  float legs = 0, aim = 0;  // degrees
  glm::vec3 lean{0}, before{0};
  glm::vec3 flinch{0};  // degrees
};
