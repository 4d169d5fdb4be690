/*
 * Shows the seasonal event: a calendar of daily rewards and a shop that takes event coins. The
 * days live in a static list filled by the message handlers, while the offers are read once from a
 * CSV file when the popup is created. Opening redraws the calendar and requests the coin balance,
 * and the answer to that request decides which offers can be bought. A purchase remembers its
 * offer until the server has answered, because the reward popup takes its picture and title from
 * there.
 */
#include "game/lobby/events/season_popup.h"

#include <fmt/format.h>

#include "engine/app/preferences.h"
#include "game/common/data/calendar.h"
#include "game/common/data/limited_sum.h"
#include "game/common/data/opt_out.h"
#include "game/common/network/game_net.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/events/discount_popup.h"
#include "game/lobby/events/texts.h"
#include "game/lobby/rewards/reward_popup.h"
#include "messages/find.h"
#include "messages/price_tag.h"

static constexpr OptOut optOut{"EventPopupOpenCheck", "EventPopupOpenData"};

COMPONENT(EVENTEXCHANGEITEM_INFO, Component, title, price, picture, socksBtnDisable, itemBuyComplete, socksBtns,
          OnClick_Buy)
COMPONENT(Popup_ExchangeEvent, UIBase, pages, selects, content, attendanceItem, coinTextImg, goods, exchangeItem,
          checkOn, OnClick_PageChange, OnClick_PopupOffButton, OnClick_Close)
COMPONENT(Popup_EventItemGet, UIBase, itemText, TextLanguageNum)

void Popup_ExchangeEvent::OnCreate() {
  const auto offers = AssetCache::Load<TextAsset>("CSV/EventShopList");
  // If the file cannot be loaded, the shop has no rows and the calendar still works.
  if (offers) socksItem_Info.Fill(goods, exchangeItem, CsvTable(offers->text).Entries());
}
void Popup_ExchangeEvent::OnOpen() {
  AttendanceInit();
  OnClick_PageChange(0);
  // The flag is the reverse of the check mark: true means that the mark is hidden.
  boxCheck = CheckOpen();
  Show(checkOn, !boxCheck);
}
bool Popup_ExchangeEvent::CheckOpen() { return Preferences::Int(optOut.check) == 1; }
void Popup_ExchangeEvent::OnClick_PageChange(int pageNum) {
  ShowOnly(pages, pageNum);
  ShowOnly(selects, pageNum);
}
void Popup_ExchangeEvent::OnClick_PopupOffButton() {
  boxCheck = !boxCheck;
  Show(checkOn, !boxCheck);
}
void Popup_ExchangeEvent::OnClick_Close() {
  // The choice is saved here and not in OnClick_PopupOffButton, so toggling the box alone stores
  // nothing.
  optOut.Save(boxCheck);
  RequestOffers();
  OnClose();
}

// ---- the calendar

bool Popup_ExchangeEvent::CanClaimToday() {
  // The next day to claim is the first whose number is above the count of claimed days: with a
  // count of 3, days 1 to 3 are skipped and day 4 is tested. An empty list or a finished calendar
  // gives false.
  const auto next = std::find_if(days.begin(), days.end(), [](auto& day) { return day.attend_id > day.attend_count; });
  return next != days.end() && AttendanceItem::CanClaim(*next);
}
void Popup_ExchangeEvent::AttendanceInit() {
  const auto end = std::find_if(days.begin(), days.end(), [](auto& day) { return !day.item_id; });
  // One flag is handed to every row of this fill in turn, so it has to live outside the lambda.
  bool todayIsMarked = false;
  attendanceObjList.Fill(content[0], attendanceItem, std::vector(days.begin(), end),
                         [&](AttendanceItem& item, auto& day) { item.ExchangeEventInit(day, todayIsMarked); });
  for (auto& offer : socksItem_Info) Hide(offer->itemBuyComplete);  // the player may have sold some of them
  // The hidden marks have changed what can be bought. The answer to this request recomputes the
  // buttons in Exchange_Object_Info_ACK.
  Send(PlatformEventCoinInfoReq{});
}
void Popup_ExchangeEvent::ReceiveToday() {
  AskOnceInLobby<PlatformEventAttendenceRewardAck>(PlatformEventAttendenceRewardReq{});
}
void Popup_ExchangeEvent::Event_Attendence_Reward_ACK(int item) {
  // CanClaimToday reads the count and date from whichever day comes next, so every entry is
  // updated and not just the claimed one.
  for (XQ_EVENTATTENDANCE_INFO& day : days) {
    day.last_date = std::to_string(Calendar::Today());
    day.attend_count = LimitedSum(day.attend_count, 1);
  }
  for (auto& day : attendanceObjList) {
    // Comes before the test below, so that the buttons of all days are disabled after a claim.
    day->receiveButton->SetInteractable(false);
    if (day->eventAttendanceInfo.item_id != item) continue;
    day->ReceiveSetting();
    UIManager::ShowUI<Popup_RewardResultMessageUI>()->Init_Season(day->itemImage->sprite, day->itemName, false);
  }
}

