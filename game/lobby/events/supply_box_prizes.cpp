/*
 * Turns the prize records from the server into rows of items, lists split by grade and a page of
 * chances. Names and pictures are looked up in the SupplyBox table by item id, while counts and
 * grades come from the records. Fill also keeps the whole record list, so that All can hand it on.
 */
#include "game/lobby/events/supply_box_prizes.h"

#include "engine/text/tags.h"
#include "game/common/data/csv_manager.h"
#include "game/lobby/events/gift_name.h"

COMPONENT(SupplyBoxItem, Component, nameText, quantityLeftText, itemImage, BoxBG, refreshImage)
COMPONENT(SupplyBoxPrizes, Component, Type_ItemList, itemListSelectBtn, listContents, itemListBoxText,
          supplyBoxViewItem, OnClick_ItemList, OnClick_RareItemListOnOff, OnClick_CommonItemListOnOff)
COMPONENT(Popup_PercentagePage, UIBase, lists)

static std::optional<CSVManager::Row> Find(int item) {
  return CSVManager::Instance().Find(CSVList::SupplyBox, "ITEMID", std::to_string(item));
}

// ---- a prize

void SupplyBoxItem::Init(const XQ_SUPPLYBOX_FULL_ITEM_INFO& prize) {
  const auto row = Find(prize.item_id);
  // Without a table row nothing is set, so type keeps its earlier value.
  if (!row) return;
  // Grades 1 to 3 become indices 0 to 2. Clamping keeps the array accesses in range: a grade of 5
  // counts as 3 and gives 2.
  type = std::clamp<size_t>(prize.item_type, 1, 3) - 1;
  constexpr const char* colours[] = {"#fff700", "#00fffc", "#ffffff"};
  // The name is escaped before the colour tag is put around it, so that brackets in a name aren't
  // read as tags.
  nameText->SetText(fmt::format("<color={}>{}</color>", colours[type], InTwoLines(EscapeTags(row->Text("NAME")))));
  // BoxBG runs from common to top, the reverse of type: type 0 (top) takes index 2.
  ShowOnly(BoxBG, 2 - type);
  quantityLeftText->SetText(std::to_string(prize.item_count));
  UIBase::ShowPicture(*itemImage, UIBase::GetShopImage(row->Text("IMAGE_TYPE"), row->Text("IMAGE_LOAD_NAME"), true));
}
void SupplyBoxItem::Flash() { Run(Fade(refreshImage[type])); }
Routine SupplyBoxItem::Fade(Ref<Image> flash) {
  constexpr float duration = 255 / 300.f;
  Show(flash);
  // Opacity is the share of time left: with a duration of 0.85 it is 0.5 at 0.425. The last value
  // drawn is still above 0, hence the Hide afterwards.
  for (float left = duration; left > 0; left -= float(Time::frame)) {
    flash->SetColour({1, 1, 1, left / duration});
    co_await NextFrame();
  }
  Hide(flash);
}

// ---- all prizes

void SupplyBoxPrizes::Fill(const std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO>& prizes) {
  supplybox_full_item_info = prizes;
  for (size_t type = 0; type < sfullItemList.size(); ++type) {
    std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO> some;
    // A record with a grade outside 1 to 3 ends up in none of the lists.
    for (auto& prize : prizes)
      if (prize.item_type == type + 1) some.push_back(prize);
    sfullItemList[type].Fill(listContents[type], supplyBoxViewItem, some);
  }
}
void SupplyBoxPrizes::OnClick_ItemList(int typeNum) {
  constexpr float dark = 55 / 255.f;
  ShowOnly(Type_ItemList, typeNum);
  ShowOnly(itemListSelectBtn, typeNum);
  for (size_t i = 0; i < itemListBoxText.size(); ++i)
    itemListBoxText[i]->SetColour(i == size_t(typeNum) ? Colour(dark, dark, dark) : Colour());
}
void SupplyBoxPrizes::OnClick_RareItemListOnOff(bool check) {
  Show(Type_ItemList[0], check);
  Hide(Type_ItemList[1]);
}
void SupplyBoxPrizes::OnClick_CommonItemListOnOff(bool check) {
  Hide(Type_ItemList[0]);
  Show(Type_ItemList[1], check);
}

void Popup_PercentagePage::OnOpen(const std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO>& prizes) {
  // The total spans all grades: with counts of 1, 9 and 90, the first list gets 1 against a total
  // of 100. Prizes without a table row aren't listed but still count here.
  int64_t all = 0;
  for (auto& prize : prizes) all += prize.item_count;
  for (size_t type = 0; type < lists.size(); ++type) {
    std::vector<Odds> odds;
    for (auto& prize : prizes)
      if (prize.item_type == type + 1)
        if (const auto row = Find(prize.item_id)) odds.push_back({row->Text("NAME"), prize.item_count});
    lists[type]->Show(odds, all);
  }
}
