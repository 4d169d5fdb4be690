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

void OtherEyes::Open(Character& whose, Object& eye) {
  constexpr float follows = 14;  // per second
  if (seer != &whose) {
    Close();
    seer = &whose;
    pitch = whose.Move->AimAngle;
  }
  if (his != whose.Inven->CurrentWeapon) Hold(whose, eye);
  pitch = Near(pitch, whose.Move->AimAngle, follows, float(Time::frame));
  eye.SetPosition(whose.object().Position() + glm::vec3(0, whose._PlayerSit->EyeHeight(), 0));
  eye.SetRotation(TurnOf({pitch, whose.object().Angles().y, 0}));
}

// The copy plays the same animations as the player's body.
void OtherEyes::Hold(Character& whose, Object& eye) {
  const Ref<Hands> hands = eye.GetBelow<Hands>();
  if (shown) World::Destroy(&shown->object());
  his = whose.Inven->CurrentWeapon;
  shown = his ? PoolingManager::Weapon.Create(his->OriginName + "_1", &hands->object(), false) : nullptr;
  if (!shown) return;
  shown->Owner = &whose;
  shown->ChangeLayer(Layer::FirstPerson);
  auto *gun = dynamic_cast<Gun*>(his.get()), *copy = dynamic_cast<Gun*>(shown.get());
  if (gun && copy) gun->SeenAs(*copy);
  hands->Hold(*his);
  hands->owner = &whose;
  const Ref<Animator> animator = whose.AnimatorManager->m_first = shown->object().Get<Animator>();
  animator->Set("AnimationType", float(AnimationType::Equip));
  animator->Set("WeaponType", float(his->WeaponType));
  animator->Fire("Trigger");
}

void OtherEyes::Close() {
  if (shown) {
    if (const Ref<Hands> hands = shown->object().GetAbove<Hands>()) hands->owner = nullptr;
    World::Destroy(&shown->object());
  }
  if (seer && seer->AnimatorManager) seer->AnimatorManager->m_first = nullptr;
  seer = nullptr;
  his = shown = nullptr;
}
