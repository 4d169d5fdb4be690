#pragma once
#include "game/ground/data/sort_lobby_ui_item.h"
#include "game/lobby/possessions/possession.h"

// What the player owns, as the inventory lists it: what is in use comes first, weapons by their set, clothes from head
// to foot; then the kinds, and names in each. None stands for all kinds.
namespace Lists {
std::vector<Possession> Weapons(weaponType kind, int shownSet);
std::vector<Possession> MainWeapons(int shownSet);  // whatever fits into a set's first place
std::vector<Possession> Costumes(equipType part);
std::vector<Possession> Characters(std::optional<bool> girls);
std::vector<Possession> Items();
}  // namespace Lists
