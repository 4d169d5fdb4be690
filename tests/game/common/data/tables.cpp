#include <gtest/gtest.h>

#include "game/common/data/csv_manager.h"

TEST(CsvTable, SplitsLinesAndCells) {
  struct {
    const char* text;
    std::vector<std::string> cells;  // of the first row, in the columns A, B, C; "-" if absent
    size_t rows;
  } cases[] = {
      {"A,B,C\n1,\"x,y\",3", {"1", "x y", "3"}, 1},
      {"A,B,C\r1,2,3,4\r", {"1", "2", "3"}, 2},
      {"A,B,C\r\n1\r\n\r\n5", {"1", "-", "-"}, 3},
      {"A,B,C\n\r\"a \"\"b\"\", c\",\"\",\" \"", {"a b  c", "", " "}, 1},
      {"A,B,C\n", {"", "-", "-"}, 1},
      {"A,B,C", {"-", "-", "-"}, 0},
      {"", {"-", "-", "-"}, 0},
  };
  for (auto& c : cases) {
    const CsvTable table(c.text);
    EXPECT_EQ(table.Rows(), c.rows) << c.text;
    std::vector<std::string> cells;
    for (auto column : {"A", "B", "C"}) cells.emplace_back(table.At(0).Find(column).value_or("-"));
    EXPECT_EQ(cells, c.cells) << c.text;
  }
}

TEST(CsvTable, FindsTheFirstRowOfAKey) {
  const CsvTable table("ID,NAME,SPEED\n7,first,12.5\n7,second,1\n07,third\n");
  EXPECT_EQ(table.Find("ID", "7")->Text("NAME"), "first");
  EXPECT_EQ(table.Find("ID", "07")->Text("NAME"), "third");
  EXPECT_EQ(table.Find("ID", "07")->Int("SPEED", 5), 5);
  EXPECT_EQ(table.Find("ID", "7")->Int("SPEED", 5), 5);
  EXPECT_EQ(table.Find("ID", "7")->Float("SPEED"), 12.5f);
  EXPECT_FALSE(table.Find("ID", "8"));
  EXPECT_FALSE(table.Find("id", "7"));
  EXPECT_FALSE(table.At(3).Find("NAME"));
}

struct BuiltInContent : testing::Test {
  void SetUp() override { Content::Open(CONTENT_FOLDER); }
};

TEST_F(BuiltInContent, AllTablesExist) {
  auto& csv = CSVManager::Instance();
  csv.ReadAllCsv();
  for (int i = 1; i < int(CSVList::End); ++i) EXPECT_TRUE(csv.Table(CSVList(i))) << NameOf(CSVList(i));
  EXPECT_EQ(csv.GetStringItem(CSVList::Colors, "Code", "0", "ColorValue").has_value(), true);
  EXPECT_EQ(csv.GetIntItem(CSVList::Weapon, "ITEMCODE", "none", "RANK"), CSVManager::noInt);
  EXPECT_TRUE(std::isnan(csv.GetFloatItem(CSVList::Weapon, "ITEMCODE", "none", "RANK")));
  EXPECT_FALSE(csv.GetStringItem(CSVList::Weapon, -1, "NAME"));
  EXPECT_FALSE(csv.GetStringItem(CSVList::None, 0, "NAME"));
}
