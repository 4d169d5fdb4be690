#include "game/lobby/inventory/inventory_ui.h"

#include "engine/text/formatting.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/sort_lobby_ui_item.h"
#include "game/common/data/texts.h"
#include "game/common/network/game_net.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/common/lobby_clothes.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/inventory/lists.h"
#include "game/lobby/inventory/texts.h"
#include "game/lobby/inventory/weapon_action_popups.h"
#include "game/lobby/inventory/weapon_actions.h"
#include "game/lobby/possessions/bonuses.h"
#include "game/lobby/possessions/equipment.h"
#include "game/lobby/shop/buying.h"
#include "game/lobby/shop/popup_info.h"
#include "messages/account.h"
#include "messages/lobby.h"

struct Lobby_EnterRoomUI;

COMPONENT(InventoryUI, UIBase, list, changeWeaponOrCharacter, WeaponTab, CostumeSubTab, CharaxterSubTab, menus,
          coustumeTab, CharacterTab, itemsName, OpenShopItem, TypeBox, LeftImage, empty, ButtonImages, ButtonNames,
          DontUse, Lock, EquipInfo, Speed, Point, Head, Upper, Lower, OpenMenu, ChangeType, TouchLeftWeaponeButton,
          OpenEquitInfo, OpenShop, RepairAllWeapone)

using UserInfo::User;

// The room below the inventory may allow only sniper rifles. Its mode can change at any time.
static bool InSniperMode() {
  return UIManager::IsOpen<Lobby_EnterRoomUI>() && UserInfo::Room().room_type == EGameModeType::MODETYPE_SNIPER;
}

void InventoryUI::OnCreate() {
  for (auto& tabs : {WeaponTab, CostumeSubTab, CharaxterSubTab})
    tabs->GetValueTodo = [this](int index) { Filter(index); };
  equipmentReceived.Add(this, [](const XQ_ITEM&) { RefreshInventory(); });  // perhaps long after leaving the shop
}
void InventoryUI::OnOpen() {
  Send(CheckBalanceReq{});
  Equipment::UpdateWeaponSetCount();
  Equipment::RemoveMissingWeapons();
  ShowType = size_t(User().weaponType) < User().xq_ware.size() ? User().weaponType : 0;
  Hide(EquipInfo);
  OpenMenu(int(Menu::Weapons));
}

// Also called for a screen that was never open.
void InventoryUI::OnClose() {
  const bool wasOpen = object().IsActive();
  Save();
  UIBase::OnClose();
  if (wasOpen) HoldWeapon(0);
}
// After each change: the connection may break, and other requests rely on what the server knows.
void InventoryUI::Save() {
  if (!object().IsActive()) return;  // nothing can have changed
  if (!User().xq_character.empty()) Send(SaveCharacterDataInDbReq{Equipment::Worn()});
  Send(SaveWareDataInDbReq{User().xq_ware});
  if (User().MainCharacter()) Send(SaveBasicCharacterInDbReq{User().fg_usn});
  if (size_t(ShowType) >= User().xq_ware.size()) ShowType = 0;  // it has expired in the meantime
  Equipment::ChooseSet(ShowType);
  Send(ChangeWareTypeReq{uint8_t(ShowType)});
}

void InventoryUI::InventoryRenew() {
  Equipment::UpdateWeaponSetCount();
  if (size_t(ShowType) >= User().xq_ware.size()) ShowType = 0;
  ShowSet();
  Fill();
  PlaceCharacter();
}
void RefreshInventory() {
  auto inventory = UIManager::GetOpen<InventoryUI>();
  if (inventory && ScreenHistory::Current() == ScreenOf<InventoryUI>()) inventory->InventoryRenew();
}

// ---- the list

void InventoryUI::OpenMenu(int which) {
  if (which < 0 || which >= int(menus.size())) return;
  menu = Menu(which);
  ShowOnly(menus, which);
  changeWeaponOrCharacter->TouchButton(menu != Menu::Weapons);
  Show(CharacterTab, menu == Menu::Characters);
  Show(coustumeTab, menu == Menu::Costumes);
  Show(itemsName, menu == Menu::Items);
  const glm::vec2 room(list->object().Size().x, menu == Menu::Weapons ? 628 : 836);  // leaves room for the weapon set
  for (Object* o : {&list->object(), OpenShopItem.get()}) o->SetSize(room);
  PlaceCharacter();
  if (menu == Menu::Items) return Filter(0);
  (menu == Menu::Weapons ? WeaponTab : menu == Menu::Costumes ? CostumeSubTab : CharaxterSubTab)->TouchButton(0);
}