// ---- the exchange

void EVENTEXCHANGEITEM_INFO::Init(const CsvTable::Row& offer) {
  const PriceTag tag = PriceTag::Of(offer);
  itemID = tag.id;
  socksBuyAmount = tag.price;
  title->SetText(tag.name);
  price->SetText(std::to_string(tag.price));
  UIBase::ShowPicture(*picture, UIBase::GetShopImage(offer.Text("IMAGE_TYPE"), offer.Text("IMAGE_LOAD_NAME"), true));
}
// The popup handles the purchase because it holds the balance and the remembered offer.
void EVENTEXCHANGEITEM_INFO::OnClick_Buy() { object().GetInAncestors<Popup_ExchangeEvent>()->Buy(*this); }

void Popup_ExchangeEvent::Exchange_Object_Info_ACK(int coins) {
  mySocksAmount = std::max(0, coins);
  // At least two digits: 7 becomes 07, and 123 stays 123. Images beyond the last digit are hidden,
  // so with three images 07 uses the first two.
  const std::string digits = fmt::format("{:02}", mySocksAmount);
  for (size_t i = 0; i < coinTextImg.size(); ++i) {
    Show(coinTextImg[i], i < digits.size());
    if (i < digits.size()) coinTextImg[i]->SetSprite(GetImage(digits[i] - '0', "NumberImage", 0));
  }
  for (auto& offer : socksItem_Info) {
    // The bought mark doubles as the stored state, so it must be set before this runs. A bought
    // offer shows its mark without the overlay for too few coins, but its button is disabled in
    // both cases.
    const bool isBought = offer->itemBuyComplete->IsActive(), isTooExpensive = mySocksAmount < offer->socksBuyAmount;
    Show(offer->socksBtnDisable, isTooExpensive && !isBought);
    offer->socksBtns->SetInteractable(!isTooExpensive && !isBought);
  }
}
void Popup_ExchangeEvent::Buy(EVENTEXCHANGEITEM_INFO& offer) {
  if (mySocksAmount < offer.socksBuyAmount) return OpenTextUI(Texts::seasonalEvent, Texts::tooFewEventCoins);
  // Set before the request, since ShowExchanged is called without any word of which offer it was.
  wanted = &offer;
  AskOnceInLobby<PlatformEventBuyItemAck>(PlatformEventBuyItemReq{wanted->itemID});
}
void Popup_ExchangeEvent::ShowExchanged() {
  // Nothing is shown if no offer has been chosen in this popup.
  if (wanted)
    UIManager::ShowUI<Popup_RewardResultMessageUI>()->Init_Season(wanted->picture->sprite, wanted->title->text, true);
}
void Popup_ExchangeEvent::ExchageComplete(const std::vector<int32_t>& items) {
  // Only adds marks. AttendanceInit is what removes them.
  for (auto& offer : socksItem_Info)
    if (Contains(items, offer->itemID)) Show(offer->itemBuyComplete);
  // The balance is unchanged; this call disables the buttons of the offers just marked.
  Exchange_Object_Info_ACK(mySocksAmount);
}

void Popup_EventItemGet::Init(int count) { itemText->SetText(fmt::format("{} X {}", GetText(TextLanguageNum), count)); }
