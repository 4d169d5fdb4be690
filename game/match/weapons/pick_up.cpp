/*
 * Offers the weapon of a dead body nearby and exchanges it in two stages. Update looks for a body
 * and, on a key press, only sends a request; Set later applies the answer to both the taker and
 * the body.
 */
#include "game/match/weapons/pick_up.h"

#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/controls/input_manager.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"

COMPONENT(PickUpManage, Component)

namespace {
// About 1.73 metres; comparing squares avoids the root.
constexpr float reachSquared = 3;  // metres squared
}

Ref<Character> PickUpManage::FindDead() const {
  static std::vector<Ref<Character>> bodies;  // static to reuse its memory
  PoolingManager::Character.Fill(bodies);
  Ref<Character> last;
  for (const Ref<Character>& body : bodies) {
    // A body whose weapon has been taken has no CurrentWeapon and is passed over.
    if (body->IsMine || body->isObserver || !body->Status.IsDeath() || !body->RightHand || !body->Inven ||
        !body->Inven->CurrentWeapon)
      continue;
    const glm::vec3 offset = body->RightHand->Position() - object().Position();
    // If several are in reach, the last one in the list is kept.
    if (glm::dot(offset, offset) < reachSquared) last = body;
  }
  return last;
}
void PickUpManage::Update() {
  if (!object().Get<Character>()->Status.Current.IsWeaponSupport) return;
  found = FindDead();
  if (found && InputManager::GetKeyDown(KeyEvent::PickUp))
    InGameSend::PickUp(found->Id, found->Inven->CurrentWeapon->OriginName);
}
void PickUpManage::Set(Character& dead, const std::string& weapon) {
  // The taker may have died while the request was on its way.
  if (object().Get<Character>()->Status.IsAlive()) object().Get<Inventory>()->PickUp(weapon);
  if (dead.Status.IsAlive()) return;  // has respawned in the meantime
  Inventory& inventory = *dead.Inven;
  if (inventory.CurrentWeapon) inventory.CurrentWeapon->Remove();
  inventory.CurrentWeapon = nullptr;
}
