#include "game/lobby/inventory/item_inentory.h"

#include <fmt/format.h>

#include "game/common/data/csv_manager.h"
#include "game/common/data/sort_lobby_ui_item.h"
#include "game/common/data/text_formats.h"
#include "game/common/data/texts.h"
#include "game/lobby/inventory/inventory_ui.h"
#include "game/lobby/inventory/item_use.h"
#include "game/lobby/possessions/equipment.h"
#include "messages/records.h"

COMPONENT(Item_Inentory, Component, ItemName, TypeText, TimeLeft, ItemCount, ItemImage, UseButton, EquitShow, Back,
          TimeTextBack, RepairImage, EquitColor, NonEquitColor, TouchItem, TouchUes, TouchView)
COMPONENT(PossessionList, recycleScrollView)

static InventoryUI& ScreenOf(const Component& cell) { return *cell.object().GetInAncestors<InventoryUI>(); }

void Item_Inentory::GetmyInfo(const Possession& shown) {
  shows = shown;
  ItemName->SetText(shows.ShownName());
  UIBase::ShowPicture(*ItemImage, shows.GetPicture());
  for (Object* mark : {TimeTextBack.get(), RepairImage.get(), UseButton.get(), &ItemCount->object()}) Hide(mark);

  if (const XQ_WEBITEM_DATA* item = UserInfo::User().xq_webitem.Find(uint32_t(shows.serial));
      item && shows.type == ItemType::WebItem) {
    SetTimeText(item->item_timeleft);
    Show(ItemCount);
    ItemCount->SetText(fmt::format("X {}", item->item_count));
    Show(UseButton, CSVManager::Instance().GetStringItem(CSVList::Webitems, "CID", shows.code, "USEABLE") == "1");
  } else if (const XQ_ITEM* own = UserInfo::User().xq_item.Find(shows.serial);
             own && shows.type != ItemType::Chatacter) {
    SetTimeText(own->timeleft);
    Show(RepairImage, shows.type == ItemType::Weapon && own->duration <= 0);
  }
  CheckEquit();
}

void Item_Inentory::SetTimeText(uint32_t days) {
  Show(TimeTextBack, days < permanentDays);
  if (days >= permanentDays) return;
  TimeLeft->SetText(days ? DaysText(days) : GetText(Texts::lastDay, true));
  TimeLeft->SetColour(days > 1 ? Colour(.69f, 1, .33f) : Colour(1, .5f, .4f));
}
void Item_Inentory::ShowEquipped(bool on) {
  Show(Back, on);
  ItemName->SetColour(on ? EquitColor : NonEquitColor);
}
void Item_Inentory::CheckEquit() {
  Hide(EquitShow);
  if (shows.type == ItemType::WebItem) return ShowEquipped(false);
  if (shows.type == ItemType::Chatacter) return ShowEquipped(shows.serial == UserInfo::User().fg_usn);
  if (shows.type == ItemType::Equipitems) return ShowEquipped(Equipment::Wears(shows.serial));
  const int set = Equipment::SetContaining(shows.serial, ScreenOf(*this).ShowType);
  ShowEquipped(set >= 0);
  if (set < 0 || WeaponOf(shows.code).IsThrown()) return;  // all sets have the same throwables
  Show(EquitShow);
  TypeText->SetText(std::string(1, char('A' + set)));
}

void Item_Inentory::TouchItem() { ScreenOf(*this).Equip(shows); }
void Item_Inentory::TouchUes() { ItemUse::Use(uint32_t(shows.serial)); }
void Item_Inentory::TouchView() { ScreenOf(*this).OpenView(shows); }

void PossessionList::ShowAll(std::vector<Possession> possessions) {
  all = std::move(possessions);
  FirstSet(int(all.size()));
}
void PossessionList::GetItemInfo(Object& cell, int index) {
  cell.Get<Item_Inentory>()->GetmyInfo(all[size_t(ItemArrayNumList()[size_t(index)])]);
}
void PossessionList::CheckEquit() {
  UseScrollerView->content->Each<Item_Inentory>([](Item_Inentory& cell) { cell.CheckEquit(); }, false);
}
