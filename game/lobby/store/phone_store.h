#pragma once
#include <string>
#include <vector>

// Interface to a phone's store. A real store is another implementation of it.
struct StoreProduct {
  std::string id;
  std::string price;  // as displayed: "THB 35.00"
};
struct StorePayment {
  std::string product, order;
  std::string receipt;  // JSON; "Payload" has the store's own format
};

struct PhoneStore {
  struct Listener {
    virtual void StoreIsReady() = 0;
    virtual void Paid(const StorePayment& payment) = 0;  // also called for unfinished payments when the store opens
    virtual void NotPaid(const std::string& product) = 0;

   protected:
    ~Listener() = default;
  };
  virtual void Open(Listener& listener) = 0;
  virtual const StoreProduct* Find(const std::string& product) const = 0;  // null if it isn't for sale
  virtual bool HasReceipt(const std::string& product) const = 0;           // of an unfinished payment
  virtual void Buy(const std::string& product) = 0;
  virtual void Finish(const std::string& product) = 0;  // the player has received it

 protected:
  ~PhoneStore() = default;
};
