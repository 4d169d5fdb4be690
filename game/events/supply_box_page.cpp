#include "game/events/supply_box_page.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/text/tags.h"
#include "game/data/csv_manager.h"
#include "game/data/user_info.h"
#include "game/events/event_page_ui.h"
#include "game/events/gift_name.h"
#include "game/events/texts.h"
#include "game/lobby/lobby_top_ui.h"
#include "game/network/ask.h"
#include "game/shop/catalogue.h"
#include "game/ui/button_sound.h"

COMPONENT(SupplyBoxItem, Component, nameText, quantityLeftText, itemImage, BoxBG, refreshImage)
COMPONENT(SupplyBoxPage, Component, box, boxContent, slot, supplyBoxItem, goodsText, maxMoveNum, moveSpeed,
          itemListPopup, Type_ItemList, itemListSelectBtn, listContents, itemListBoxText, supplyBoxViewItem,
          OnClick_OpenSupplyBox, OnClick_SupplyBox_Refresh, OnClick_Buy_SupplyBox_Coin, OnClick_SlotMove,
          OnClick_ItemListPopup, OnClick_ItemList, OnClick_PercentageButton)
COMPONENT(Popup_SupplyBoxMessageUI, UIBase, messageText)
COMPONENT(Popup_PercentagePage, UIBase, lists)

static std::optional<CSVManager::Row> Find(int item) {
  return CSVManager::Instance().Find(CSVList::SupplyBox, "ITEMID", std::to_string(item));
}

// ---- a prize

void SupplyBoxItem::Init(const XQ_SUPPLYBOX_FULL_ITEM_INFO& prize) {
  const auto row = Find(prize.item_id);
  if (!row) return;
  type = std::clamp<size_t>(prize.item_type, 1, 3) - 1;
  constexpr const char* colours[] = {"#fff700", "#00fffc", "#ffffff"};
  nameText->SetText(fmt::format("<color={}>{}</color>", colours[type], InTwoLines(Harmless(row->Text("NAME")))));
  ShowOnly(BoxBG, 2 - type);
  quantityLeftText->SetText(std::to_string(prize.item_count));
  UIBase::ShowPicture(*itemImage, UIBase::GetShopImage(row->Text("IMAGE_TYPE"), row->Text("IMAGE_LOAD_NAME"), true));
}
void SupplyBoxItem::Flash() { Run(Fade(refreshImage[type])); }
Routine SupplyBoxItem::Fade(Ref<Image> flash) {
  constexpr float lasts = 255 / 300.f;
  Show(flash);
  for (float left = lasts; left > 0; left -= float(Time::frame)) {
    flash->SetColour({1, 1, 1, left / lasts});
    co_await NextFrame();
  }
  Hide(flash);
}

// ---- the page

void SupplyBoxPage::Enter() {
  if (!asking) asking = object().GetAbove<Lobby_EventPageUI>()->Run(Open());
}
Routine SupplyBoxPage::Open() {
  const Expected box(SupplyBoxItemAck::id), prizes(SupplyBoxFullItemAck::id);
  Send(SupplyBoxEnterReq{GameNet::eventserial});
  if (!co_await InTime([&] { return box && prizes; })) co_return;
  if (supplybox_item_info.empty() || supplybox_full_item_info.empty()) co_return;  // the player has read why
  Hide(itemListPopup);
  object().GetAbove<Lobby_EventPageUI>()->PageSetting(Lobby_EventPageUI::SupplyBox);
}
void SupplyBoxPage::Leave() {
  asking.Stop();
  ShowPrize();
  Send(SupplyBoxLeaveReq{GameNet::eventserial});
}
void SupplyBoxPage::Frame() {
  const LobbyUserData& user = UserInfo::User();
  if (const std::array now = {user.supplybox_coin, user.supplybox_key}; std::exchange(goods, now) != now)
    for (size_t i = 0; i < goods.size(); ++i) goodsText[i]->SetText(std::to_string(now[i]));

  const auto grid = boxContent->Get<Grid>();
  const float x = slot->LocalPosition().x, target = -(grid->cell.x + grid->spacing.x) * float(nextMoveNum);
  const float step = moveSpeed * float(Time::frame);
  if (x != target) slot->SetLocalPosition({x + std::clamp(target - x, -step, step), 0, 0});
}
void SupplyBoxPage::OnClick_SlotMove(bool isleft) {
  nextMoveNum = std::clamp(nextMoveNum + (isleft ? 1 : -1), 0, maxMoveNum);
}

// ---- what the server tells

