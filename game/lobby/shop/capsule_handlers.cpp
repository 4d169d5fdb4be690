// Server messages about the capsule machines.
#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/common/network/lost_connection.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/possessions/grants.h"
#include "game/lobby/rewards/sp_instead.h"
#include "game/lobby/shop/lobby_shop_ui.h"
#include "messages/web_item.h"

static Ref<CapsuleShopUI> Page() { return UIManager::GetUI<LobbyShopUI>(true)->CapsuleShop; }

static void OnMachines(const CapsuleShopTotalItemInfoNotice& notice) {
  Page()->machines = notice.machines;
  if (UIManager::IsOpen<LobbyShopUI>()) Page()->RefreshData();
  else if (IsAwaited<LobbyShopUI>()) UIManager::OpenUI<LobbyShopUI>();
}
static void OnLeft(const CapsuleShopUpdateItemInfoNotice& notice) {
  if (CAPSULE_INFO* machine = FindBy(Page()->machines, &CAPSULE_INFO::capsule_id, uint16_t(notice.machine))) {
    machine->current_capsule_count = notice.current_capsule_count;
    machine->shake_count = notice.shake_count;
    for (const auto& left : notice.prizes)
      for (SUB_CAPSULE_INFO& prize : machine->sub_capsule_info)
        if (prize.cid == left.cid) prize.count = left.count;
  }
  Page()->RefreshData();
}
static void OnCoins(const CapsuleCoinCountNotice& notice) {
  LobbyUserData& user = UserInfo::MutableUser();
  user.salary = notice.salary;
  user.sp_coin = notice.sp_coin;
  user.cash_coin = notice.cash_coin;
  if (const auto shop = UIManager::GetUI<LobbyShopUI>(false)) shop->CapsuleShop->UpdateCoin();
}

static void Grant(const std::monostate&) {}
template <uint8_t kind>
static void Grant(const CAPSULE_RESULT_INFO::Item<kind>& prize) {
  GrantItem(prize.item_serial, prize.item_code, prize.totalDay);
}
template <uint8_t kind>
static void Grant(const CAPSULE_RESULT_INFO::WebItem<kind>& prize) {
  const bool isFirst = prize.web_Type == WebItem::Counted && !UserInfo::User().xq_webitem.Has(prize.web_ID);
  if (prize.web_Type == WebItem::Timed || prize.web_Type == WebItem::Counted)
    GrantWebItem(prize.web_ID, isFirst ? permanentDays : prize.totalDay);
}
static void OnDrawn(const UseCapsuleCoinAck& reply) {
  const std::string instead = SpInsteadText(TakeSpInstead());
  if (reply.result == UseCapsuleCoinAck::ConnectionLost)
    return OpenTextUI(Texts::notice, Texts::serverHungUp, TextUIType::Netwrok, SessionErrorChecker::BackToTitle);
  if (reply.result < 0) return OpenTextUI(Texts::notice, Texts::tryAgain);
  for (const CAPSULE_RESULT_INFO& won : reply.prizes) std::visit([](const auto& prize) { Grant(prize); }, won.prize);
  if (reply.prizes.empty()) return;
  Prize won = Prize::Of(reply.prizes[0]);
  won.instead = instead;
  Page()->Receive(won);
}

const Handlers capsuleHandlers(Handlers::Lobby | Handlers::AfterMatch, {On<OnMachines>(), On<OnLeft>(), On<OnDrawn>()});
const Handlers capsuleCoinHandlers(Handlers::Lobby | Handlers::Match, {On<OnCoins>()});
