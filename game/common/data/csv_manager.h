#pragma once
#include <limits>
#include <memory>

#include "game/common/data/singleton.h"
#include "messages/csv_table.h"

// The built-in data tables ("CSV/<name>"), loaded at startup and kept for the whole run.
struct CSVManager : Singleton<CSVManager> {
  ENUM_IN(CSVList, int, None, Weapon, Equipitems, Force, Webitems, ItemsListInfo, WebItemsListInfo, Capsule, EmblemList,
          TitleList, CharacterShopList, WeaponShopList, ItemShopList, CashShopList, CapsuleShopList, GameOption, Recoil,
          GameOption_editer, Colors, SupplyBox, AttendanceItem, DailyMission, BattlePassReward, BattlePassReward2,
          XMasAttendanceItem, IS04217, End)
  using Row = CsvTable::Row;

  static constexpr int noInt = std::numeric_limits<int>::min();  // returned by the int lookups when there is no value
  void ReadAllCsv();
  const CsvTable* Table(CSVList table);  // null if the file is missing; the next call tries again
  size_t Rows(CSVList table);
  Row At(CSVList table, size_t row);

  // Look up the first row whose key column equals `key`. The result is nullopt if the row, column or cell is missing.
  std::optional<Row> Find(CSVList table, std::string_view keyColumn, std::string_view key);
  std::optional<std::string> GetStringItem(CSVList table, std::string_view keyColumn, std::string_view key,
                                           std::string_view column);
  // Returns noInt if there is no value.
  int GetIntItem(CSVList table, std::string_view keyColumn, std::string_view key, std::string_view column);
  // Returns NaN if there is no value.
  float GetFloatItem(CSVList table, std::string_view keyColumn, std::string_view key, std::string_view column);
  std::optional<std::string> GetStringItem(CSVList table, int row, std::string_view column);
  int GetIntItem(CSVList table, int row, std::string_view column);

 private:
  std::unique_ptr<CsvTable> tables[size_t(CSVList::End)];
};
using CSVList = CSVManager::CSVList;

// Returns a cell's text, or "" if there is none.
std::string TableText(CSVList table, std::string_view keyColumn, std::string_view key, std::string_view column);
