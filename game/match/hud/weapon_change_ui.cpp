#include "game/match/hud/weapon_change_ui.h"

#include "game/common/scenes/util.h"
#include "game/match/characters/character.h"
#include "game/match/controls/input_manager.h"
#include "game/match/hud/weapon_pictures.h"

COMPONENT(WeaponChangeUI, Component, ButtonImage, Buttons, knife, Select)

using Slot = Inventory::Slot;

void WeaponChangeUI::SetWeaponeChange(const Inventory::Set& set) {
  weapons = set;
  held = lastGun = Slot::Main;
  lastGrenade = Slot::Throw3;  // so that the first is next
  for (size_t i = 0; i < weapons.size(); ++i)
    if (weapons[i])
      if (const auto picture = WeaponPicture(weapons[i]->OriginName)) ButtonImage[i]->SetSprite(picture);
  ShowChoices();
}
void WeaponChangeUI::Touch_WeaponeSelectButton(int slot) {
  held = size_t(slot);
  if (slot == Slot::Main || slot == Slot::Sub) lastGun = size_t(slot);
  if (slot >= Slot::Throw1 && slot < Slot::SlotCount) lastGrenade = size_t(slot);
  ShowChoices();
}
void WeaponChangeUI::Frame() {
  using enum KeyEvent;
  const auto isPressed = [](auto... keys) { return (InputManager::GetKey(keys) || ...); };
  Show(Select[0], isPressed(Weapon1, Weapon2));
  Show(Select[1], isPressed(Weapon3));
  Show(Select[2], isPressed(Weapon4, Weapon5, Weapon6));
}
void WeaponChangeUI::ShowChoices() {
  const bool isSniping = Util::CurrentGameMode == EGameModeType::MODETYPE_SNIPER;
  const auto isAllowed = [&](size_t slot) { return weapons[slot] && (slot == Slot::Main || !isSniping); };
  size_t gun = lastGun == Slot::Main ? Slot::Sub : Slot::Main;
  if (!isAllowed(gun) && held != lastGun) gun = lastGun;
  const auto grenade = Inventory::NextGrenade(weapons, lastGrenade + 1);
  for (size_t i = 0; i < Buttons.size(); ++i)
    Show(Buttons[i], i < weapons.size() && isAllowed(i) && (i == gun || i == grenade));
  Show(knife, bool(weapons[Slot::Knife]));
}
