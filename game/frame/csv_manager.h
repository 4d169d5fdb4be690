#pragma once
#include <limits>
#include <optional>

#include "game/frame/singleton.h"

// The built-in data tables: text assets "CSV/<name>" with a header line, read once while the game starts.
struct CSVManager : Singleton<CSVManager> {
  ENUM_IN(CSVList, int, None, Weapon, Equipitems, Force, Webitems, ItemsListInfo, WebItemsListInfo, Capsule, EmblemList, TitleList,
          CharacterShopList, WeaponShopList, ItemShopList, CashShopList, CapsuleShopList, GameOption, Recoil, GameOption_editer, Colors,
          SupplyBox, AttendanceItem, DailyMission, BattlePassReward, BattlePassReward2, XMasAttendanceItem, IS04217, End)

  // A row of a table. Cells that its line lacks are absent.
  class Row {
   public:
    std::optional<std::string_view> Find(std::string_view column) const;
    std::string Text(std::string_view column) const;  // "" when absent
    int Int(std::string_view column, int otherwise = 0) const;
    float Float(std::string_view column, float otherwise = 0) const;

   private:
    friend struct CSVManager;
    const struct CsvTable* table = nullptr;
    size_t line = 0;
  };

  static constexpr int noInt = std::numeric_limits<int>::min();  // what the typed look-ups say when there is nothing
  void ReadAllCsv();
  size_t Rows(CSVList table);
  Row At(CSVList table, size_t row);  // within Rows()

  // By the first row whose key column holds exactly that text; none when there is no such row, column or cell.
  std::optional<Row> Find(CSVList table, std::string_view keyColumn, std::string_view key);
  std::optional<std::string> GetStringItem(CSVList table, std::string_view keyColumn, std::string_view key, std::string_view column);
  int GetIntItem(CSVList table, std::string_view keyColumn, std::string_view key, std::string_view column);      // else noInt
  float GetFloatItem(CSVList table, std::string_view keyColumn, std::string_view key, std::string_view column);  // else not a number
  std::optional<std::string> GetStringItem(CSVList table, int row, std::string_view column);
  int GetIntItem(CSVList table, int row, std::string_view column);
};
using CSVList = CSVManager::CSVList;
