#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/data/csv_manager.h"
#include "game/ground/data/sort_lobby_ui_item.h"

// What a weapon can do, as values from 0 to 100.
struct WeaponValue {
  int name = 0;  // a text
  int value = 0;
  bool lessIsBetter = false;
};
std::vector<WeaponValue> ValuesOf(const CSVManager::Row& weapon);  // none for what is thrown
std::string AmmoOf(const CSVManager::Row& weapon);                 // none for blades

// A line of them: ten pieces, and a thin line for the weapon that the player has in hand.
struct WeaponStat : Component {
  Ref<Label> label, change;
  std::array<Ref<Image>, 10> pieces;
  Ref<Object> inHand;
  Ref<Image> inHandLine;

  void Set(const WeaponValue& weapon, const WeaponValue* other);
};
void FillPieces(std::array<Ref<Image>, 10>& pieces, float value, float most);
