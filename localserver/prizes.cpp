#include "localserver/prizes.h"

#include <fstream>
#include <iterator>

#include "game/messages/battle_pass.h"
#include "game/messages/csv_table.h"
#include "localserver/giving.h"

namespace localserver {

namespace {

CsvTable Table(const std::string& contentFolder, const std::string& name) {
  std::ifstream file(contentFolder + "/CSV/" + name + ".csv");
  return CsvTable(std::string(std::istreambuf_iterator<char>(file), {}));
}

std::vector<Prize> PrizesIn(const CsvTable& table) {
  std::vector<Prize> prizes;
  for (const CsvTable::Row& row : table.Entries()) prizes.push_back({row.Int("ITEMID"), row.Text("ITEM_NAME")});
  return prizes;
}

std::vector<PassStep> StepsIn(const CsvTable& table) {
  std::vector<PassStep> steps;
  for (const CsvTable::Row& row : table.Entries()) {
    PassStep& step = steps.emplace_back(PassStep{row.Int("PASSNUM"), row.Int("RANKNUM"), {}});
    for (int slot = 0; slot < row.Int("ITEM_AMOUNT"); ++slot) {
      const std::string column = "REWARD" + std::to_string(slot) + "_";
      step.rewards.push_back({row.Text(column + "ITEMNAME"), IsFreeReward(slot, row.Text(column + "ITEMID") == "1")});
    }
  }
  return steps;
}

std::vector<BoxPrize> BoxPrizesIn(const CsvTable& table) {
  using Info = XQ_SUPPLYBOX_FULL_ITEM_INFO;
  std::vector<BoxPrize> prizes;
  for (const CsvTable::Row& row : table.Entries()) {
    const std::string rating = row.Text("RATING");
    prizes.push_back({rating == "U"   ? Info::Top
                      : rating == "R" ? Info::Rare
                                      : Info::Common,
                      row.Int("ITEMID"), row.Text("ITEMCODE"), row.Text("NAME"), row.Int("COUNT")});
  }
  return prizes;
}

}  // namespace

Prizes::Prizes(const std::string& contentFolder)
    : attendance(PrizesIn(Table(contentFolder, "AttendanceItem"))),
      season(PrizesIn(Table(contentFolder, "XMasAttendanceItem"))),
      missions(PrizesIn(Table(contentFolder, "DailyMission"))),
      pass(StepsIn(Table(contentFolder, "BattlePassReward"))),
      supplyBox(BoxPrizesIn(Table(contentFolder, "SupplyBox"))) {}

void PostPrize(World& world, Account& account, Letter::Title title, const Prize& prize) {
  const auto gift = world.goods.FindGift(prize.name);
  if (!gift) return world.journal.Complain("there is no gift named " + prize.name);
  Post(world, account, {.title = title, .gifts = {*gift}, .item = prize.id, .message = prize.name});
}

}  // namespace localserver
