// Coupon codes. Each account can use a code once.
#include <algorithm>

#include "messages/events.h"
#include "messages/find.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

// Turns a typed coupon code into a posted gift, checking in turn that the code exists, is still
// valid and is new to the account.
struct Coupon {
  const char* code;
  const char* gift;
  int32_t until;  // the last valid day
};
const std::vector<Coupon> coupons = {{"SALTYARD", "Mystery Crate", 99991231},
                                     {"LANTERNS", "Supply Key x2", 99991231},
                                     {"FIRSTCATCH", "1000 SP Coupon", 20251231}};

PlatformCouponUseAck::Result Use(Player& player, const std::string& typed) {
  using enum PlatformCouponUseAck::Result;
  std::string code;
  // Typing " lan terns" gives "LANTERNS", so codes in the table must be in capitals and without
  // spaces.
  for (char letter : typed)
    if (!std::isspace(uint8_t(letter))) code += char(std::toupper(uint8_t(letter)));
  const Coupon* coupon = FindBy(coupons, &Coupon::code, code);
  if (!coupon || player.SimulatesRefusal()) return Unknown;
  // The last day itself still counts: FIRSTCATCH works on 20251231 and has expired on 20260101.
  if (coupon->until < player.shared.clock.Today()) return Expired;
  std::vector<std::string>& used = player.account->events.coupons;
  if (Contains(used, code)) return Used;
  // Stores the cleaned code, so another spelling of it also counts as used.
  used.push_back(code);
  PostPrize(player.shared, *player.account, Letter::Coupon, {0, coupon->gift});
  return Accepted;
}
void UseCoupon(Player& player, const PlatformCouponUseReq& request) {
  player.Send(PlatformCouponUseAck{Use(player, request.code)});
}

}  // namespace

const Handlers couponHandlers = {On<UseCoupon>()};

}  // namespace servers
