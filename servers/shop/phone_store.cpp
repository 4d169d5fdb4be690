#include "servers/shop/phone_store.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "servers/base/secrets.h"
#include "servers/base/web_server.h"
#include "servers/server/shared.h"

namespace servers {

using Json = nlohmann::ordered_json;

namespace {

// Limited, because all payments are written again whenever one changes.
constexpr size_t maxPayments = 1000;

WebAnswer Reply(const Json& json) { return {json.dump(), "application/json; charset=utf-8"}; }

// The format that a phone's store gives to the game. On Apple phones, the payload is a single text that only servers
// parse.
Json Receipt(const PhoneStore& store, const std::string& order, const Payment& payment, bool isApple) {
  const std::string data = Json{{"orderId", order},
                                {"packageName", "saltyard"},
                                {"productId", payment.product},
                                {"purchaseTime", payment.time},
                                {"purchaseState", 0},
                                {"purchaseToken", order}}
                               .dump();
  const std::string signature = Sign(data, store.key);
  const std::string payload = isApple ? data + signature : Json{{"json", data}, {"signature", signature}}.dump();
  return {{"Store", isApple ? "AppleAppStore" : "GooglePlay"}, {"TransactionID", order}, {"Payload", payload}};
}

int32_t AccountIn(const WebRequest& request) { return std::atoi(request["account"].c_str()); }

}  // namespace

void OpenPhoneStore(Shared& shared, WebServer& web) {
  Tracked<PhoneStore>& store = shared.phoneStore;
  if (store->key.empty()) store.Change().key = RandomText(32);
  const auto offered = [&store](const std::string& order, const Payment& payment, const WebRequest& request) {
    return Json{{"product", payment.product},
                {"order", order},
                {"receipt", Receipt(*store, order, payment, request["kind"] == "apple").dump()}};
  };
  web.On("/store/products", "store", "store_products", [&shared](const WebRequest& request) {
    const bool isPhilippines = request["country"] == "1";
    Json products = Json::array();
    for (auto& [id, baht] : shared.goods.storePrices) {
      std::string price = std::to_string(isPhilippines ? baht * 8 / 5 : baht) + ".00";
      if (price.size() > 6) price.insert(price.size() - 6, ",");
      products.push_back({{"id", id}, {"price", (isPhilippines ? "PHP " : "THB ") + price}});
    }
    return Reply(products);
  });
  web.On("/store/buy", "store", "store_buy", [&shared, &store, offered](const WebRequest& request) {
    if (!shared.accounts.Find(AccountIn(request)) || !shared.goods.storePrices.contains(request["product"]))
      return WebAnswer{.body = "no such account or product", .status = 404};
    auto& payments = store.Change().payments;
    if (payments.size() >= maxPayments)
      std::erase_if(payments, [](const auto& one) { return one.second.isGranted && one.second.isFinished; });
    if (payments.size() >= maxPayments)  // otherwise somebody with many open payments could block the store
      payments.erase(std::min_element(payments.begin(), payments.end(), [](const auto& one, const auto& other) {
        return one.second.time < other.second.time;
      }));
    const std::string order = "SIM." + RandomText(10);
    Payment& payment = payments[order];
    payment = {AccountIn(request), request["product"], shared.clock.Now() * 1000};
    return Reply(offered(order, payment, request));
  });
  web.On("/store/unfinished", "store", "store_unfinished", [&store, offered](const WebRequest& request) {
    Json all = Json::array();
    for (auto& [order, payment] : store->payments)
      if (payment.account == AccountIn(request) && !payment.isFinished) all.push_back(offered(order, payment, request));
    return Reply(all);
  });
  web.On("/store/finish", "store", "store_finish", [&store](const WebRequest& request) {
    const auto payment = store->payments.find(request["order"]);
    const bool isKnown = payment != store->payments.end() && payment->second.account == AccountIn(request);
    // Clients finish payments by product, and the player may have another payment for it that hasn't been granted yet.
    if (isKnown && payment->second.isGranted) store.Change().payments[payment->first].isFinished = true;
    return Reply(isKnown);
  });
}

}  // namespace servers