void InventoryUI::PlaceCharacter() {
  using Page = LobbyCharacter::Page;
  LobbyCharacter::Instance()->CharacterObjSetting(menu == Menu::Weapons ? Page::Weapons : Page::Inventory, true);
}

void InventoryUI::Filter(int index) {
  filter = index;
  onlyMain = false;
  for (auto& mark : LeftImage) Hide(mark);
  list->UseScrollerView->SetNormalizedPosition({0, 1});
  Fill();
  if (menu == Menu::Weapons) {
    ShowSet();
    HoldWeapon(0);
  }
}
void InventoryUI::Fill() {
  std::vector<Possession> all = Listed();
  Show(OpenShopItem, all.empty());
  list->ShowAll(std::move(all));
}
std::vector<Possession> InventoryUI::Listed() const {
  switch (menu) {
    case Menu::Weapons:
      return onlyMain ? Lists::MainWeapons(ShowType) : Lists::Weapons(weaponType(filter), ShowType);
    case Menu::Characters:
      return Lists::Characters(filter ? std::optional(filter == 2) : std::nullopt);
    case Menu::Costumes:
      return Lists::Costumes(filter ? equipType(filter + int(equipType::Character)) : equipType::None);
    default:
      return Lists::Items();
  }
}

// Opens the page of the shop that sells more of what is listed.
void InventoryUI::OpenShop() {
  const auto part = equipType(filter + int(equipType::Character));
  const bool isSold = part >= equipType::Head && part <= equipType::Accessory;  // suits and masks aren't
  const ShopTarget way = menu == Menu::Weapons      ? ShopTarget(weaponType(filter))
                         : menu == Menu::Characters ? ShopTarget(eShopType::Character)
                         : menu == Menu::Costumes   ? ShopTarget(isSold ? part : equipType::Head)
                                                    : ShopTarget(eShopType::Item);
  UIManager::GetUI<LobbyTopUI>(true)->OpenShop(way);
}

// ---- equipping

// Offers to repair a worn-out weapon.
static void TellRefusal(const Equipment::Refusal& refusal, const XQ_ITEM& weapon) {
  if (weapon.duration > 0) return OpenTextUI(refusal.title, refusal.text);
  OpenTextUI(refusal.title, refusal.text, Texts::repair, Texts::close, [serial = weapon.iasn](bool yes) {
    if (auto inventory = UIManager::GetOpen<InventoryUI>(); inventory && yes) inventory->OpenReapir(serial);
  });
}
void InventoryUI::Equip(const Possession& chosen) {
  if (chosen.type == ItemType::WebItem) return OpenView(chosen);
  if (chosen.type == ItemType::Weapon) {
    if (auto refusal = Equipment::Arm(chosen.serial, size_t(ShowType), InSniperMode()))
      return TellRefusal(*refusal, *User().xq_item.Find(chosen.serial));
    const bool armed = Equipment::SetContaining(chosen.serial, ShowType) == ShowType;
    SetLobbyWeapon(armed ? chosen.code : "");
    PlayLobbySound("armed");
    ShowSet();
  } else if (chosen.type == ItemType::Equipitems) {
    Equipment::Wear(chosen.serial);
    SetLobbyCloth();
    PlayLobbySound("put_on");
  } else if (chosen.type == ItemType::Chatacter && User().fg_usn != chosen.serial) {
    UserInfo::MutableUser().fg_usn = chosen.serial;
    LobbyCharacter::Instance()->ViewCharacter(true);
    PlayLobbySound("put_on");
  }
  list->CheckEquit();
  SetEquitInfo();
  Save();
}

// ---- the weapon set

void InventoryUI::ChangeType(bool next) {
  const int count = int(User().xq_ware.size());
  if (count) ShowType = (ShowType + (next ? 1 : count - 1)) % count;
  UserInfo::MutableUser().nowViewWeaponType = ShowType;
  ShowSet();
  HoldWeapon(0);
  list->CheckEquit();
  Save();
}

