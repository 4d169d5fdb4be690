#include "game/lobby/store/simulated_store.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/app/settings.h"
#include "game/common/data/user_info.h"
#include "game/common/platform/java_plugin.h"
#include "game/common/ui/ui_manager.h"
#include "messages/find.h"

COMPONENT(SimulatedStore, Component)
COMPONENT(StoreWindow, PhoneWindow, name, price)

using Json = nlohmann::json;
static const Setting storeUrl{"store_url", "https://127.0.0.1:27932/store", "URL of the simulated store"};

static WebRequest Ask(const std::string& path, const std::string& parameters = "") {
  return Web::Get(fmt::format("{}/{}?account={}&kind={}{}", storeUrl.Text(), path, UserInfo::User().my_usn,
                              JavaPlugin::IsIPhone() ? "apple" : "google", parameters));
}
static Json JsonOf(const WebRequest& request) {
  return request.Failed() ? Json() : Json::parse(request.Text(), nullptr, false);
}
static std::string Text(const Json& in, const char* key) {
  const auto found = in.find(key);
  return found != in.end() && found->is_string() ? found->get<std::string>() : "";
}
static std::vector<StorePayment> PaymentsIn(const Json& list) {
  std::vector<StorePayment> payments;
  if (list.is_array())
    for (const Json& one : list)
      if (const std::string order = Text(one, "order"); !order.empty())
        payments.push_back({Text(one, "product"), order, Text(one, "receipt")});
  return payments;
}

void SimulatedStore::Open(Listener& to) {
  listener = &to;
  if (!loading) loading = Run(Load());
}
Routine SimulatedStore::Load() {
  const WebRequest offered = Ask("products", fmt::format("&country={}", int(JavaPlugin::Instance().CountryType)));
  const WebRequest paid = Ask("unfinished");
  co_await Until([&] { return offered.IsDone() && paid.IsDone(); });
  const Json all = JsonOf(offered), payments = JsonOf(paid);
  if (!all.is_array() || !payments.is_array()) co_return;  // the next visit to the lobby tries again
  products.clear();
  for (const Json& one : all) products.push_back({Text(one, "id"), Text(one, "price")});
  listener->StoreIsReady();
  unfinished.clear();  // they may belong to another account, or the server hasn't received their bills
  Offer(PaymentsIn(payments));
}
bool SimulatedStore::Offer(const std::vector<StorePayment>& payments) {
  bool isNew = false;
  for (const StorePayment& payment : payments) {
    if (FindBy(unfinished, &StorePayment::order, payment.order)) continue;
    isNew = true;
    unfinished.push_back(payment);
    listener->Paid(payment);
  }
  return isNew;
}
const StoreProduct* SimulatedStore::Find(const std::string& product) const {
  return FindBy(products, &StoreProduct::id, product);
}
bool SimulatedStore::HasReceipt(const std::string& product) const {
  return FindBy(unfinished, &StorePayment::product, product);
}

void SimulatedStore::Buy(const std::string& product) { Run(Sell(product)); }
Routine SimulatedStore::Sell(std::string product) {
  const Ref<StoreWindow> window = PhoneWindow::Open<StoreWindow>("Core/StoreWindow");
  std::string name = product;
  std::replace(name.begin(), name.end(), '_', ' ');
  window->name->SetText(name);
  window->price->SetText(Find(product)->price);
  if (co_await PhoneWindow::Answered(window) != PhoneWindow::Yes) co_return listener->NotPaid(product);

  const WebRequest sale = Ask("buy", "&product=" + Web::Escape(product));
  co_await Until([&] { return sale.IsDone(); });
  if (Offer(PaymentsIn(Json::array({JsonOf(sale)})))) co_return;
  const WebRequest paid = Ask("unfinished");  // perhaps only the reply got lost
  co_await Until([&] { return paid.IsDone(); });
  if (!Offer(PaymentsIn(JsonOf(paid)))) listener->NotPaid(product);
}

void SimulatedStore::Finish(const std::string& product) {
  for (const StorePayment& payment : unfinished)
    if (payment.product == product) Run(ReportFinished(payment.order));
  std::erase_if(unfinished, [&](const StorePayment& payment) { return payment.product == product; });
}
Routine SimulatedStore::ReportFinished(std::string order) {
  const WebRequest request = Ask("finish", "&order=" + Web::Escape(order));
  co_await Until([&] { return request.IsDone(); });
}
