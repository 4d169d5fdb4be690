// Server messages about the supply box.
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/network/handlers.h"
#include "game/common/network/lost_connection.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/events/event_page_ui.h"
#include "game/lobby/possessions/grants.h"
#include "game/lobby/rewards/reward_popup.h"

static Ref<SupplyBoxPage> Page() { return UIManager::GetUI<Lobby_EventPageUI>(true)->supplyBox; }

static void OnCounts(const SupplyCoinKeyCountNotice& notice) {
  // A count above the limit is taken as 0, so that neither the labels nor CanOpenSupplyBox work
  // with it.
  const auto counted = [](uint32_t count) { return count > SupplyCoinKeyCountNotice::most ? 0 : count; };
  UserInfo::MutableUser().supplybox_key = counted(notice.keys);
  UserInfo::MutableUser().supplybox_coin = counted(notice.coins);
  // The page needs both answers: ShowBox joins the two lists, and SupplyBoxPage::Open waits until
  // both have arrived.
  Send(SupplyBoxItemReq{GameNet::eventserial});
  Send(SupplyBoxFullItemReq{GameNet::eventserial});
}
// Results other than these two show no message.
static void TellRefusal(SupplyBoxResult result) {
  if (result == SupplyBoxResult::Refused) OpenTextUI(Texts::notice, Texts::noAnswer);
  if (result == SupplyBoxResult::ConnectionLost)
    OpenTextUI(Texts::notice, Texts::serverHungUp, TextUIType::Netwrok, SessionErrorChecker::BackToTitle);
}
static void OnInside(const SupplyBoxItemAck& reply) {
  if (IsRefusal(reply.result)) return TellRefusal(reply.result);
  // An empty box is treated like a refusal. The page is not called, so it keeps the contents it
  // had.
  if (reply.items.empty()) return TellRefusal(SupplyBoxResult::Refused);
  Page()->Get_SupplyBox_Item_Info(reply.items);
}
static void OnPrizes(const SupplyBoxFullItemAck& reply) {
  if (reply.prizes.empty()) return TellRefusal(SupplyBoxResult::Refused);
  Page()->Get_SupplyBox_Full_Item_Info(reply.prizes);
}
static void OnRefreshed(const SupplyBoxRefreshAck& reply) {
  uint32_t& coins = UserInfo::MutableUser().supplybox_coin;
  // The reply holds the coins spent, not the balance. Limits on both sides keep the unsigned count
  // from wrapping: a negative number takes nothing, and 5 spent with 2 left takes 2.
  coins -= std::min(coins, uint32_t(std::max(reply.coins, 0)));
}
static void OnOpened(const SupplyBoxUseAck& reply) {
  if (IsRefusal(reply.result)) return TellRefusal(reply.result);
  // Here the reply holds the new total, so it replaces the count instead of being subtracted.
  UserInfo::MutableUser().supplybox_key = reply.keys;
}
static void OnLeft(const SupplyBoxUpdateItemCountNotice& notice) { Page()->ItemRefreshUI(notice.item_id, notice.left); }
static void OnPrize(const SupplyBoxRewardItemNotice& notice) {
  using Notice = SupplyBoxRewardItemNotice;
  const auto popup = [] { return UIManager::ShowUI<Popup_RewardResultMessageUI>(); };
  const auto show = [=](const XQ_WEBITEM_DATA& item, uint32_t days, bool isCount) {
    // The popup is created inside the callback, which the page may run only after the box
    // animation. Everything is captured by value, because the notice may be gone by then.
    Page()->Receive_OpenSupplyBox([=] { popup()->Init_WebItem(item, days, isCount); });
  };
  if (auto* item = std::get_if<Notice::Item>(&notice.reward)) {
    // The grant happens at once and only the popup waits, so the player's possessions do not
    // depend on the animation.
    const XQ_ITEM granted = GrantItem(item->serial, item->code, item->timeleft);
    Page()->Receive_OpenSupplyBox([=, days = uint32_t(item->days)] { popup()->Init(granted, days); });
  }
  if (auto* web = std::get_if<Notice::WebItem>(&notice.reward)) {
    // A rented item is shown with its days. A piece passes its number with isCount set, so that it
    // is not taken for a duration.
    if (auto* rented = std::get_if<Notice::WebItem::ForDays>(&web->item))
      show(GrantWebItem(rented->code, rented->timeleft), rented->days, false);
    if (auto* piece = std::get_if<Notice::WebItem::Piece>(&web->item))
      show(GrantCountedItem(piece->code), piece->days, true);
  }
}

const Handlers supplyBoxHandlers(Handlers::Lobby | Handlers::AfterMatch,
                                 {On<OnCounts>(), On<OnInside>(), On<OnPrizes>(), On<OnRefreshed>(), On<OnOpened>(),
                                  On<OnLeft>(), On<OnPrize>()});
