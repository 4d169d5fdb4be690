// Stands in for the store of a phone: it sells for money that nobody pays, and its receipts are signed as a real one's.
#pragma once
#include <map>
#include <string>

#include "messages/fields.h"

namespace servers {

class WebServer;
struct Shared;

struct Payment {
  std::string device, product;
  int64_t time = 0;         // milliseconds since 1970
  bool isGranted = false;   // somebody has got what it was for
  bool isFinished = false;  // his game has told the store that it gave what was paid
  FIELDS(device, product, time, isGranted, isFinished)
};

struct PhoneStore {
  std::string key;                          // of the signatures
  std::map<std::string, Payment> payments;  // by their order numbers
  FIELDS(key, payments)

  void Open(Shared& shared, WebServer& web);
};

}  // namespace servers
