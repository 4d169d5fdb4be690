/*
 * Builds a character's values in two steps. Set sums the bonuses of items, title and emblem into
 * Item, and Init combines them with the defaults in Current, so bonuses count only from the first
 * Init after Set. Damage lowers Current alone, so the next Init restores full health.
 */
#include "game/match/characters/status.h"

#include <cmath>

#include "game/common/data/csv_manager.h"
#include "game/match/characters/in_game_object.h"

// Adds the bonuses of an item, an emblem or a title.
static void Add(StatusCharacter& to, CSVList table, const char* keyColumn, int key) {
  if (!key) return;
  const std::pair<const char*, float StatusCharacter::*> columns[] = {
      {"SPEED", &StatusCharacter::MoveSpeed},
      {"PROTECT_HEAD_2", &StatusCharacter::ProtectHead},
      {"PROTECT_UPPERBODY_2", &StatusCharacter::ProtectUpper},
      {"PROTECT_LEGS_2", &StatusCharacter::ProtectLeg},
      {"ADD_POINT_2", &StatusCharacter::AddPoint}};
  for (auto [column, value] : columns) {
    const float bonus = CSVManager::Instance().GetFloatItem(table, keyColumn, std::to_string(key), column);
    // A single NaN would spoil the sum for good, so values that aren't finite add nothing.
    if (std::isfinite(bonus)) to.*value += bonus;
  }
}

void StatusManager::Set(const XQ_GAMEROOM_USERINFO& player) {
  // Item must hold bonuses alone, so the nonzero defaults of the struct are cleared. With a
  // default speed of 7 and a bonus of 0.5, Init then gives 7.5 instead of 14.5.
  Item = {.HP = 0, .MoveSpeed = 0, .MoveAccel = 0, .JumpPower = 0};
  for (int item : player.character_equip_itemcode) Add(Item, CSVList::Equipitems, "CID", item);
  Item.IsPointUp = player.point_x2;
  Item.IsWeaponChangeSpeedUp = player.change_speed;
  Item.IsAddWeaponType = player.add_type;
  Item.IsWeaponSupport = player.pickup_weapon;
  Item.IsDeathPenaltyPrevention = player.prevent_deathpenalty;
  Item.IsTeamKillPrevention = player.prevent_teamkill;
  Item.IsDoubleUp = player.double_up;
  Add(Item, CSVList::TitleList, "ID", player.title_id);
  Add(Item, CSVList::EmblemList, "ID", player.emblem_id);
}
void StatusManager::Init() {
  Current = Item;
  Current.HP = Default.HP;
  Current.MoveAccel = Default.MoveAccel;
  Current.JumpPower = Default.JumpPower;
  Current.MoveSpeed = Item.MoveSpeed + Default.MoveSpeed;
}
void StatusManager::Damage(int value) {
  if (InGameObject::DeathBlock && IsAlive()) return;
  Current.HP = std::max(0, Current.HP - value);
}