void SupplyBoxPage::Get_SupplyBox_Item_Info(const std::vector<XQ_SUPPLYBOX_ITEM_INFO>& items) {
  supplybox_item_info = items;
  ShowBox();
}
void SupplyBoxPage::Get_SupplyBox_Full_Item_Info(const std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO>& prizes) {
  supplybox_full_item_info = prizes;
  for (size_t type = 0; type < sfullItemList.size(); ++type) {
    std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO> some;
    for (auto& prize : prizes)
      if (prize.item_type == type + 1) some.push_back(prize);
    sfullItemList[type].Fill(listContents[type], supplyBoxViewItem, some,
                             [](SupplyBoxItem& cell, auto& prize) { cell.Init(prize); });
  }
  ShowBox();
}
void SupplyBoxPage::ItemRefreshUI(int item_id, int left) {
  auto prizes = supplybox_full_item_info;
  if (auto* prize = FindBy(prizes, &XQ_SUPPLYBOX_FULL_ITEM_INFO::item_id, item_id)) prize->item_count = left;
  Get_SupplyBox_Full_Item_Info(prizes);
}
// With the worth of each thing and how many are left of it, which the list of all prizes knows.
void SupplyBoxPage::ShowBox() {
  std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO> shown;
  for (auto& item : supplybox_item_info)
    if (auto* prize = FindBy(supplybox_full_item_info, &XQ_SUPPLYBOX_FULL_ITEM_INFO::item_id, item.item_id))
      shown.push_back(*prize);
  sItemList.Fill(boxContent, supplyBoxItem, shown, [](SupplyBoxItem& cell, auto& prize) { cell.Init(prize); });
}

// ---- what the player does

void SupplyBoxPage::OnClick_OpenSupplyBox() {
  if (UserInfo::User().supplybox_key < SupplyBoxUseReq::keys)
    return void(UIManager::OpenUI<Popup_SupplyBoxMessageUI>(Popup_SupplyBoxMessageUI::TooFewKeys));
  if (!asking) asking = Run(OpenBox());
}
Routine SupplyBoxPage::OpenBox() {
  const Expected opened(SupplyBoxUseAck::id);
  Send(SupplyBoxUseReq{GameNet::eventserial});
  co_await InTime([&] { return prize || (opened && IsRefusal(opened.As<SupplyBoxUseAck>()->result)); });
  if (!prize) co_return;
  PlayLobbySound("supply_box");  // the bar, the lid after half a second, light
  constexpr float opens = .5f;
  for (float time = 0; time < opens; time += float(Time::frame)) {
    const float part = time / opens;
    box->SetLocalAngles({0, 0, 2.5f * part * std::sin(time * 60)});
    box->SetLocalScale({1 + .06f * part, 1 - .05f * std::sin(part * 3.14f) + .1f * part * part, 1});
    co_await NextFrame();
  }
  ShowPrize();
}
void SupplyBoxPage::Receive_OpenSupplyBox(std::function<void()> show) {
  prize = std::move(show);
  if (!asking || !IsLive()) ShowPrize();
}
void SupplyBoxPage::ShowPrize() {
  box->SetLocalAngles({0, 0, 0});
  box->SetLocalScale({1, 1, 1});
  if (const auto show = std::exchange(prize, nullptr)) show();
}
void SupplyBoxPage::OnClick_SupplyBox_Refresh() {
  if (!UserInfo::User().supplybox_coin)
    return void(UIManager::OpenUI<Popup_SupplyBoxMessageUI>(Popup_SupplyBoxMessageUI::NoCoin));
  if (!asking) asking = Run(Refresh());
}
Routine SupplyBoxPage::Refresh() {
  const Expected box(SupplyBoxItemAck::id);
  Send(SupplyBoxRefreshReq{GameNet::eventserial});
  if (!co_await InTime([&] { return bool(box); }) || IsRefusal(box.As<SupplyBoxItemAck>()->result)) co_return;
  nextMoveNum = 0;
  for (auto& cell : sItemList) cell->Flash();
}
void SupplyBoxPage::OnClick_Buy_SupplyBox_Coin() {
  UIManager::GetUI<LobbyTopUI>(true)->OnClick_Recharging(int(eCashItemType::SupplyCoin));
}

// ---- everything that boxes can hold

void SupplyBoxPage::OnClick_ItemListPopup(bool on) {
  Show(itemListPopup, on);
  if (on) OnClick_ItemList(0);
}
void SupplyBoxPage::OnClick_ItemList(int typeNum) {
  constexpr float dark = 55 / 255.f;
  ShowOnly(Type_ItemList, typeNum);
  ShowOnly(itemListSelectBtn, typeNum);
  for (size_t i = 0; i < itemListBoxText.size(); ++i)
    itemListBoxText[i]->SetColour(i == size_t(typeNum) ? Colour(dark, dark, dark) : Colour());
}
void SupplyBoxPage::OnClick_PercentageButton() { UIManager::OpenUI<Popup_PercentagePage>(supplybox_full_item_info); }

void Popup_PercentagePage::OnOpen(const std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO>& prizes) {
  const int all =
      std::accumulate(prizes.begin(), prizes.end(), 0,
                      [](int sum, const XQ_SUPPLYBOX_FULL_ITEM_INFO& prize) { return sum + prize.item_count; });
  for (size_t type = 0; type < lists.size(); ++type) {
    std::vector<Odds> odds;
    for (auto& prize : prizes)
      if (prize.item_type == type + 1)
        if (const auto row = Find(prize.item_id)) odds.push_back({row->Text("NAME"), prize.item_count});
    lists[type]->Show(odds, all);
  }
}

void Popup_SupplyBoxMessageUI::OnOpen(Why why) {
  constexpr int texts[] = {Texts::tooFewKeys, Texts::noSupplyCoin, Texts::tooLittleSpForCoin};
  messageText->SetText(GetText(texts[why]));
}
