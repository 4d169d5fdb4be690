#pragma once
#include <optional>

#include "game/ground/data/language.h"
#include "game/ground/data/user_info.h"
#include "messages/account.h"

// What the player carries and wears: the rules, in his record alone. Nothing here shows or sends anything.
namespace Equipment {

int SetWith(int serial, int preferred = -1);  // the last that has it, but rather that one; -1: none

// The set that the player fights with. Servers don't tell which one it was, so the device remembers it for each
// account.
void ChooseSet(int set);
void TakeUpLastSet();

const XQ_ITEM* InPlaceOf(const std::string& weapon);  // what the set that is shown has there

void CountWeaponSets();  // two more belong to an item, and go with it
void PutDownWhatIsGone();

struct Refusal {
  Text title, text;
};
// Puts a weapon into a set or, if it is there, takes it out.
std::optional<Refusal> Arm(int serial, size_t set, bool forSnipers);

bool Wears(int serial);         // the main character
std::vector<WornItems> Worn();  // by each of the player's characters, to be saved
void Wear(int serial);          // puts a piece on, in place of what was there, or takes it off
}  // namespace Equipment
