/*
 * Puts the eye where the watched player's eyes are and keeps a first-person copy of the weapon in
 * the hands below it. Update notices a change of player or weapon and calls Hold to replace the
 * copy. Hold links the copy to the player's animations, and Close undoes the links.
 */
#include "game/match/camera/first_person_spectator.h"

#include "engine/core/world.h"
#include "game/common/data/time_steps.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_move.h"
#include "game/match/characters/player_sit.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/gun.h"
#include "game/match/weapons/hands.h"
#include "game/match/weapons/inventory.h"
#include "game/match/weapons/player_animator.h"

// A thrown grenade leaves the hand, and a blade has a trail while it swings.
static void MatchVisibleParts(const Weapon& original, const Weapon& copy) {
  for (const char* name : {"Shape", "TrailEffect"})
    if (const Ref<Object> part = original.object().Find(name)) Show(copy.object().Find(name).get(), part->IsActive());
}

void FirstPersonSpectator::Update(Character& target, Object& eye) {
  constexpr float smoothing = 14;  // per second
  if (player != &target) {
    // Must come before player changes, since Close takes the copy's animator away from the
    // previous player.
    Close();
    player = &target;
    // Starts at the new player's angle, or the view would sweep over from that of the last one.
    pitch = target.Move->AimAngle;
  }
  if (original != target.Inven->CurrentWeapon) Hold(target, eye);
  if (original && copy) MatchVisibleParts(*original, *copy);
  pitch = Damp(pitch, target.Move->AimAngle, smoothing, float(Time::frame));
  eye.SetPosition(target.object().Position() + glm::vec3(0, target._PlayerSit->EyeHeight(), 0));
  eye.SetRotation(RotationFromAngles({pitch, target.object().Angles().y, 0}));
}

// The copy plays the same animations as the player's body.
void FirstPersonSpectator::Hold(Character& target, Object& eye) {
  const Ref<Hands> hands = eye.GetInDescendants<Hands>();
  if (copy) World::Destroy(&copy->object());
  // Remembered even if no copy can be made, so that Update doesn't try again each frame.
  original = target.Inven->CurrentWeapon;
  copy = original ? PoolingManager::Weapon.Create(original->OriginName + "_1", &hands->object(), false) : nullptr;
  if (!copy) return;
  copy->Owner = &target;
  copy->ChangeLayer(Layer::FirstPerson);
  auto *gun = dynamic_cast<Gun*>(original.get()), *copiedGun = dynamic_cast<Gun*>(copy.get());
  if (gun && copiedGun) gun->ShowShotsAt(*copiedGun);
  hands->Hold(*original);
  hands->owner = &target;
  const Ref<Animator> animator = target.AnimatorManager->m_first = copy->object().Get<Animator>();
  animator->Set("AnimationType", float(AnimationType::Equip));
  animator->Set("WeaponType", float(original->WeaponType));
  animator->Fire("Trigger");
}

void FirstPersonSpectator::Close() {
  if (copy) {
    // The hands are found through the copy, so this has to happen before the copy is destroyed.
    if (const Ref<Hands> hands = copy->object().GetInAncestors<Hands>()) hands->owner = nullptr;
    World::Destroy(&copy->object());
  }
  if (player && player->AnimatorManager) player->AnimatorManager->m_first = nullptr;
  player = nullptr;
  original = copy = nullptr;
}
