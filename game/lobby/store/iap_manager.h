#pragma once
#include "game/common/data/singleton.h"
#include "game/lobby/store/phone_store.h"

// Purchases with real money in the phone's store. The servers check each receipt and grant the product; only then is
// the purchase finished in the store.
struct IAPManager : MonoSingleTon<IAPManager>, PhoneStore::Listener {
  void InitStoreIAP();  // called after each sign-in, then whenever the lobby opens until the store has replied
  bool IsInitialized() const { return isReady; }
  std::string GetPrice(const std::string& product) const;  // "" if it isn't for sale
  void Purchase(const std::string& product);
  void PurchaseRecord(const std::string& product);  // the servers have granted it
  void PurchaseRefused();
  void RestorePurchase();                              // claims unfinished payments again; only on iPhones
  bool HadPurchase(const std::string& product) const;  // paid, but not yet granted

  static std::string ChangePrice(const std::string& price);  // removes everything before the first digit

  void StoreIsReady() override { isReady = true; }
  void Paid(const StorePayment& payment) override;
  void NotPaid(const std::string& product) override;

 private:
  void DeserializeReceipt(const StorePayment& payment);
  void DeserializeReceipt_iOS(const StorePayment& payment);
  void SendBill(const StorePayment& payment);
  Routine Claim(StorePayment payment);
  Routine WaitForGoods();
  PhoneStore* store = nullptr;
  bool isReady = false, isProductPending = false, isBuying = false;
};
