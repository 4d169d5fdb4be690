/*
 * Runs the supply box page: entering it, showing what the box holds, opening it for a key and
 * refreshing it for a coin. The handle named opening covers both the routine that enters the page
 * and the one that animates the box, so only one of them runs at a time and the buttons ignore
 * clicks meanwhile. A prize arrives as a callback and is held in prize until the animation ends,
 * the page is left or Frame finds nothing running. Leave must be called on the way out, as it ends
 * the routine and tells the server.
 */
#include "game/lobby/events/supply_box_page.h"

#include <algorithm>
#include <cmath>

#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/ui/button_sound.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/events/event_page_ui.h"
#include "game/lobby/events/texts.h"
#include "game/lobby/shop/catalogue.h"

COMPONENT(SupplyBoxPage, Component, box, boxContent, slot, supplyBoxItem, goodsText, itemListPopup,
          OnClick_OpenSupplyBox, OnClick_SupplyBox_Refresh, OnClick_Buy_SupplyBox_Coin, OnClick_SlotMove,
          OnClick_ItemListPopup, OnClick_PercentageButton)
COMPONENT(Popup_SupplyBoxMessageUI, UIBase, messageText)

// ---- the page

// Continues while the player looks at another page.
void SupplyBoxPage::RunOnAnyPage(Routine routine) {
  opening = object().GetInAncestors<Lobby_EventPageUI>()->Run(std::move(routine));
}
void SupplyBoxPage::Enter() {
  // Further clicks while the page is still being entered, or the box is opening, do nothing.
  if (!opening) RunOnAnyPage(Open());
}
Routine SupplyBoxPage::Open() {
  // Both are set up before the request goes out, so that no answer can come unnoticed.
  const Expected box(SupplyBoxItemAck::id), prizes(SupplyBoxFullItemAck::id);
  Send(SupplyBoxEnterReq{GameNet::eventserial});
  if (!co_await InTime([&] { return box && prizes; })) co_return;
  if (supplybox_item_info.empty() || itemListPopup->All().empty()) co_return;  // the player has already been told why
  Hide(itemListPopup);
  object().GetInAncestors<Lobby_EventPageUI>()->PageSetting(Lobby_EventPageUI::SupplyBox);
}
void SupplyBoxPage::Leave() {
  opening.Stop();
  // Comes after the stop, because a stopped animation can no longer show the prize or straighten
  // the box.
  ShowPrize();
  Send(SupplyBoxLeaveReq{GameNet::eventserial});
}
void SupplyBoxPage::Frame() {
  const LobbyUserData& user = UserInfo::User();
  // The exchange stores the new counts and returns the old ones, so the labels are written only
  // when a count has changed.
  if (const std::array now = {user.supplybox_coin, user.supplybox_key}; std::exchange(goods, now) != now)
    for (size_t i = 0; i < goods.size(); ++i) goodsText[i]->SetText(std::to_string(now[i]));
  if (prize && !opening) ShowPrize();  // it arrived while the page was opening
}
// A step of 1 moves the row itself to the left, which brings later cells into view.
void SupplyBoxPage::OnClick_SlotMove(bool isleft) { slot->Step(isleft ? 1 : -1); }

// ---- updates from the server

void SupplyBoxPage::Get_SupplyBox_Item_Info(const std::vector<XQ_SUPPLYBOX_ITEM_INFO>& items) {
  supplybox_item_info = items;
  // The two lists may come in either order. Each one redraws the box, and the second completes it.
  ShowBox();
}
void SupplyBoxPage::Get_SupplyBox_Full_Item_Info(const std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO>& prizes) {
  itemListPopup->Fill(prizes);
  ShowBox();
}
void SupplyBoxPage::ItemRefreshUI(int item_id, int left) {
  // Works on a copy and then fills the list again, so the popup and the box both show the new
  // number. An unknown item changes nothing.
  auto prizes = itemListPopup->All();
  if (auto* prize = FindBy(prizes, &XQ_SUPPLYBOX_FULL_ITEM_INFO::item_id, item_id)) prize->item_count = left;
  Get_SupplyBox_Full_Item_Info(prizes);
}
// The grade of each item and how many are left come from the list of all prizes.
void SupplyBoxPage::ShowBox() {
  std::vector<XQ_SUPPLYBOX_FULL_ITEM_INFO> shown;
  // Keeps the order of the box. An item that the list of prizes does not contain is left out, so
  // the box stays empty until both lists are there.
  for (auto& item : supplybox_item_info)
    if (auto* prize = FindBy(itemListPopup->All(), &XQ_SUPPLYBOX_FULL_ITEM_INFO::item_id, item.item_id))
      shown.push_back(*prize);
  sItemList.Fill(boxContent, supplyBoxItem, shown);
}

