#pragma once
#include "game/ground/ui/option_widgets.h"
#include "game/ground/ui/ui_base.h"
#include "game/lobby/inventory/item_inentory.h"

// Everything that the player owns. Taps change his record and what is seen of him at once; the server hears of it when
// the screen closes, or when the player leaves the game.
struct InventoryUI : UIBase {
  static inline bool inSniperMode = false;  // opened from a room that allows only sniper rifles

  Ref<PossessionList> list;
  Ref<OptionButtons> changeWeaponOrCharacter, WeaponTab, CostumeSubTab, CharaxterSubTab;
  std::array<Ref<Object>, 4> menus;  // what marks the open one
  Ref<Object> coustumeTab, CharacterTab, itemsName, OpenShopItem;

  // The weapon set that is shown; its places stand in the order of XQ_WARE::places.
  int ShowType = 0;
  Ref<Label> TypeBox;
  std::array<Ref<Object>, 6> LeftImage, empty;
  std::array<Ref<Image>, 6> ButtonImages;
  std::array<Ref<Label>, 6> ButtonNames;
  std::array<Ref<Object>, 6> DontUse, Lock;

  // What the clothes do for the player.
  Ref<Object> EquipInfo;
  Ref<Label> Speed, Point, Head, Upper, Lower;

  void OnCreate() override;
  void OnOpen() override;
  void OnClose() override;
  void OpenMenu(int which);  // 0 weapons, 1 characters, 2 costumes, 3 items for the account
  void ShownAgain() override { InventoryRenew(); }
  void InventoryRenew();  // the server has given or taken something
  void Equip(const Possession& chosen);
  void ChangeType(bool next);
  void TouchLeftWeaponeButton(int place);
  void OpenEquitInfo();
  void OpenShop();

  // What else can be done: each asks first, or says why not.
  void OpenView(const Possession& shown);
  void OpenReapir(int serial);
  void RepairAllWeapone();
  void OpenSell(int serial);
  void OpenDestory(int serial);

 private:
  ENUM_IN(Menu, int, Weapons, Characters, Costumes, Items)
  void Save();
  void Filter(int by);  // by the buttons above the list
  void Fill();
  void PlaceCharacter();
  std::vector<Possession> Listed() const;
  void ShowSet();
  void ShowPlace(size_t place, const XQ_ITEM* weapon);
  void HoldWeapon(size_t place);
  void SetEquitInfo();

  Menu menu = Menu::Weapons;
  int filter = 0;
  bool onlyMain = false;  // all that fits into a set's first place
};
