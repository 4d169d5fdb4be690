/*
 * Puts the camera at another player's eye height and keeps a first-person copy of their weapon in
 * its hands. Update does this each frame; a change of player or weapon makes Hold build a new
 * copy. Close removes the copy and the links to the player.
 */
#include "game/match/camera/other_eyes.h"

#include "engine/core/world.h"
#include "game/ground/data/frame_parts.h"
#include "game/match/bodies/character.h"
#include "game/match/bodies/player_move.h"
#include "game/match/bodies/player_sit.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/gun.h"
#include "game/match/weapons/hands.h"
#include "game/match/weapons/inventory.h"
#include "game/match/weapons/player_animator.h"

void OtherEyes::Update(Character& target, Object& eye) {
  constexpr float smoothing = 14;  // per second
  if (player != &target) {
    // This also clears original, so the new player's weapon is copied below even if it was the one
    // last shown. The pitch then starts at the new aim instead of sweeping there.
    Close();
    player = &target;
    pitch = target.Move->AimAngle;
  }
  if (original != target.Inven->CurrentWeapon) Hold(target, eye);
  pitch = Near(pitch, target.Move->AimAngle, smoothing, float(Time::frame));
  eye.SetPosition(target.object().Position() + glm::vec3(0, target._PlayerSit->EyeHeight(), 0));
  eye.SetRotation(TurnOf({pitch, target.object().Angles().y, 0}));
}

// The copy plays the same animations as the player's body.
void OtherEyes::Hold(Character& target, Object& eye) {
  const Ref<Hands> hands = eye.GetBelow<Hands>();
  if (copy) World::Destroy(&copy->object());
  // Remembered even if no copy can be made, so that Update does not call Hold again each frame.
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

void OtherEyes::Close() {
  if (copy) {
    // The hands are found through the copy, so this must come before it is destroyed.
    if (const Ref<Hands> hands = copy->object().GetAbove<Hands>()) hands->owner = nullptr;
    World::Destroy(&copy->object());
  }
  if (player && player->AnimatorManager) player->AnimatorManager->m_first = nullptr;
  player = nullptr;
  original = copy = nullptr;
}
