#include "game/weapons/pick_up.h"

#include "game/bodies/character.h"
#include "game/bodies/in_game_send.h"
#include "game/controls/input_manager.h"
#include "game/hud/in_game_ui.h"
#include "game/pooling/pooling_manager.h"
#include "game/weapons/inventory.h"

COMPONENT(PickUpManage, Component)

namespace {
constexpr float reachSquared = 3;  // metres
}

Ref<Character> PickUpManage::FindDead() const {
  static std::vector<Ref<Character>> bodies;  // each frame: keeps its memory
  PoolingManager::Character.Fill(bodies);
  Ref<Character> found;
  for (const Ref<Character>& body : bodies) {
    if (body->IsMine || body->isObserver || !body->Status.IsDeath() || !body->RightHand || !body->Inven ||
        !body->Inven->CurrentWeapon)
      continue;
    const glm::vec3 way = body->RightHand->Position() - object().Position();
    if (glm::dot(way, way) < reachSquared) found = body;
  }
  return found;
}
void PickUpManage::Update() {
  if (!object().Get<Character>()->Status.Current.IsWeaponSupport) return;
  const Ref<Character> dead = FindDead();
  if (InGameUI::instance) Show(InGameUI::instance->pickupBtn, bool(dead));
  if (dead && InputManager::GetKeyDown(KeyEvent::PickUp))
    InGameSend::PickUp(dead->Id, dead->Inven->CurrentWeapon->OriginName);
}
void PickUpManage::Set(Character& dead, const std::string& weapon) {
  object().Get<Inventory>()->PickUp(weapon);
  Inventory& its = *dead.Inven;
  if (its.CurrentWeapon) its.CurrentWeapon->Remove();
  its.CurrentWeapon = nullptr;
}
