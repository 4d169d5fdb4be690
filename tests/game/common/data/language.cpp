#include <gtest/gtest.h>

#include "game/common/data/game_optione.h"
#include "game/common/data/text_language.h"
#include "game/common/ui/ui_manager.h"
#include "online_game.h"

struct TeamsOfServiceUI;

using Language = TLanguageManager::Language;

// Also on hidden screens, which may be opened again.
TEST(Languages, StartInEnglishAndChangeEverywhere) {
  OnlineGame game;
  EXPECT_EQ(TLanguageManager::Chosen(), Language::English);
  UIManager::GetUI(ScreenOf<TeamsOfServiceUI>(), true);
  Game_Optione::LanguageValue = int(Language::Thai);
  TLanguageManager::ChangeLanguage(Language::Thai);
  int labels = 0;
  for (auto& screen : UIManager::uiList)
    screen->object().Each<TextLanguage>([&](TextLanguage& text) {
      EXPECT_EQ(text.object().Get<Label>()->text, GetText(text.value, text.isCapital)) << text.value;
      ++labels;
    });
  EXPECT_GT(labels, 10);
  game.ReturnToTitle();
  EXPECT_EQ(TLanguageManager::Chosen(), Language::Thai) << "the choice is saved";
}

TEST(Languages, ChatLinesKeepTheirSender) {
  Content::Open(CONTENT_FOLDER);
  Object* line = World::Make("line");
  Label* label = line->Add<Label>();
  TextLanguage* text = line->Add<TextLanguage>();
  text->isChatingID = true;
  label->SetText("[Whisper] Clan\t[Whisper]");
  TLanguageManager::ChangeLanguage(Language::Thai);
  text->SetText();
  EXPECT_EQ(label->text, "[กระซิบ] Clan\t[Whisper]");
  TLanguageManager::ChangeLanguage(Language::Filipino);
  text->SetText();
  EXPECT_EQ(label->text, "[Whisper] Clan\t[Whisper]");
}

TEST(Languages, FindsTextsByNumber) {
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
