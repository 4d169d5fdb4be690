// Receipts from the phone's store. Each can be used once, by the account that has paid.
#include "messages/bills.h"

#include <nlohmann/json.hpp>

#include "messages/shop.h"
#include "servers/base/secrets.h"
#include "servers/events/battle_pass.h"
#include "servers/shop/packages.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

// Looks at nothing but the product's name: the rest of a request could be forged.
bool Deliver(Player& player, const std::string& product) {
  for (int32_t tier = 1; tier <= int32_t(std::size(passProducts)); ++tier) {
    if (product != passProducts[tier - 1]) continue;
    BuyPass(player, tier);
    return true;
  }
  for (auto& [id, offer] : player.shared.goods.offers) {
    if (offer.currency != Currency::RealMoney || StoreProductOf(offer.name) != product) continue;
    if (IsPackage(offer.gift.id)) {
      BeginPackage(player.shared, *player.account, offer.gift.id);
      player.Send(PlatformBuyMonthPackageAck{id});
    } else {
      Give(player, offer.gift);
      player.Send(PlatformBuyMoneyNotice{PlatformBuyMoneyNotice::Cash, player.account->user.cash});
    }
    return true;
  }
  return false;
}

template <class Reply>
Reply Check(Player& player, const std::string& data, const std::string& signature) {
  const PhoneStore& store = *player.shared.phoneStore;
  const auto bill = nlohmann::json::parse(data, nullptr, false);
  const bool isBill = bill.is_object() && bill.contains("orderId") && bill["orderId"].is_string();
  const bool isSigned = isBill && Sign(data, store.key) == signature;
  const auto payment = isSigned ? store.payments.find(bill["orderId"]) : store.payments.end();
  const bool isOwn = payment != store.payments.end() && payment->second.account == player.account->usn;
  if (!isOwn || player.SimulatesRefusal()) return {BillResult::Refused, ""};
  if (payment->second.isGranted) return {BillResult::GrantedBefore, payment->second.product};
  if (!Deliver(player, payment->second.product)) return {BillResult::Refused, ""};
  player.shared.phoneStore.Change().payments[payment->first].isGranted = true;
  return {BillResult::Granted, payment->second.product};
}

void CheckGoogle(Player& player, const PlatformGoogleBillCheckReq& bill) {
  player.Send(Check<PlatformGoogleBillCheckAck>(player, bill.data, bill.signature));
}
void KeepHalf(Player& player, const PlatformAppleBillCheckFirstReq& bill) { player.firstReceiptHalf = bill.half; }
void CheckApple(Player& player, const PlatformAppleBillCheckReq& bill) {
  const std::string whole = std::exchange(player.firstReceiptHalf, {}) + bill.half;
  const size_t end = whole.rfind('}') + 1;  // the signature follows
  player.Send(Check<PlatformAppleBillCheckAck>(player, whole.substr(0, end), whole.substr(end)));
}

}  // namespace

const Handlers billHandlers = {On<CheckGoogle>(), On<KeepHalf>(), On<CheckApple>()};

}  // namespace servers
