// What the servers say of bills.
#include "game/data/texts.h"
#include "game/data/user_info.h"
#include "game/lobby/bar.h"
#include "game/messages/bills.h"
#include "game/messages/inventory.h"
#include "game/messages/lobby.h"
#include "game/messages/mail.h"
#include "game/messages/sign_in.h"
#include "game/network/ask.h"
#include "game/store/iap_manager.h"

static void Take(BillResult result, const std::string& product) {
  if (result == BillResult::Granted || result == BillResult::GrantedBefore)
    IAPManager::Instance()->PurchaseRecord(product);
  if (result == BillResult::Refused) IAPManager::Instance()->PurchaseRefused();
}
static void OnGoogle(const PlatformGoogleBillCheckAck& reply) { Take(reply.result, reply.product); }
static void OnApple(const PlatformAppleBillCheckAck& reply) { Take(reply.result, reply.product); }

// What has been paid is opened at once.
static Routine OpenPackage(uint16_t item) {
  const auto opened = co_await Ask<SetItemAttributeAck>(SetItemAttributeReq{item, "1003"});
  if (!opened) co_return;
  UIManager::CloseUI(eUItype::Popup_Info);
  OpenTextUI(Texts::package, opened->result == SetItemAttributeAck::Done ? Texts::bought : Texts::notBought);
}
static void OnPackage(const PlatformBuyPackageItemNotice& notice) { RunInLobby(OpenPackage(uint16_t(notice.item))); }
static void OnMonthPackage(const PlatformBuyMonthPackageAck& notice) {
  UIManager::CloseUI(eUItype::Popup_Info);
  OpenTextUI(Texts::package, Texts::bought);
  Send(PlatformCheckExistMonthPackageReq{notice.offer});
  Send(PlatformMailCheckReq{});
}

const Handlers billHandlers = {On<OnGoogle>(), On<OnApple>(), On<OnPackage>(), On<OnMonthPackage>()};
