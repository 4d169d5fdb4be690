#pragma once
#include "game/common/ui/option_widgets.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/inventory/item_inentory.h"

// Everything that the player owns. Taps change the player's record and character at once, and every change is saved.
struct InventoryUI : UIBase {
  Ref<PossessionList> list;
  Ref<OptionButtons> changeWeaponOrCharacter, WeaponTab, CostumeSubTab, CharaxterSubTab;
  std::array<Ref<Object>, 4> menus;  // marks the open menu
  Ref<Object> coustumeTab, CharacterTab, itemsName, OpenShopItem;

  // The displayed weapon set. Its slots are in the order of XQ_WARE::displayOrder.
  int ShowType = 0;
  Ref<Label> TypeBox;
  std::array<Ref<Object>, 6> LeftImage, empty;
  std::array<Ref<Image>, 6> ButtonImages;
  std::array<Ref<Label>, 6> ButtonNames;
  std::array<Ref<Object>, 6> DontUse, Lock;

  // Bonuses of the worn clothes.
  Ref<Object> EquipInfo;
  Ref<Label> Speed, Point, Head, Upper, Lower;

  void OnCreate() override;
  void OnOpen() override;
  void OnClose() override;
  void OpenMenu(int which);  // 0 = weapons, 1 = characters, 2 = costumes, 3 = account items
  void OnRevealed() override { InventoryRenew(); }
  void InventoryRenew();  // after the server has added or removed something
  void ShowSet();         // also marks what the room's mode doesn't allow
  void Equip(const Possession& chosen);
  void ChangeType(bool next);
  void TouchLeftWeaponeButton(int place);
  void OpenEquitInfo();
  void OpenShop();

  // Other actions. Each asks for confirmation, or says why it isn't possible.
  void OpenView(const Possession& shown);
  void OpenReapir(int serial);
  void RepairAllWeapone();
  void OpenSell(int serial);
  void OpenDestory(int serial);

 private:
  ENUM_IN(Menu, int, Weapons, Characters, Costumes, Items)
  void Save();
  void Filter(int index);  // index of the selected button above the list
  void Fill();
  void PlaceCharacter();
  std::vector<Possession> Listed() const;
  void ShowPlace(size_t place, const XQ_ITEM* weapon);
  void HoldWeapon(size_t place);
  void SetEquitInfo();

  Menu menu = Menu::Weapons;
  int filter = 0;
  bool onlyMain = false;  // lists everything that fits into a set's main slot
};

// Shows what has changed if the player is looking at the inventory. If the shop covers it, it updates when that closes.
void RefreshInventory();
