#include "game/match/weapons/player_animator.h"

#include <cmath>

#include "game/match/characters/character.h"
#include "game/match/characters/player_move.h"

COMPONENT(PlayerAnimator, Component)

namespace {
constexpr float fidgetAfter = 10;  // seconds
constexpr size_t weaponLayer = 1;  // of a body; layer 0 moves its legs
}  // namespace

void PlayerAnimator::Init(Ref<Animator> body) {
  m_first = nullptr;
  m_third = body;
  ClearMoments();
}
void PlayerAnimator::Set(AnimationType type, ThirdType weapon) {
  ClearMoments();
  idleSeconds = 0;  // otherwise the idle animation could replace this one in the same frame
  for (Animator* one : {m_first.get(), m_third.get()}) {
    if (!one) continue;
    one->Set("AnimationType", float(type));
    one->Set("WeaponType", float(weapon));
    one->Fire("Trigger");
  }
}
void PlayerAnimator::SetFloat(std::string_view parameter, float value) {
  for (Animator* one : {m_first.get(), m_third.get()})
    if (one) one->Set(parameter, value);
}
float PlayerAnimator::GetSpeed() const {
  const Ref<Character> owner = object().Get<Character>();
  return owner && owner->Status.Current.IsWeaponChangeSpeedUp ? 2 : 1;
}

// Only spectators see others in first person, and they may start and stop watching in the middle of an animation.
Animator* PlayerAnimator::Leading() const { return m_first && object().Get<Character>()->IsMine ? m_first : m_third; }
size_t PlayerAnimator::LayerOf(AnimationType type) const {
  if (Leading() == m_third) return weaponLayer;
  return m_first->Has(NameOf(type)) ? 0 : 1;  // the left gun of a pair has its own layer
}
AnimationType PlayerAnimator::GetCurrent() const {
  Animator* leading = Leading();
  long value = 0;
  if (leading) TableOf(AnimationType{}).Find(leading->Current(leading == m_third ? weaponLayer : 0), value);
  return AnimationType(value);
}

void PlayerAnimator::Update() {
  if (!m_first) return;
  const PlayerMove& move = *object().Get<Character>()->Move;
  m_first->Set("Move", float(move.IsMove() ? AnimationType::Move : AnimationType::Idle));
  m_first->Set("MultiMove", move.IsWalk ? .5f : 1);
  const bool isIdle = next == end && GetCurrent() == AnimationType::Idle;  // no other animation is about to begin
  idleSeconds = isIdle ? idleSeconds + float(Time::frame) : 0;
  if (idleSeconds <= fidgetAfter) return;
  idleSeconds = 0;
  m_first->Set("AnimationType", float(AnimationType::Idle2));
  m_first->Fire("Trigger");
}

// ---- moments

void PlayerAnimator::When(AnimationType of, Moment a, Moment b, Moment c) {
  moments = {std::move(a), std::move(b), std::move(c)};
  next = 0;
  for (end = 0; end < moments.size() && moments[end].then;) ++end;
  state = of;
  hasEntered = false;
  setInFrame = Time::frameNumber;
}
void PlayerAnimator::ClearMoments() { next = end = 0; }

void PlayerAnimator::Frame() {
  if (next == end || setInFrame == Time::frameNumber || !Leading()) return;
  const size_t layer = LayerOf(state);
  const bool isActive = Leading()->Current(layer) == NameOf(state);
  hasEntered |= isActive;
  if (!hasEntered) return;
  constexpr float rounding = 1e-4f;  // otherwise rounding errors would delay the end by a frame
  const float progress = isActive ? Leading()->NextProgress(layer) + rounding : HUGE_VALF;
  while (next != end && moments[next].at <= progress) {
    const uint64_t lastSetInFrame = setInFrame;
    const auto then = std::move(moments[next++].then);
    then();
    if (setInFrame != lastSetInFrame) return;  // the callback has set new moments
  }
}
