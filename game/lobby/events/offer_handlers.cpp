/*
 * Receives the server's messages about discounts and the seasonal event and passes their data to
 * the two popups. Data is stored even while a popup is closed, and drawing is left to the popup.
 * When a claim or an exchange fails, the handler asks for the current state again, so that the
 * display returns to what the server knows.
 */
#include "game/common/network/game_net.h"
#include "game/common/network/handlers.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/events/discount_popup.h"
#include "game/lobby/events/season_popup.h"
#include "game/lobby/events/texts.h"
#include "messages/mail.h"

static void OnDiscounts(const PlatformDiscountItemListAck& reply) {
  auto popup = UIManager::GetUI<Popup_Event>(true);
  popup->itemIdList = ByGroup(reply.items);
  // A closed popup only keeps the list.
  if (popup->object().IsActive()) popup->SetData();
}

// ---- the seasonal event

static Ref<Popup_ExchangeEvent> Season() { return UIManager::GetUI<Popup_ExchangeEvent>(true); }

static void OnDays(const PlatformEventAttendenceInfoAck& reply) {
  // The days are static, so CanClaimToday can use them without an open popup. A popup opened later
  // draws them itself in OnOpen.
  Popup_ExchangeEvent::days = reply.days;
  if (auto season = UIManager::GetOpen<Popup_ExchangeEvent>()) season->AttendanceInit();
}
static void OnDay(const PlatformEventAttendenceRewardAck& reply) {
  if (reply.result != PlatformEventAttendenceRewardAck::Received) {
    OpenTextUI(Texts::notice, Texts::notClaimed);
    return Send(PlatformEventAttendenceInfoReq{});  // it may have been claimed on another device
  }
  Season()->Event_Attendence_Reward_ACK(reply.item);
  Send(PlatformMailCheckReq{});
}
static void OnCoins(const PlatformEventCoinInfoAck& reply) { Season()->Exchange_Object_Info_ACK(reply.coins); }
static void OnNewCoins(const PlatformEventCoinRewardAck& notice) {
  // The balance is the new total, whereas the popup below shows only the coins gained.
  Season()->Exchange_Object_Info_ACK(notice.coins);
  const Ref<UIBase> popup = UIManager::OpenUI({"Popup_WarhorseCoinGet"});
  if (popup) popup->object().Get<Popup_EventItemGet>()->Init(notice.gained);
}
static void OnExchange(const PlatformEventBuyItemAck& reply) {
  // Mail is checked whatever the result of the exchange.
  Send(PlatformMailCheckReq{});
  if (reply.result == PlatformEventBuyItemAck::Bought) return Season()->ShowExchanged();
  PlayLobbySound("too_dear");
  OpenTextUI(Texts::seasonalEvent, Texts::notExchanged);
  // The answer sets the balance again and with it which offers can be bought.
  Send(PlatformEventCoinInfoReq{});
}
static void OnExchanged(const PlatformEventBuyItemCheckAck& notice) { Season()->ExchageComplete(notice.items); }

const Handlers offerHandlers = {On<OnDiscounts>(), On<OnDays>(),     On<OnDay>(),      On<OnCoins>(),
                                On<OnNewCoins>(),  On<OnExchange>(), On<OnExchanged>()};
