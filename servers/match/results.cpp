// What a client reports after a match: the wear of its weapons, and its reward.
#include <algorithm>

#include "messages/inventory.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "messages/ranks.h"
#include "servers/match/pay.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

constexpr uint16_t wearPerMatch = 1000;

void ApplyWear(Player& player, XQ_ITEM& item, int32_t wear) {  // same formula as in the client
  item.duration = DurationAfter(item.duration, wear, IsLastMain(player.shared, *player.account, item));
}

void TakeWear(Player& player, const SaveEquipDurationInDbReq& request) {
  for (const Wear& worn : request.items) {
    XQ_ITEM* item = player.account->FindItem(worn.item);
    if (!item || worn.wear > wearPerMatch) return player.Complain("reports wear that is impossible");
    if (worn.wear == wearPerMatch && player.assumedWear.erase(worn.item)) continue;
    ApplyWear(player, *item, worn.wear);
    if (worn.wear == wearPerMatch) player.reportedWear.insert(worn.item);
  }
}

void TakeResult(Player& player, const SaveGamePointInDbReq& claim) {
  Account& account = *player.account;
  const auto result = std::exchange(account.unclaimedResult, {});
  if (!result) return player.Complain("reports the result of a match that it hasn't played");
  ApplyMissingWear(player, result->set);
  const int64_t points = std::clamp<int64_t>(int64_t{claim.checkConstant} - claim.check, 0, result->maxReward.point);
  account.record.Count(claim, *result);
  for (XQ_CHARACTER& character : account.characters.characters) {
    if (character.ig_usn != claim.character) continue;
    character.exp = int32_t(std::min<int64_t>(character.exp + points, rankMaxPoint.back()));
    character.kill += result->kills;
    character.death += result->deaths;
    ++(result->hasWon ? character.win : character.lose);
  }
  Give(player, {.kind = Gift::Sp, .count = std::clamp(claim.sp, 0, result->maxReward.SP)});
}

void IgnoreKeys(Player&, const SupplyBoxKeyReq&) {}  // given for the kills that the servers have counted instead

}  // namespace

void ApplyMissingWear(Player& player, int32_t set) {
  const auto worn = std::exchange(player.reportedWear, {});
  const std::vector<XQ_WARE>& wares = player.account->wares.wares;
  if (player.FightsWithoutClient() || set < 0 || size_t(set) >= wares.size()) return;
  for (const XQ_WARE::Slot slot : {XQ_WARE::Main, XQ_WARE::Second})
    if (XQ_ITEM* item = player.account->FindItem(wares[size_t(set)].iware[slot]); item && !worn.contains(item->iasn)) {
      ApplyWear(player, *item, wearPerMatch);
      player.assumedWear.insert(item->iasn);
    }
}

const Handlers matchResultHandlers = {On<TakeWear>(), On<TakeResult>(), On<IgnoreKeys>()};

}  // namespace servers
