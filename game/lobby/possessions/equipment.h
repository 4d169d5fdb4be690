#pragma once
#include <optional>

#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "messages/account.h"

// Rules for the player's weapons and clothes. They only use the player's record; nothing here shows or sends anything.
namespace Equipment {
// The weapon set that contains the item: the preferred one or else the last; -1 = none.
int SetContaining(int serial, int preferred = -1);
std::string SetName(int set);  // "Type - A"

// The weapon set used in matches. Servers don't report it, so the device stores it for each account.
void ChooseSet(int set);
void RestoreChosenSet();

const XQ_ITEM* WeaponInSameSlot(const std::string& weapon);  // the shown set's item in that weapon's slot

void UpdateWeaponSetCount();  // the third and fourth set come with an item and expire with it
void RemoveMissingWeapons();

struct Refusal {
  Text title, text;
};
// Puts a weapon into a set, or takes it out if it is already there.
std::optional<Refusal> Arm(int serial, size_t set, bool forSnipers);

bool Wears(int serial);         // the main character
std::vector<WornItems> Worn();  // by all of the player's characters, for saving
void Wear(int serial);          // puts an item on, replacing the one in its place, or takes it off
}  // namespace Equipment
