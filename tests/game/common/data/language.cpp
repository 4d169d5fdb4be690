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
