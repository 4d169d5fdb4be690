#include "game/match/weapons/event_grenade.h"

#include "game/match/characters/character.h"
#include "game/match/weapons/inventory.h"

COMPONENT(EventGrenade, Component)

namespace {
constexpr EventGrenade::Info infos[] = {{"M67_Grenade", 1, 0},
                                        {"MONKEY M67 Grenade", 3, 300},
                                        {"SHEEP M67_Grenade", 7, 700},
                                        {"DEATH SKULL M67_Grenade", 15, 1000}};
}  // namespace

const EventGrenade::Info& EventGrenade::InfoOf(Type type) {
  return infos[std::min(size_t(type), std::size(infos) - 1)];
}

bool EventGrenade::Buy(int type) {
  if (type < 0 || type >= int(std::size(infos)) || Point < infos[type].Price) return false;
  const Ref<Inventory> inventory = object().Get<Inventory>();
  const Ref<Weapon> grenade = inventory ? inventory->Weapons[size_t(type)] : nullptr;
  if (!grenade) return false;
  Point -= infos[type].Price;
  grenade->_Data.Magazine = 1;
  ++grenade->CurrentMagazine;
  return true;
}
