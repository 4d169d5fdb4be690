#pragma once
#include "game/ground/data/singleton.h"
#include "game/lobby/store/phone_store.h"

// What is bought with real money, in the phone's store: the servers look at each receipt and give what was paid, and
// only then the store is told that all is well.
struct IAPManager : MonoSingleTon<IAPManager>, PhoneStore::Listener {
  void InitStoreIAP();  // at each entry of the lobby, until the store has answered
  bool IsInitialized() const { return isReady; }
  std::string GetPrice(const std::string& product) const;  // "" when it isn't for sale
  void Purchase(const std::string& product);
  void PurchaseRecord(const std::string& product);  // the servers have given it
  void PurchaseRefused();

  static std::string ChangePrice(const std::string& price);  // from its first digit on

  void StoreIsReady() override { isReady = true; }
  void Paid(const StorePayment& payment) override;
  void NotPaid(const std::string& product) override;

 private:
  void DeserializeReceipt(const StorePayment& payment);
  void DeserializeReceipt_iOS(const StorePayment& payment);
  void SendBill(const StorePayment& payment);
  Routine SendAgain(StorePayment payment);
  Routine WaitForGoods();
  PhoneStore* store = nullptr;
  bool isReady = false, isProductPending = false, isBuying = false;
};
