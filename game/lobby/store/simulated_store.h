#pragma once
#include "engine/ui/widgets.h"
#include "engine/web/web.h"
#include "game/common/platform/phone_window.h"
#include "game/lobby/store/phone_store.h"

// A store without real payments, for machines that have no other. The local servers keep its records.
struct SimulatedStore : Component, PhoneStore {
  void Open(Listener& to) override;
  const StoreProduct* Find(const std::string& product) const override;
  bool HasReceipt(const std::string& product) const override;
  void Buy(const std::string& product) override;
  void Finish(const std::string& product) override;

 private:
  Routine Load();
  bool Offer(const std::vector<StorePayment>& payments);  // false if there was nothing new
  Routine Sell(std::string product);
  Routine ReportFinished(std::string order);
  Listener* listener = nullptr;
  std::vector<StoreProduct> products;
  std::vector<StorePayment> unfinished;
  RoutineHandle loading;
};

// The store's payment window.
struct StoreWindow : PhoneWindow {
  Ref<Label> name, price;
};
