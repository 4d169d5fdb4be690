#pragma once
#include <vector>

#include "messages/records.h"

// What the player asks the server to do with a weapon, and what comes of it. An answer counts for the weapon that was
// asked about, whatever has been opened since.
namespace Care {
void Repair(std::vector<int> serials, bool all);  // all: paid with cash
void Sell(int serial);
void Dismantle(int serial);
}  // namespace Care
