#pragma once
#include <limits>
#include <memory>

#include "game/ground/data/singleton.h"
#include "messages/csv_table.h"

// The built-in data tables: text assets "CSV/<name>", read while the game starts and kept for the whole run.
struct CSVManager : Singleton<CSVManager> {
  ENUM_IN(CSVList, int, None, Weapon, Equipitems, Force, Webitems, EmblemList, TitleList, CharacterShopList,
          WeaponShopList, ItemShopList, CashShopList, EventShopList, CapsuleShopList, GameOption, Recoil, Colors,
          SupplyBox, AttendanceItem, DailyMission, BattlePassReward, XMasAttendanceItem, End)
  using Row = CsvTable::Row;

  static constexpr int noInt = std::numeric_limits<int>::min();  // what the typed look-ups say when there is nothing
  void ReadAllCsv();
  const CsvTable* Table(CSVList table);  // none when it is missing; the next call tries again
  size_t Rows(CSVList table);
  Row At(CSVList table, size_t row);

  // By the first row whose key column holds exactly that text; none when there is no such row, column or cell.
  std::optional<Row> Find(CSVList table, std::string_view keyColumn, std::string_view key);
  std::optional<std::string> GetStringItem(CSVList table, std::string_view keyColumn, std::string_view key,
                                           std::string_view column);
  // Else noInt.
  int GetIntItem(CSVList table, std::string_view keyColumn, std::string_view key, std::string_view column);
  // Else not a number.
  float GetFloatItem(CSVList table, std::string_view keyColumn, std::string_view key, std::string_view column);
  std::optional<std::string> GetStringItem(CSVList table, int row, std::string_view column);
  int GetIntItem(CSVList table, int row, std::string_view column);

 private:
  std::unique_ptr<CsvTable> tables[size_t(CSVList::End)];
};
using CSVList = CSVManager::CSVList;

// What a table says of something; "" when it says nothing.
std::string InTable(CSVList table, std::string_view keyColumn, std::string_view key, std::string_view column);
