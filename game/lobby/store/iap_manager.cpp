#include "game/lobby/store/iap_manager.h"

#include <ctime>
#include <nlohmann/json.hpp>

#include "engine/app/settings.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/platform/analytics.h"
#include "game/common/platform/java_plugin.h"
#include "game/common/scenes/util.h"
#include "game/lobby/common/network_lobby.h"
#include "game/lobby/common/news.h"
#include "game/lobby/store/simulated_store.h"
#include "messages/bills.h"

COMPONENT(IAPManager, Component)

using Json = nlohmann::ordered_json;
static const Setting unreadableSignature{"unreadable_bill_signature", "unreadablebillxx",
                                         "sent to the servers instead of an unreadable signature"};

void IAPManager::InitStoreIAP() {
  isReady = false;
  if (!store) store = object().Add<SimulatedStore>();
  store->Open(*this);
}
std::string IAPManager::GetPrice(const std::string& product) const {
  const StoreProduct* found = isReady ? store->Find(product) : nullptr;
  return found ? found->price : "";
}
std::string IAPManager::ChangePrice(const std::string& price) {
  const size_t digit = price.find_first_of("0123456789");
  return digit == price.npos ? price : price.substr(digit);
}
void IAPManager::Purchase(const std::string& product) {
  if (isBuying) return;
  if (GetPrice(product).empty()) {  // the store hasn't replied, or doesn't sell it
    InitStoreIAP();
    return OpenTextUI(Texts::notice, Texts::noAnswer);
  }
  isBuying = true;
  store->Buy(product);
}
void IAPManager::NotPaid(const std::string&) {
  isBuying = false;
  TellInLobby(Texts::shop, Texts::notBought);  // stores can take minutes
}

// ---- bills

void IAPManager::Paid(const StorePayment& payment) {
  const bool isAwaited = std::exchange(isBuying, false);
  const Json receipt = Json::parse(payment.receipt, nullptr, false);
  if (!receipt.is_object() || !receipt.contains("Payload") || !receipt["Payload"].is_string()) return;  // forged
  const std::string price = GetPrice(payment.product);
  Analytics::LogEvent("transaction", {{"product", payment.product},
                                      {"price", ChangePrice(price)},
                                      {"currency", price.substr(0, price.find(' '))},
                                      {"order", payment.order}});
  isProductPending = true;
  Run(Claim(payment));
  if (isAwaited && Util::IsInLobby()) Run(WaitForGoods());
}
Routine IAPManager::WaitForGoods() {
  co_await InTime([this] { return !isProductPending || !Util::IsInLobby(); }, Texts::mayStillCome);
}
void IAPManager::SendBill(const StorePayment& payment) {
  if (JavaPlugin::IsIPhone()) DeserializeReceipt_iOS(payment);
  else DeserializeReceipt(payment);
}
// Sends the bill until there is a reply.
Routine IAPManager::Claim(StorePayment payment) {
  constexpr int maxTries = 3;
  const int account = UserInfo::User().my_usn;
  for (int i = 0; i < maxTries; ++i) {
    if (Network_Lobby::IsChangingServer()) {  // the reply would get lost
      co_await Until([] { return !Network_Lobby::IsChangingServer(); });
      if (!Network_Lobby::hasChangedServer) co_return;  // the next sign-in resumes the purchase
    }
    SendBill(payment);
    co_await Seconds(10);
    if (!isProductPending || UserInfo::User().my_usn != account) co_return;
  }
}

// Sets the product's type and its id in the shop's tables; a pass needs no id.
static void NameGoods(PlatformGoogleBillCheckReq& bill) {
  using Bill = PlatformGoogleBillCheckReq;
  const bool isCash = bill.product.starts_with("cash");
  bill.itemType = isCash ? Bill::Cash : bill.product.starts_with("battlepass") ? Bill::Pass : Bill::Package;
  if (bill.itemType == Bill::Pass) return;
  const CsvTable* goods = CSVManager::Instance().Table(isCash ? CSVList::CashShopList : CSVList::ItemShopList);
  for (size_t i = 0; goods && i < goods->Rows(); ++i)
    if (StoreProductOf(goods->At(i).Text("NAME")) == bill.product) bill.itemID = goods->At(i).Int("ITEMID");
}
void IAPManager::DeserializeReceipt(const StorePayment& payment) {
  PlatformGoogleBillCheckReq bill;
  bill.product = payment.product;
  bill.country = bill.countryAgain = int(JavaPlugin::Instance().CountryType);
  bill.price = ChangePrice(GetPrice(payment.product));
  const std::time_t now = std::time(nullptr);
  bill.month = std::localtime(&now)->tm_mon + 1;
  NameGoods(bill);
  try {
    const Json payload = Json::parse(Json::parse(payment.receipt).at("Payload").get<std::string>());
    bill.signature = payload.at("signature");
    const Json data = Json::parse(payload.at("json").get<std::string>());
    bill.data = data.dump();
    bill.order = data.at("orderId");
    for (const char* required : {"packageName", "purchaseState", "purchaseToken"}) data.at(required);
    bill.purchaseTime = std::to_string(data.at("purchaseTime").get_ref<const Json::number_integer_t&>());
  } catch (const Json::exception& wrong) {  // the server decides
    bill.data = wrong.what();
    bill.signature = unreadableSignature.Text();
    bill.purchaseTime = "";
  }
  Send(bill);
}
void IAPManager::DeserializeReceipt_iOS(const StorePayment& payment) {
  const Json receipt = Json::parse(payment.receipt, nullptr, false);
  const std::string payload = receipt.at("Payload").get<std::string>();
  const size_t half = payload.size() / 2;
  Send(PlatformAppleBillCheckFirstReq{payload.substr(0, half)});
  Send(PlatformAppleBillCheckReq{payload.substr(half)});
}

void IAPManager::PurchaseRecord(const std::string& product) {
  isProductPending = false;
  if (store) store->Finish(product);
}
void IAPManager::PurchaseRefused() {
  isProductPending = false;
  OpenTextUI(Texts::purchase, Texts::notBought);
}
void IAPManager::RestorePurchase() {
  if (isReady && JavaPlugin::IsIPhone()) store->Open(*this);
}
bool IAPManager::HadPurchase(const std::string& product) const { return isReady && store->HasReceipt(product); }