// ---- the player's actions

void SupplyBoxPage::OnClick_OpenSupplyBox() {
  if (!UserInfo::User().CanOpenSupplyBox())
    return void(UIManager::OpenUI<Popup_SupplyBoxMessageUI>(Popup_SupplyBoxMessageUI::TooFewKeys));
  if (!opening) RunOnceInLobby("open supply box", RequestPrize());
}
Routine SupplyBoxPage::RequestPrize() {
  const Expected reply(SupplyBoxUseAck::id), arrived(SupplyBoxRewardItemNotice::id);
  Send(SupplyBoxUseReq{GameNet::eventserial});
  // A reply that accepts does not end the wait, since the prize comes in a notice of its own. A
  // refusal does, as no prize will follow.
  co_await WaitPastTimeout([&] { return arrived || (reply && IsRefusal(reply.As<SupplyBoxUseAck>()->result)); });
}
void SupplyBoxPage::Receive_OpenSupplyBox(std::function<void()> show) {
  prize = std::move(show);
  // The end of OpenBox or the next Frame after Open shows it.
  if (opening) return;  // shown afterwards
  if (object().IsShown()) RunOnAnyPage(OpenBox());
  else ShowPrize();
}
Routine SupplyBoxPage::OpenBox() {
  PlayLobbySound("supply_box");  // the lid opens half a second into the sound
  constexpr float duration = .5f;
  for (float time = 0; time < duration; time += float(Time::frame)) {
    const float part = time / duration;
    // The shaking grows with time: halfway it swings up to 1.25 degrees and at the end up to 2.5.
    box->SetLocalAngles({0, 0, 2.5f * part * std::sin(time * 60)});
    // The box first sinks and then stretches: its height is about .975 halfway and 1.1 at the end.
    box->SetLocalScale({1 + .06f * part, 1 - .05f * std::sin(part * 3.14f) + .1f * part * part, 1});
    co_await NextFrame();
  }
  ShowPrize();
}
void SupplyBoxPage::ShowPrize() {
  // Undoes the last pose of the animation, also when Leave has cut it short.
  box->SetLocalAngles({0, 0, 0});
  box->SetLocalScale({1, 1, 1});
  // The callback is cleared before it runs, so a prize is shown once however many callers get
  // here.
  if (const auto show = std::exchange(prize, nullptr)) show();
}
void SupplyBoxPage::OnClick_SupplyBox_Refresh() {
  if (!UserInfo::User().supplybox_coin)
    return void(UIManager::OpenUI<Popup_SupplyBoxMessageUI>(Popup_SupplyBoxMessageUI::NoCoin));
  if (!opening) RunOnceInLobby("refresh supply box", Refresh());
}
Routine SupplyBoxPage::Refresh() {
  const Expected box(SupplyBoxItemAck::id);
  Send(SupplyBoxRefreshReq{GameNet::eventserial});
  // The result may be read only once the message has arrived, so the order of the two tests
  // matters.
  if (!co_await WaitPastTimeout([&] { return bool(box); }) || IsRefusal(box.As<SupplyBoxItemAck>()->result)) co_return;
  slot->Reset();
  for (auto& cell : sItemList) cell->Flash();
}
void SupplyBoxPage::OnClick_Buy_SupplyBox_Coin() {
  UIManager::GetUI<LobbyTopUI>(true)->OpenShop(eCashItemType::SupplyCoin);
}

// ---- the list of everything that boxes can contain

void SupplyBoxPage::OnClick_ItemListPopup(bool on) {
  Show(itemListPopup, on);
  // The list starts at its first tab each time it is opened.
  if (on) itemListPopup->OnClick_ItemList(0);
}
bool SupplyBoxPage::AnswerBackKey() {
  // Has to be read before hiding, or the answer would no longer tell whether the list was open.
  const bool isOpen = itemListPopup->IsLive();
  Hide(itemListPopup);
  return isOpen;
}
void SupplyBoxPage::OnClick_PercentageButton() { UIManager::OpenUI<Popup_PercentagePage>(itemListPopup->All()); }

void Popup_SupplyBoxMessageUI::OnOpen(Reason reason) {
  // Indexed by Reason, so the order here must match that of the enum.
  constexpr int texts[] = {Texts::tooFewKeys, Texts::noSupplyCoin, Texts::tooLittleSpForCoin, Texts::boxNotAvailable};
  messageText->SetText(GetText(texts[reason]));
}
