#pragma once
#include <string>
#include <vector>

// What the game needs of a phone's store. A real one is another class behind this.
struct StoreProduct {
  std::string id;
  std::string price;  // as players read it: "THB 35.00"
};
struct StorePayment {
  std::string product, order;
  std::string receipt;  // JSON, in which "Payload" is the store's own
};

struct PhoneStore {
  struct Listener {
    virtual void StoreIsReady() = 0;
    virtual void Paid(const StorePayment& payment) = 0;  // also for what was never finished, at each start
    virtual void NotPaid(const std::string& product) = 0;

   protected:
    ~Listener() = default;
  };
  virtual void Open(Listener& listener) = 0;
  virtual const StoreProduct* Find(const std::string& product) const = 0;  // none: it is not for sale
  virtual void Buy(const std::string& product) = 0;
  virtual void Finish(const std::string& product) = 0;  // the player has got it

 protected:
  ~PhoneStore() = default;
};
