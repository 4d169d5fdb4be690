#pragma once
#include <array>
#include <functional>

#include "engine/animation/animator.h"
#include "game/common/data/match_names.h"

// Plays the weapon animations of a character and its first-person hands. Weapons time their actions by them.
struct PlayerAnimator : Component {
  Ref<Animator> m_first;  // the weapon in first person; null if there is none
  Ref<Animator> m_third;  // of the body

  void Init(Ref<Animator> body);
  void Set(AnimationType, ThirdType);  // cancels all moments of the previous state
  void SetFloat(std::string_view parameter, float value);
  AnimationType GetCurrent() const;
  float GetSpeed() const;  // speed at which weapons are drawn and put away

  // A callback for a progress of the state from 0 to 1, or for its end if that comes first. Moments are in order of
  // time and stay active until the next Set(). The state may begin later.
  struct Moment {
    float at;
    std::function<void()> then;
  };
  void When(AnimationType state, Moment, Moment = {}, Moment = {});

  void Update();  // each frame: how the hands move in first person, and an idle animation after a long rest
  void Frame() override;

 private:
  Animator* Leading() const;  // the one that times the moments
  size_t LayerOf(AnimationType) const;
  void ClearMoments();

  std::array<Moment, 3> moments;
  size_t next = 0, end = 0;
  AnimationType state = AnimationType::None;
  bool hasEntered = false;
  uint64_t setInFrame = 0;  // frame of the last When(); the state begins after it
  float idleSeconds = 0;
};
