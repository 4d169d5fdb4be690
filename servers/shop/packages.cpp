#include "servers/shop/packages.h"

#include "servers/shop/transactions.h"

namespace servers {

namespace {
// The shop says what is inside (texts 6050 and 6051).
Letter LetterOf(uint32_t item, const Goods& goods) {
  Letter letter{.title = Letter::DailyPackage, .item = int32_t(item)};
  const int times = item == 4302 ? 2 : 1;  // the expensive one has everything twice
  for (int i = 0; i < times; ++i)
    for (const char* name : {"1000 SP Coupon", "Supply Key x2"})
      if (const auto gift = goods.FindGift(name)) letter.gifts.push_back(*gift);
  return letter;
}
}  // namespace

void BeginPackage(Shared& shared, Account& account, uint32_t item) {
  constexpr int32_t days = 30;
  Package& package = account.packages[item];
  if (package.left == 0) package.next = shared.clock.Day();
  package.left += days;
  PostPackages(shared, account);
}

void PostPackages(Shared& shared, Account& account) {
  for (auto& [item, package] : account.packages)
    for (; package.left > 0 && package.next <= shared.clock.Day(); ++package.next, --package.left)
      Post(shared, account, LetterOf(item, shared.goods));
}

bool RunsPackage(const Account& account, uint32_t item) {
  const auto found = account.packages.find(item);
  return found != account.packages.end() && found->second.left > 0;
}

}  // namespace servers
