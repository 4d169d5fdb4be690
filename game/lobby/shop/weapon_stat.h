#pragma once
#include "engine/ui/widgets.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/sort_lobby_ui_item.h"

// One of a weapon's stats, from 0 to 100.
struct WeaponValue {
  int name = 0;  // text id
  int value = 0;
  bool lessIsBetter = false;
};
std::vector<WeaponValue> ValuesOf(const CSVManager::Row& weapon);  // empty for throwables
std::string AmmoOf(const CSVManager::Row& weapon);                 // empty for melee weapons

// A stat as a bar of ten pieces, with a thin line for the equipped weapon.
struct WeaponStat : Component {
  Ref<Label> label, change;
  std::array<Ref<Image>, 10> pieces;
  Ref<Object> inHand;
  Ref<Image> inHandLine;

  void Set(const WeaponValue& weapon, const WeaponValue* other);
};
void FillPieces(std::array<Ref<Image>, 10>& pieces, float value, float max);
