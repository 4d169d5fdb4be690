#pragma once
#include <vector>

#include "messages/records.h"

// Repairing, selling and dismantling weapons. A reply applies to the weapon of its request, whatever the player has
// opened since then.
namespace WeaponActions {
void Repair(std::vector<int> serials, bool all);  // all = paid with cash
void Sell(int serial);
void Dismantle(int serial);
}  // namespace WeaponActions
