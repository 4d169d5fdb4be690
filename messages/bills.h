#pragma once
#include <algorithm>
#include <cctype>

#include "messages/fields.h"
#include "messages/identifiers.h"

// What was paid in the phone's store: the server looks at the receipt, gives what it was for, and only then the game
// tells the store that all is well.

// "900 CASH" is sold there as cash_900, "PRIVATE DAILY PACKAGE" as private_daily_package.
inline std::string StoreProductOf(std::string name) {
  const std::string cash = " CASH";
  if (name.ends_with(cash)) return "cash_" + name.substr(0, name.size() - cash.size());
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return c == ' ' ? '_' : tolower(c); });
  return name;
}
// For the tiers 1 to 5.
constexpr const char* passProducts[] = {"battlepass_private", "battlepass_noncom", "battlepass_officer",
                                        "battlepass_fieldofficer", "battlepass_general"};

struct PlatformGoogleBillCheckReq {
  static constexpr auto id = XQ_PLATFORM_GOOGLE_BILL_CHECK_REQ;
  enum Type : int32_t { Cash = 1, Package = 3, Pass = 4 };
  std::string data;  // what was signed
  std::string signature;
  int32_t month = 0;
  int32_t one = 1;
  int32_t country = 0, countryAgain = 0;
  std::string purchaseTime;
  std::string product;
  int32_t itemID = 0;
  std::string price;
  int32_t zero = 0;
  std::string order;
  int32_t itemType = 0;
  FIELDS(Secret(data), Secret(signature), month, one, country, countryAgain, purchaseTime, product, itemID, price, zero,
         order, itemType)
};

enum class BillResult : int32_t { Granted = 1, GrantedBefore = 2, Refused = -1 };  // any other: not yet

struct PlatformGoogleBillCheckAck {
  static constexpr auto id = XQ_PLATFORM_GOOGLE_BILL_CHECK_ACK;
  BillResult result = {};
  std::string product;
  FIELDS(result, product)
};

struct PlatformAppleBillCheckFirstReq {  // a receipt of the other kind of store comes in two halves
  static constexpr auto id = XQ_PLATFORM_APPLE_BILL_CHECK_FIRST_REQ;
  std::string half;
  FIELDS(Secret(half))
};

struct PlatformAppleBillCheckReq {
  static constexpr auto id = XQ_PLATFORM_APPLE_BILL_CHECK_REQ;
  std::string half;
  FIELDS(Secret(half))
};

struct PlatformAppleBillCheckAck {
  static constexpr auto id = XQ_PLATFORM_APPLE_BILL_CHECK_ACK;
  BillResult result = {};
  std::string product;
  FIELDS(result, product)
};

struct PlatformBuyPackageItemNotice {  // to be opened at once
  static constexpr auto id = XQ_PLATFORM_BUY_PAKAGEITEM_NOTICE;
  uint32_t item = 0;
  FIELDS(Skipped<int8_t>(), item, Skipped<int32_t>())
};

struct PlatformBuyMonthPackageAck {  // comes by itself: the package runs
  static constexpr auto id = XQ_PLATFORM_BUY_MONTHPACKAGE_ACK;
  int32_t offer = 0;
  FIELDS(Skipped<int32_t>(), offer)
};
