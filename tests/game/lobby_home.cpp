#include <gtest/gtest.h>

#include "engine/input/devices.h"
#include "game/frame/user_info.h"
#include "game/lobby/lobby_main_ui.h"
#include "game/lobby/lobby_top_ui.h"
#include "game/lobby/rank_name.h"
#include "game/lobby/result_popups.h"
#include "tests/game/online_game.h"

using enum eUItype;

TEST(LobbyHome, BackLeadsThroughTheScreensAsTheyWereOpened) {
  OnlineGame game;
  game.EnterLobby("veteran");
  const struct {
    const char* press;  // "": the back key
    std::vector<eUItype> way;
  } steps[] = {
      {"inventory", {Lobby_MainUI, InventoryUI}},
      {"more_cash", {Lobby_MainUI, InventoryUI, LobbyShopUI}},  // the shop opens over the inventory
      {"", {Lobby_MainUI, InventoryUI}},
      {"menu\nwait 20\npress friends", {Lobby_MainUI, LobbyFriendsUI}},  // takes its place
      {"menu\nwait 20\npress ranking", {Lobby_MainUI, RankingUI}},
      {"", {Lobby_MainUI}},
      {"event", {Lobby_MainUI, Lobby_EventPageUI}},
      {"exitBtn", {Lobby_MainUI}},
  };
  for (auto& [press, way] : steps) {
    game.Do(*press ? std::string("press ") + press : "key back down\nwait 2\nkey back up");
    game.Do("wait 60");
    EXPECT_EQ(UIManager::nowUI, way) << press;
    EXPECT_TRUE(UIManager::IsOpen(way.back())) << press;
    EXPECT_FALSE(UIManager::IsOpen(Popup_LoadingUI)) << press;
  }
  game.Do("key back down\nwait 2\nkey back up\nwait 5");
  EXPECT_EQ(game.Message(), GetText(2207)) << "on the home screen the back key asks whether to quit";
}

TEST(LobbyHome, ShowsWhoPlaysAndDressesTheCharacter) {
  OnlineGame game;
  game.EnterLobby("veteran");
  auto home = UIManager::GetUI<struct ::Lobby_MainUI>(false);
  EXPECT_EQ(home->PlayerName->text, "Veteran");
  ASSERT_TRUE(home->characterObj);
  EXPECT_TRUE(home->characterObj->IsShown());
  Devices::MouseTo({480, 270});
  game.Do("wait 2\nkey mouseleft down\nwait 2");
  Devices::MouseTo({525, 270});
  game.Do("wait 2");
  EXPECT_NEAR(home->characterObj->Angles().y, 90, 3) << "turns with the pointer, a degree for each unit";
  game.Do("key mouseleft up\nwait 300");
  EXPECT_NEAR(home->characterObj->Angles().y, 180, 8);
}

TEST(LobbyHome, ResultsOfAMatchComeOneAfterTheOther) {
  OnlineGame game;
  game.EnterLobby("veteran");
  ResultSetting_Rank(4, 5);
  ResultSetting_SupplyKey(5);
  EXPECT_EQ(UIManager::GetUI<struct ::Popup_RankUPUI>(false)->afterText->text, RankName(5));
  EXPECT_FALSE(UIManager::IsOpen(Popup_SupplyKeyAcquisition));
  game.Do("wait 5\npress Popup_RankUPUI/Button\nexpect Popup_SupplyKeyAcquisition 1");
  EXPECT_TRUE(game.Reads(GetText(2324) + " x5"));
}

TEST(LobbyHome, RanksHaveNames) {
  const std::pair<int, std::string> cases[] = {{0, GetText(51)},
                                               {4, GetText(55)},
                                               {5, GetText(56) + " " + GetText(2300)},
                                               {10, GetText(57) + " " + GetText(2300)},
                                               {69, GetText(68) + " " + GetText(2304)},
                                               {71, GetText(69) + " " + GetText(2301)}};
  for (auto& [rank, name] : cases) EXPECT_EQ(RankName(rank), name) << rank;
}
