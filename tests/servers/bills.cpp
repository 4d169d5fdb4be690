#include "messages/bills.h"

#include <gtest/gtest.h>

#include <cmath>
#include <nlohmann/json.hpp>

#include "recording_player.h"
#include "servers/base/secrets.h"

using namespace servers;

struct Bills : testing::Test, ServerWithPlayer {
  std::string Pay(const std::string& order, const std::string& product) { return Pay(account, order, product); }
  std::string Pay(const Account& payer, const std::string& order, const std::string& product) {
    shared.phoneStore.Change().payments[order] = {payer.usn, product};
    return nlohmann::json{{"orderId", order}}.dump();
  }
  std::string Signed(const std::string& text) { return Sign(text, shared.phoneStore->key); }
  BillResult Show(const std::string& data, const std::string& signature) {
    return Ask<PlatformGoogleBillCheckAck>(PlatformGoogleBillCheckReq{.data = data, .signature = signature}).result;
  }
};

TEST_F(Bills, GrantOneProductOnce) {
  const int32_t before = account.user.cash;
  const std::string bill = Pay("1", "cash_900"), other = Pay("2", "cash_70000"), odd = Pay("3", "moon"),
                    foreign = Pay(shared.accounts.ByName("veteran"), "4", "cash_900");
  const std::string signature = Signed(bill);
  const std::string unknown = R"({"orderId":"7"})";
  const struct {
    std::string data, signature;
    BillResult result;
    int32_t cash;
  } cases[] = {{bill, "", BillResult::Refused, 0},
               {other, signature, BillResult::Refused, 0},
               {"rubbish", Signed("rubbish"), BillResult::Refused, 0},
               {R"({"orderId":1})", Signed(R"({"orderId":1})"), BillResult::Refused, 0},
               {unknown, Signed(unknown), BillResult::Refused, 0},
               {odd, Signed(odd), BillResult::Refused, 0},
               {foreign, Signed(foreign), BillResult::Refused, 0},
               {bill, signature, BillResult::Granted, 900},
               {bill, signature, BillResult::GrantedBefore, 900}};
  for (auto& one : cases) {
    EXPECT_EQ(Show(one.data, one.signature), one.result) << one.data;
    EXPECT_EQ(account.user.cash - before, one.cash) << one.data;
  }
}

TEST_F(Bills, ArriveInTwoHalvesFromTheOtherKindOfStore) {
  const std::string bill = Pay("1", "battlepass_officer"), whole = bill + Signed(bill);
  for (size_t half : {whole.size() / 2, size_t(0), size_t(3)}) {
    shared.phoneStore.Change().payments["1"].isGranted = false;
    server.Ask(*player, PlatformAppleBillCheckFirstReq{whole.substr(0, half)});
    const auto reply = Ask<PlatformAppleBillCheckAck>(PlatformAppleBillCheckReq{whole.substr(half)});
    EXPECT_EQ(reply.result, BillResult::Granted);
    EXPECT_EQ(reply.product, "battlepass_officer");
  }
  EXPECT_EQ(account.events.pass.bought, std::vector<int32_t>{3});
  EXPECT_EQ(Ask<PlatformAppleBillCheckAck>(PlatformAppleBillCheckReq{"{}"}).result, BillResult::Refused);
}
