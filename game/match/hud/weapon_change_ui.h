#pragma once
#include "engine/ui/widgets.h"
#include "game/match/weapons/inventory.h"

// The buttons for thumbs that take another weapon: the gun that is not in the hands, and the next grenade in turn.
struct WeaponChangeUI : Component {
  std::array<Ref<Image>, 7> ButtonImage;
  std::array<Ref<Object>, 7> Buttons;
  Ref<Object> knife;                  // the button that takes it
  std::array<Ref<Object>, 3> Select;  // shown while a finger is on guns, the knife, grenades

  void SetWeaponeChange(const Inventory::Set& weapons);
  void Touch_WeaponeSelectButton(int slot);
  void Frame() override;

 private:
  void ShowChoices();
  size_t NextGrenade() const;
  Inventory::Set weapons;
  size_t lastGun = Inventory::Main, lastGrenade = Inventory::Throw3;
};
