// Server messages about purchases with real money.
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/store/iap_manager.h"
#include "messages/bills.h"
#include "messages/inventory.h"
#include "messages/lobby.h"
#include "messages/mail.h"
#include "messages/sign_in.h"

struct Popup_Info;

static void Take(BillResult result, const std::string& product) {
  if (result == BillResult::Granted || result == BillResult::GrantedBefore)
    IAPManager::Instance()->PurchaseRecord(product);
  if (result == BillResult::Refused) IAPManager::Instance()->PurchaseRefused();
}
static void OnGoogle(const PlatformGoogleBillCheckAck& reply) { Take(reply.result, reply.product); }
static void OnApple(const PlatformAppleBillCheckAck& reply) { Take(reply.result, reply.product); }

// Opens a package as soon as it has been paid for.
static Routine OpenPackage(uint16_t item) {
  const auto opened = co_await Ask<SetItemAttributeAck>(SetItemAttributeReq{item, "1003"});
  if (!opened) co_return;
  Send(PlatformMailCheckReq{});
  UIManager::CloseUI<Popup_Info>();
  OpenTextUI(Texts::package, opened->result == SetItemAttributeAck::Done ? Texts::bought : Texts::notBought);
}
static void OnPackage(const PlatformBuyPackageItemNotice& notice) { RunInLobby(OpenPackage(uint16_t(notice.item))); }
static void OnMonthPackage(const PlatformBuyMonthPackageAck& notice) {
  UIManager::CloseUI<Popup_Info>();
  OpenTextUI(Texts::package, Texts::bought);
  Send(PlatformCheckExistMonthPackageReq{notice.offer});
  Send(PlatformMailCheckReq{});
}

const Handlers billHandlers(Handlers::Lobby | Handlers::AfterMatch,
                            {On<OnGoogle>(), On<OnApple>(), On<OnPackage>(), On<OnMonthPackage>()});
