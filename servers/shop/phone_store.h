// Simulates a phone's store: products cost nothing, and receipts are signed like real ones.
#pragma once
#include <map>
#include <string>

#include "messages/fields.h"

namespace servers {

class WebServer;
struct Shared;

struct Payment {
  int32_t account = 0;  // usn
  std::string product;
  int64_t time = 0;         // milliseconds since 1970
  bool isGranted = false;   // the account has received the product
  bool isFinished = false;  // the client has confirmed that to the store
  FIELDS(account, product, time, isGranted, isFinished)
};

struct PhoneStore {
  std::string key;                          // for signatures
  std::map<std::string, Payment> payments;  // by order number
  FIELDS(key, payments)
};

void OpenPhoneStore(Shared& shared, WebServer& web);

}  // namespace servers
