#pragma once
#include <algorithm>
#include <cctype>

#include "messages/fields.h"
#include "messages/identifiers.h"

// Purchases in the phone's store. The server checks the receipt and grants the goods; only then does the game confirm
// the purchase to the store.

// Product ID in the store: "900 CASH" becomes cash_900, "PRIVATE DAILY PACKAGE" private_daily_package.
inline std::string StoreProductOf(std::string name) {
  const std::string cash = " CASH";
  if (name.ends_with(cash)) return "cash_" + name.substr(0, name.size() - cash.size());
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return c == ' ' ? '_' : tolower(c); });
  return name;
}
// Products for the tiers 1 to 5.
constexpr const char* passProducts[] = {"battlepass_private", "battlepass_noncom", "battlepass_officer",
                                        "battlepass_fieldofficer", "battlepass_general"};

struct PlatformGoogleBillCheckReq {
  static constexpr auto id = XQ_PLATFORM_GOOGLE_BILL_CHECK_REQ;
  enum Type : int32_t { Cash = 1, Package = 3, Pass = 4 };
  std::string data;  // the signed purchase data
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

enum class BillResult : int32_t { Granted = 1, GrantedBefore = 2, Refused = -1 };  // other values: still pending

struct PlatformGoogleBillCheckAck {
  static constexpr auto id = XQ_PLATFORM_GOOGLE_BILL_CHECK_ACK;
  BillResult result = {};
  std::string product;
  FIELDS(result, product)
};

struct PlatformAppleBillCheckFirstReq {  // for the other store, whose receipts are sent in two halves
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

struct PlatformBuyPackageItemNotice {  // a purchased package, which the client opens immediately
  static constexpr auto id = XQ_PLATFORM_BUY_PAKAGEITEM_NOTICE;
  uint32_t item = 0;
  FIELDS(Skipped<int8_t>(), item, Skipped<int32_t>())
};

struct PlatformBuyMonthPackageAck {  // sent without a request when a monthly package starts
  static constexpr auto id = XQ_PLATFORM_BUY_MONTHPACKAGE_ACK;
  int32_t offer = 0;
  FIELDS(Skipped<int32_t>(), offer)
};
