/*
 * Reads the prize tables of the events into plain lists when a Prizes is constructed, and mails
 * single prizes to accounts. The lists keep the order of the rows. Gifts stay names here;
 * PostPrize looks them up in the goods only when it sends one.
 */
#include "servers/events/prizes.h"

#include "messages/battle_pass.h"
#include "servers/base/tables.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

using Row = CsvTable::Row;

// The reward columns are numbered from 0: an ITEM_AMOUNT of 2 reads REWARD0_ITEMNAME and
// REWARD1_ITEMNAME.
PassStep StepIn(const Row& row) {
  PassStep step{row.Int("PASSNUM"), row.Int("RANKNUM"), {}};
  for (int slot = 0; slot < row.Int("ITEM_AMOUNT"); ++slot) {
    const std::string column = "REWARD" + std::to_string(slot) + "_";
    step.rewards.push_back({row.Text(column + "ITEMNAME"), IsFreeReward(slot, row.Text(column + "ITEMID") == "1")});
  }
  return step;
}

BoxPrize BoxPrizeIn(const Row& row) {
  using Info = XQ_SUPPLYBOX_FULL_ITEM_INFO;
  const std::string rating = row.Text("RATING");
  // A rating other than U or R, even an empty one, counts as common.
  return {rating == "U"   ? Info::Top
          : rating == "R" ? Info::Rare
                          : Info::Common,
          row.Int("ITEMID"), row.Text("ITEMCODE"), row.Text("NAME"), row.Int("COUNT")};
}

}  // namespace

Prizes::Prizes(const std::string& contentFolder) {
  // Makes a row handler that appends to the given list, as three tables share the same two
  // columns.
  const auto into = [](std::vector<Prize>& prizes) {
    return [&](const Row& row) { prizes.push_back({row.Int("ITEMID"), row.Text("ITEM_NAME")}); };
  };
  EachRow(contentFolder, "AttendanceItem", into(attendance));
  EachRow(contentFolder, "XMasAttendanceItem", into(season));
  EachRow(contentFolder, "DailyMission", into(missions));
  EachRow(contentFolder, "BattlePassReward", [this](const Row& row) { pass.push_back(StepIn(row)); });
  EachRow(contentFolder, "SupplyBox", [this](const Row& row) { supplyBox.push_back(BoxPrizeIn(row)); });
}

void PostPrize(Shared& shared, Account& account, Letter::Title title, const Prize& prize) {
  const auto gift = shared.goods.FindGift(prize.name);
  // A name that the goods don't know is only journalled: no letter is sent, and the caller doesn't
  // learn of it.
  if (!gift) return shared.journal.Complain("unknown gift: " + prize.name);
  Post(shared, account, {.title = title, .gifts = {*gift}, .item = prize.id, .message = prize.name});
}

}  // namespace servers
