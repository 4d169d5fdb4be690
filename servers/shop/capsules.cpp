// The capsule machines. Each player has their own, which is refilled when one of its main prizes has been drawn.
#include "servers/shop/capsules.h"

#include <algorithm>
#include <numeric>

#include "messages/capsules.h"
#include "messages/find.h"
#include "servers/base/random.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

constexpr int price = 2, priceShaken = 3;

using Left = std::vector<int32_t>;  // remaining capsules of each prize, in the table's order

Left Full(const CapsuleMachine& machine) {
  Left left;
  for (const CapsuleMachine::Prize& prize : machine.prizes) left.push_back(prize.count);
  return left;
}
Left& LeftIn(const CapsuleMachine& machine, Account& account) {
  Left& left = account.capsules[machine.id];
  if (left.size() != machine.prizes.size()) left = Full(machine);  // the machine is new, or its table has changed
  return left;
}
int32_t Sum(const Left& left) { return std::accumulate(left.begin(), left.end(), 0); }

// Removes one capsule, all equally likely, and returns the index of its prize.
size_t TakeOut(Left& left) {
  int32_t capsule = RandomBelow(Sum(left));
  size_t prize = 0;
  while (capsule >= left[prize]) capsule -= left[prize++];
  --left[prize];
  return prize;
}
size_t TakeBetterOfTwo(Left& left) {
  const size_t one = TakeOut(left);
  if (Sum(left) == 0) return one;
  const size_t other = TakeOut(left);
  ++left[std::max(one, other)];
  return std::min(one, other);
}

SUB_CAPSULE_INFO Describe(const CapsuleMachine::Prize& prize, int32_t left) {
  const bool isRented = prize.gift.days < permanentDays;
  return {uint8_t(prize.gift.kind == Gift::Item ? 1 : 2), prize.isMain, prize.id,
          uint16_t(isRented ? prize.gift.days : 0), uint16_t(left)};
}
CAPSULE_RESULT_INFO Describe(const Player& player, const Given& given) {
  const uint16_t days = given.gift.days < permanentDays ? uint16_t(given.gift.days) : 0;
  if (given.gift.kind == Gift::Item)
    return {CAPSULE_RESULT_INFO::Item<1>{given.serial, given.gift.code, given.timeleft, days}};
  const WebItem* item = player.shared.goods.FindWebItem(given.gift.id);
  return {CAPSULE_RESULT_INFO::WebItem<2>{item ? uint8_t(item->type) : uint8_t(WebItem::Counted), given.gift.id,
                                          given.timeleft, int16_t(days)}};
}

void TellLeft(Player& player, const CapsuleMachine& machine, const Left& left) {
  CapsuleShopUpdateItemInfoNotice notice{uint8_t(machine.id), uint16_t(Sum(left))};
  for (size_t i = 0; i < left.size(); ++i) notice.prizes.push_back({machine.prizes[i].id, uint16_t(left[i])});
  player.Send(notice);
}
void TellCoins(Player& player) {
  const auto has = [&](Currency currency) { return uint32_t(Has(*player.account, currency)); };
  player.Send(CapsuleCoinCountNotice{player.account->user.salary, has(Currency::SilverCoin), has(Currency::GoldCoin)});
}

void Draw(Player& player, uint16_t id, bool isShaken) {
  const CapsuleMachine* machine = FindBy(player.shared.goods.machines, &CapsuleMachine::id, id);
  const auto coins = machine && machine->takesGold ? Currency::GoldCoin : Currency::SilverCoin;
  if (!machine || player.SimulatesRefusal() || !Pay(*player.account, coins, isShaken ? priceShaken : price))
    return player.Send(UseCapsuleCoinAck{UseCapsuleCoinAck::Refused});
  Left& left = LeftIn(*machine, *player.account);
  const CapsuleMachine::Prize& prize = machine->prizes[isShaken ? TakeBetterOfTwo(left) : TakeOut(left)];
  if (prize.isMain || Sum(left) == 0) left = Full(*machine);
  const Given given = GivePrize(player, prize.gift);
  TellCoins(player);
  player.Send(UseCapsuleCoinAck{UseCapsuleCoinAck::Drawn, 0, {Describe(player, given)}});
  TellLeft(player, *machine, left);
}
void Turn(Player& player, const UseCapsuleCoinReq& request) { Draw(player, request.machine, false); }
void Shake(Player& player, const ShakeCapsuleReq& request) { Draw(player, request.machine, true); }

}  // namespace

void TellMachines(Player& player) {
  CapsuleShopTotalItemInfoNotice notice;
  for (const CapsuleMachine& machine : player.shared.goods.machines) {
    const Left& left = LeftIn(machine, *player.account);
    CAPSULE_INFO& info = notice.machines.emplace_back(CAPSULE_INFO{machine.id, machine.takesGold, uint16_t(Sum(left))});
    for (size_t i = 0; i < left.size(); ++i) info.sub_capsule_info.push_back(Describe(machine.prizes[i], left[i]));
  }
  // The shop opens with the first machine, so those for coins that can be earned by playing come first.
  std::stable_partition(notice.machines.begin(), notice.machines.end(), [](auto& machine) { return !machine.iscash; });
  TellCoins(player);
  player.Send(notice);
}

const Handlers capsuleHandlers = {On<Turn>(), On<Shake>()};

}  // namespace servers
