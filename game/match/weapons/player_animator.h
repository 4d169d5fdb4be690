#pragma once
#include <array>
#include <functional>

#include "engine/animation/animator.h"
#include "game/ground/data/match_names.h"

struct Character;

// What a body and the hands before its eyes are seen doing with a weapon. It is the clock of all weapons: what they do
// hangs on moments of these states.
struct PlayerAnimator : Component {
  Ref<Animator> m_first;  // of the weapon in the player's own hands; others have none
  Ref<Animator> m_third;  // of the body

  void Init(Ref<Animator> body);
  void Set(AnimationType, ThirdType);  // what was to come of the state before never happens
  void SetFloat(std::string_view parameter, float value);
  AnimationType GetCurrent() const;
  float GetSpeed() const;  // at which weapons are drawn and put away

  // Something to do when a part of the state's length has passed, or when it ends before. One set of moments, in order
  // of time, holds until the next Set; the state may begin later.
  struct Moment {
    float at;
    std::function<void()> then;
  };
  void When(AnimationType state, Moment, Moment = {}, Moment = {});

  void Update();  // of the own body, each frame: hands that rest for long play with the weapon
  void Frame() override;

 private:
  Animator* Leading() const { return m_first ? m_first : m_third; }
  size_t LayerOf(AnimationType) const;
  void Forget();

  std::array<Moment, 3> moments;
  size_t next = 0, end = 0;
  AnimationType state = AnimationType::None;
  bool entered = false;
  uint64_t namedInFrame = 0;  // the frame in which the moments were named: the state begins after it
  float secondsAtRest = 0;
};
