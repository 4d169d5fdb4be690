/*
 * Makes two guns fire in turn and keeps the left one attached to the bearer's other hand while the
 * pair is in use. Shots of the own player come through Fire and those of others through
 * FireReceive, but both end in FireNext, which picks the barrel and the matching animation
 * together.
 */
#include "game/match/weapons/gun_dual.h"

#include "game/match/characters/character.h"
#include "game/match/weapons/player_animator.h"

COMPONENT(GunDual, Gun, Left)

namespace {
constexpr float handsFreeAt = .2f;  // progress of the shot animation
}

void GunDual::SetEnable(Ref<Object> leftHand) {
  if (!Left) return;
  Left->SetParent(leftHand.get());
  Left->SetLocalPosition({.02f, -.115f, .035f});
  Left->SetLocalAngles({90, 0, 0});
}

void GunDual::OnAwake() {
  Gun::OnAwake();
  if (Left) left = BarrelOf(*Left);
  left.side = -1;
}
void GunDual::AddFlashes() {
  Gun::AddFlashes();
  AddFlash(left);
}
// In first person, the left hand already holds its pistol.
void GunDual::OnInit() {
  Gun::OnInit();
  if (IsMine()) return;
  const Ref<Character> bearer = object().GetInAncestors<Character>();
  if (bearer && bearer->LeftHand) SetEnable(bearer->LeftHand);
}
void GunDual::OnRemove() {
  Gun::OnRemove();
  // Takes the left gun back from the bearer's hand, so that it stays with this object when the
  // pair is put away.
  if (!IsMine() && Left) Left->SetParent(&object());
}

void GunDual::Wear(const Asset<Material>& material) {
  Gun::Wear(material);
  if (Left) Left->Each<Renderer>([&](Renderer& r) { r.material = material; });
}

AnimationType GunDual::FireNext(const std::vector<ShotHit>& hits) {
  const bool isLeft = std::exchange(isLeftNext, !isLeftNext);
  // A copy shown to spectators supplies only the barrels; whose turn it is remains stored here.
  const auto* copy = dynamic_cast<const GunDual*>(spectatorCopy.get());
  const GunDual& seen = copy ? *copy : *this;
  Blast(isLeft ? seen.left : seen.barrel, hits);
  return isLeft ? AnimationType::Fire2 : AnimationType::Fire;
}
void GunDual::Fire() {
  if (!HasRound()) return;
  const AnimationType hand = FireNext(Shoot());
  Animate(hand);
  // Gives the actions free after a fifth of this hand's animation, long before it ends.
  Owner->AnimatorManager->When(hand, {handsFreeAt, [this] { UnblockActions(); }});
}
void GunDual::FireReceive(const std::vector<ShotHit>& hits) { Animate(FireNext(hits)); }
