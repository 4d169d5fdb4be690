/*
 * Reads the table of rewards once into a flat list, then judges a reward by combining it with the
 * rows received for the player. The two are joined by position: a reward's row is an index into
 * battlePassInfo, so both must keep the same order. Whether something waits to be claimed follows
 * from the state of the single rewards.
 */
#include "game/lobby/events/battle_pass.h"

#include <algorithm>

#include "game/common/data/csv_manager.h"
#include "game/common/data/user_info.h"

static std::vector<BattlePass::Reward> ReadRewards() {
  constexpr int maxRewards = 5;
  constexpr const char *free = "1", *best = "3";
  std::vector<BattlePass::Reward> all;
  const CsvTable* table = CSVManager::Instance().Table(CSVList::BattlePassReward);
  size_t rowWithRewards = 0;
  for (const CsvTable::Row& row : table ? table->Entries() : std::vector<CsvTable::Row>()) {
    const int count = std::min(row.Int("ITEM_AMOUNT"), maxRewards);
    for (int slot = 0; slot < count; ++slot) {
      const std::string column = "REWARD" + std::to_string(slot) + "_", mark = row.Text(column + "ITEMID");
      // Slots 1 and 4 count as pass rewards whatever their mark, slots 2 and 3 unless marked "1",
      // slot 0 not at all. A best reward must be in slot 3 or 4.
      all.push_back({.tier = row.Int("PASSNUM"),
                     .rank = row.Int("RANKNUM"),
                     .row = rowWithRewards,
                     .slot = slot,
                     .usePass = slot == 1 || slot == 4 || (slot > 1 && mark != free),
                     .isFree = IsFreeReward(slot, mark == free),
                     .isBest = slot > 2 && mark == best,
                     .name = row.Text(column + "ITEMNAME"),
                     .picture = row.Text(column + "IMAGENAME")});
    }
    // Table rows without rewards get no number: if the second of three rows is empty, the first
    // and third become 0 and 1.
    if (count > 0) ++rowWithRewards;
  }
  return all;
}
const std::vector<BattlePass::Reward>& BattlePass::Rewards() {
  static const std::vector<Reward> all = ReadRewards();
  return all;
}

BattlePass::State BattlePass::StateOf(const Reward& reward) const {
  // Before the rows arrive, everything is locked; this also keeps the index in range.
  if (reward.row >= battlePassInfo.size()) return Locked;
  const BattlePassInfo& info = battlePassInfo[reward.row];
  const int state = info.rewards[size_t(reward.slot)];
  const bool isBought = info.m_nIsPay == 1;
  if (!isBought && (!reward.isFree || state == BattlePassInfo::notFree)) return Locked;
  // Tested before the rank, so a received reward stays received whatever the rank is now.
  if (state == BattlePassInfo::received) return Received;
  return UserInfo::User().rank < reward.rank ? Locked : ToClaim;
}
bool BattlePass::IsBought(int tier) const {
  // The last reward's row ends the part that belongs to the table. Rows of the SP passes come
  // after it and mustn't count here, even with the same type.
  const size_t rows = Rewards().empty() ? 0 : Rewards().back().row + 1;
  return std::any_of(battlePassInfo.begin(), battlePassInfo.begin() + long(std::min(rows, battlePassInfo.size())),
                     [tier](auto& info) { return info.type == tier && info.m_nIsPay == 1; });
}
bool BattlePass::HasUnclaimed() const {
  return std::any_of(Rewards().begin(), Rewards().end(), [this](auto& one) { return StateOf(one) == ToClaim; });
}
BattlePass& BattlePass::OfPlayer() {
  static BattlePass ofPlayer;
  return ofPlayer;
}
