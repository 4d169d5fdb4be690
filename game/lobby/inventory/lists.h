#pragma once
#include "game/common/data/sort_lobby_ui_item.h"
#include "game/lobby/possessions/possession.h"

// The player's items in the order of the inventory: equipped items first (weapons by set; clothes from head to foot,
// then accessories and masks), then by type and name. None or nullopt = all types.
namespace Lists {
std::vector<Possession> Weapons(weaponType kind, int shownSet);
std::vector<Possession> MainWeapons(int shownSet);  // everything that fits into a set's main slot
std::vector<Possession> Costumes(equipType part);
std::vector<Possession> Characters(std::optional<bool> girls);
std::vector<Possession> Items();
}  // namespace Lists
