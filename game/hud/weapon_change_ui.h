#pragma once
#include "engine/ui/widgets.h"
#include "game/world/inventory.h"

// The buttons that take another weapon into the hands.
struct WeaponChangeUI : Component {
  std::array<Ref<Image>, 7> ButtonImage;
  std::array<Ref<Object>, 7> Buttons;
  std::array<Ref<Object>, 3> Select;

  void SetWeaponeChange(const Inventory::Set&) {}
  void Touch_WeaponeSelectButton(int /*slot*/, Weapon*) {}
};