void InventoryUI::ShowSet() {
  TypeBox->SetText(UpperCase(Equipment::SetName(ShowType)));
  const bool isThere = size_t(ShowType) < User().xq_ware.size();
  for (size_t i = 0; i < XQ_WARE::displayOrder.size(); ++i)
    ShowPlace(
        i, isThere ? User().xq_item.Find(User().xq_ware[size_t(ShowType)].iware[XQ_WARE::displayOrder[i]]) : nullptr);
}
void InventoryUI::ShowPlace(size_t place, const XQ_ITEM* weapon) {
  const bool thrown = XQ_WARE::IsInAllSets(XQ_WARE::displayOrder[place]);
  const bool forSnipers = InSniperMode();
  const bool isUnfit = forSnipers && place == 0 && weapon && WeaponOf(weapon->itemcode).group != WeaponGroup::Sniper;
  const bool isLocked = forSnipers && (place == 1 || thrown);  // everything except the rifle and the melee weapon
  ButtonNames[place]->SetText(isUnfit || isLocked ? GetText(Texts::notInThisMode)
                              : weapon            ? Possession::Of(*weapon).ShownName()
                              : thrown            ? ""
                                                  : GetText(Texts::equipWeapon));
  ShowPicture(*ButtonImages[place], weapon ? Possession::Of(*weapon).GetPicture() : nullptr);
  Show(empty[place], !weapon);
  Show(DontUse[place], isUnfit);
  Show(Lock[place], isLocked);
}
void InventoryUI::HoldWeapon(size_t place) {
  const size_t set = size_t(ShowType);
  const XQ_ITEM* weapon = set < User().xq_ware.size()
                              ? User().xq_item.Find(User().xq_ware[set].iware[XQ_WARE::displayOrder[place]])
                              : nullptr;
  if (weapon || place == 0) SetLobbyWeapon(weapon ? weapon->itemcode : "");
}

// The character holds the slot's weapon, and the list shows what could replace it.
void InventoryUI::TouchLeftWeaponeButton(int place) {
  constexpr int kinds[] = {0, 4, 5, 6, 6, 6};
  if (place < 0 || place >= int(std::size(kinds))) return;
  WeaponTab->TouchButton(kinds[place]);
  if (place == 0) {
    onlyMain = true;
    Fill();
  }
  Show(LeftImage[size_t(place)]);
  HoldWeapon(size_t(place));
}

// ---- bonuses

void InventoryUI::OpenEquitInfo() {
  Show(EquipInfo, !EquipInfo->IsActive());
  SetEquitInfo();
}
void InventoryUI::SetEquitInfo() {
  const XQ_CHARACTER* own = User().MainCharacter();
  if (!own) return;
  std::vector<std::string> worn;
  for (const XQ_ITEM& item : own->character_equip_item) worn.push_back(item.itemcode);
  const Bonuses bonuses = Bonuses::Of(worn);
  Speed->SetText(BonusText(bonuses.speed, ""));
  Point->SetText(BonusText(bonuses.points));
  Head->SetText(BonusText(bonuses.head));
  Upper->SetText(BonusText(bonuses.upperBody));
  Lower->SetText(BonusText(bonuses.lowerBody));
}

// ---- repairing, selling and dismantling

void InventoryUI::OpenView(const Possession& shown) {
  using enum WeaponCare::Action;
  UIManager::OpenUI<Popup_Info>(shown, [this, serial = shown.serial](WeaponCare::Action action) {
    if (action == Repair) OpenReapir(serial);
    if (action == Sell) OpenSell(serial);
    if (action == Dismantle) OpenDestory(serial);
  });
}

void InventoryUI::OpenReapir(int serial) {
  const XQ_ITEM* weapon = User().xq_item.Find(serial);
  if (!weapon) return;
  if (weapon->duration >= fullDurability) return OpenTextUI(Texts::repair, Texts::isWhole);
  UIManager::OpenUI<InventoryRepairPopup>(std::vector{serial}, false);
}
void InventoryUI::RepairAllWeapone() {
  std::vector<int> worn;
  for (const auto& [serial, item] : User().xq_item)
    if (item.itemcode.starts_with("A") && item.duration < fullDurability) worn.push_back(serial);
  if (worn.empty()) return OpenTextUI(Texts::repair, Texts::allWhole);
  UIManager::OpenUI<InventoryRepairPopup>(std::move(worn), true);
}
// Returns the weapon if the player can give it away; otherwise shows the reason and returns null.
static const XQ_ITEM* FindRemovable(int serial, int title, int equippedText) {
  const XQ_ITEM* weapon = User().xq_item.Find(serial);
  if (!weapon) return nullptr;
  const int reason = Equipment::SetContaining(serial) >= 0        ? equippedText
                     : UserInfo::User().IsOnlyMainWeapon(*weapon) ? Texts::lastMain
                                                                  : 0;
  if (!reason) return weapon;
  OpenTextUI(title, reason);
  return nullptr;
}
void InventoryUI::OpenSell(int serial) {
  const XQ_ITEM* weapon = FindRemovable(serial, Texts::cannotSell, Texts::wornNotSold);
  if (!weapon) return;
  if (!ResalePrice(*weapon)) return OpenTextUI(Texts::sell, Texts::notForSale);
  UIManager::OpenUI<InventorySellPopup>(serial);
}
void InventoryUI::OpenDestory(int serial) {
  if (FindRemovable(serial, Texts::dismantle, Texts::wornNotDismantled))
    UIManager::OpenUI<InventoryDestoryPopup>(serial);
}
