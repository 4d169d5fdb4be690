#include <gtest/gtest.h>

#include "game/common/data/csv_manager.h"
#include "game/common/data/language.h"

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

TEST(Language, FindsTextsByNumber) {
  auto table = std::make_shared<TextAsset>();
  table->text =
      "Id,English,Thai,Filipino\r\n18,Notice,แจ้ง,\r\n-3,a,b,c\r\ntoo short\r\n\r\n5,a\\nb,,x,more\r\n9,,,\r\n10,999 of 1234567 SP,,\r\n5000,last,สุดท้าย,huli\r\n18,Message,แจ้ง,";
  TLanguageManager::Use(table);
  TLanguageManager::ChangeLanguage(TLanguageManager::Language::Thai);
  EXPECT_EQ(GetText(18), "แจ้ง");
  const std::pair<int, const char*> cases[] = {
      {5, "a\nb"},          {9, ""},  {10, "999 of 1,234,567 SP"}, {5000, "สุดท้าย"}, {5001, "ErrorCode 9"},
      {17, "ErrorCode 10"}, {-1, ""}, {0, "ErrorCode 10"}};
  for (auto& [id, text] : cases) EXPECT_EQ(GetText(id), text) << id;
  EXPECT_EQ(GetText(5, true), "A\nB");
  TLanguageManager::Use(nullptr);
}
