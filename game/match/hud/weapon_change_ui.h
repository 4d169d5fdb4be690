#pragma once
#include "engine/ui/widgets.h"
#include "game/match/weapons/inventory.h"

// Touch buttons that change the weapon: to the other gun, to the knife, and to the next grenade. With a single gun, its
// own button takes it again after a knife or a grenade.
struct WeaponChangeUI : Component {
  std::array<Ref<Image>, 7> ButtonImage;
  std::array<Ref<Object>, 7> Buttons;
  Ref<Object> knife;                  // button for the knife
  std::array<Ref<Object>, 3> Select;  // lit while a finger is on the guns, the knife, the grenades

  void SetWeaponeChange(const Inventory::Set& weapons);
  void Touch_WeaponeSelectButton(int slot);
  void Frame() override;

 private:
  void ShowChoices();
  Inventory::Set weapons;
  size_t held = Inventory::Main, lastGun = Inventory::Main, lastGrenade = Inventory::Throw3;
};
