#include "game/messages/clans.h"

#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "game/clans/lobby_clan_ui.h"
#include "game/clans/own_clan.h"
#include "game/clans/texts.h"
#include "game/data/language.h"
#include "game/data/user_info.h"
#include "game/data/util.h"
#include "game/ui/ui_manager.h"
#include "online_game.h"

using UserInfo::Clan, UserInfo::User;

namespace {

struct ClanScreen : testing::Test {
  void Enter(const std::string& name) {
    game.EnterLobby(name);
    Open();
  }
  void Open() { game.Do("open LobbyClanUI\nwait 30"); }
  std::string ShownClan() {
    auto screen = UIManager::GetOpen<LobbyClanUI>();
    return screen && screen->hasClanModule->IsActive() ? std::string(screen->clanInfo.clanName->text) : "";
  }
  // What is said now; the box is closed.
  std::string Read() {
    game.Do("wait 20");
    const std::string text = game.Message();
    if (!text.empty()) game.CloseMessage();
    return text;
  }
  std::vector<std::string> Rows(const char* list) {
    std::vector<std::string> names;
    auto screen = UIManager::GetOpen<LobbyClanUI>();
    Object* in = list == std::string("clans") ? screen->joinContent.get() : screen->memberContent.get();
    for (auto& row : in->Children())
      if (auto one = row->Get<ClanRecruitOBJ>(); one && row->IsActive())
        names.push_back(one->clan.empty() ? one->nickname : one->clan);
    return names;
  }

  OnlineGame game;
};

}  // namespace

TEST_F(ClanScreen, FoundsAClan) {
  Enter("recruit");
  game.Do("press joinTaps[1]\nwait 5");
  auto found = [&](const char* name) {
    game.Do("type createClanName " + std::string(name) + "\npress found");
    return Read();
  };
  EXPECT_EQ(found("x"), GetText(Texts::clanNameTooShort));
  EXPECT_NE(found("Sea_Dogs").find("[_]"), std::string::npos);
  EXPECT_EQ(found("Dockers"), GetText(Texts::clanNameTaken));
  EXPECT_EQ(User().salary, 50000);
  EXPECT_EQ(found("Foxes"), GetText(Texts::clanFounded));
  EXPECT_EQ(User().salary, 30000);
  EXPECT_TRUE(IsClanMaster());
  EXPECT_EQ(ShownClan(), "Foxes");
}

TEST_F(ClanScreen, JoinsAndIsToldWhatBecomesOfIt) {
  Enter("recruit");
  EXPECT_EQ(Rows("clans"), std::vector<std::string>{"Dockers"});
  game.Do("press ClanRecruitOBJ[\"Dockers\"]/join");
  EXPECT_EQ(Read(), "Dockers " + GetText(Texts::youAreMember));
  EXPECT_EQ(Clan().clan_name, "Dockers");
  EXPECT_EQ(ShownClan(), "Dockers");
  game.Do("press clanTaps[1]\nwait 20");
  EXPECT_EQ(Rows("members"), (std::vector<std::string>{"Veteran", "Recruit"})) << "the master first";
}
