#include <gtest/gtest.h>

#include <algorithm>

#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/people/ranking_ui.h"
#include "game/lobby/people/texts.h"
#include "game/lobby/people/user_profile_ui.h"
#include "game/match/characters/faces.h"
#include "messages/account.h"
#include "messages/channels.h"
#include "online_game.h"

namespace {
using Card = Popup_UserProfileUI;
std::string NameOnCard() {
  const Ref<Card> card = UIManager::GetOpen<Card>();
  return card ? std::string(card->userNickText->text) : "";
}
}  // namespace

TEST(Profile, CanBeOpenedForAnyPlayer) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press Lobby_MainUI/card\nexpect Popup_UserProfileUI 5");
  const Ref<Card> card = UIManager::GetOpen<Card>();
  EXPECT_EQ(card->userNickText->text, "Veteran");
  EXPECT_EQ(card->userIntergration[1]->text, "57.00%");
  EXPECT_EQ(card->weaponSlotText[0].mainWeaponText->text, "Old Breaker");
  game.Do("press Popup_UserProfileUI/Equipment\npress Popup_UserProfileUI/ChangeCountryButton\nwait 2");
  game.Do("press Popup_Country_Change/Button[2]\npress Popup_Country_Change/ok\nexpect Popup_UserProfileUI 5");
  EXPECT_EQ(card->countryImage->sprite, UIBase::GetFlag(2)) << "the player's own card reopens with the new flag";
  EXPECT_TRUE(card->InfoBox[0]->IsActive());
  game.Do("press ChangeCountryButton\nwait 30\nkey back\nexpect Popup_UserProfileUI 5");

  game.servers.Break("platform_update_country_code:silent");
  game.servers.Break("user_profile_check:silent");
  game.Do("press ChangeCountryButton\nwait 2\npress Popup_Country_Change/Button[1]\npress Popup_Country_Change/ok");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::noAnswer)));
  game.CloseMessage();
  game.EndFault("platform_update_country_code");
  game.EndFault("user_profile_check");
  game.servers.Tell("veteran", PlatformUpdateCountryCodeAck{PlatformUpdateCountryCodeAck::Changed});
  EXPECT_TRUE(game.Until([] { return UserInfo::User().nCode == 1; })) << "even if the reply is late";
  game.Do("press Lobby_MainUI/card\nexpect Popup_UserProfileUI 5");
  game.Do("press Popup_UserProfileUI/close");

  const auto character = LobbyCharacter::Instance();
  game.servers.Ask("Mali", RoomListReq{});
  SearchProfile("Mali");
  ASSERT_TRUE(game.Until([] { return NameOnCard() == "Mali"; }));
  EXPECT_FALSE(card->ChangeCountryButton->IsActive());
  game.Do("press clan_invite_button");  // the veteran leads a clan, and Mali is in none
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
  game.CloseMessage();
  EXPECT_TRUE(character->profileCharObj);
  game.Do("press Popup_UserProfileUI/close\nwait 1");
  EXPECT_FALSE(character->profileCharObj);
  EXPECT_TRUE(character->characterObj->IsShown());

  SearchProfile("nobody");
  EXPECT_TRUE(game.Until([&] { return game.Message() == GetText(Texts::noSuchPlayer); }));
}

// The parts of a profile may arrive in any order, late or never, and only one of them names the player.
TEST(Profile, NeverMixesTwoPlayers) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Break("user_profile:silent");
  const auto tell = [&](const std::string& name, int part) {  // its numbers follow from the length of the name
    const int32_t many = int32_t(name.size());
    if (part == 0) game.servers.Tell("veteran", UserProfileInfoNotice{.nickname = name, .win = many});
    if (part == 1) game.servers.Tell("veteran", UserProfileCharacterInfoNotice{uint16_t(many)});
    if (part == 2) game.servers.Tell("veteran", UserProfileWareInfoNotice{});
    if (part == 3) game.servers.Tell("veteran", UserProfileItemInfoNotice{});
    if (part == 4) game.servers.Tell("veteran", UserClanIdCardEtcInfoNotice{"", name});
    if (part == 5)
      game.servers.Tell("veteran", PlatformClanUserRecordNotice{.win = many, .kill = many, .death = 2 * many});
  };
  const auto expectCardOf = [&](const std::string& name, int missing) {
    const Ref<Card> card = UIManager::GetOpen<Card>();
    EXPECT_EQ(card->userIntergration[0]->text, std::to_string(name.size()));
    EXPECT_EQ(card->userClanText->text, missing == 4 ? "" : name);
    EXPECT_EQ(card->userClanInformation[1]->text, std::to_string(missing == 5 ? 0 : name.size()));
    EXPECT_EQ(card->userClanInformation[4]->text, missing == 5 ? "0.00" : "0.50");
  };
  for (int first = 0; first < 6; ++first)
    for (const int missing : {-1, 4, 5}) {
      SCOPED_TRACE(std::to_string(first) + " first, without " + std::to_string(missing));
      ShowProfile("Ann");
      game.Do("wait 2");
      for (int i = 0; i < 6; ++i)
        if (const int part = (first + i) % 6; part != missing) tell("Ann", part);
      ASSERT_TRUE(game.Until([] { return NameOnCard() == "Ann"; }, 5));
      expectCardOf("Ann", missing);
      UIManager::CloseUI<Popup_UserProfileUI>();

      ShowProfile("Barbara");
      game.Do("wait 2");
      if (missing >= 0) tell("Ann", missing);  // late
      for (int i = 5; i >= 0; --i) tell("Barbara", (first + i) % 6);
      ASSERT_TRUE(game.Until([] { return NameOnCard() == "Barbara"; }, 5));
      expectCardOf("Barbara", -1);
      UIManager::CloseUI<Popup_UserProfileUI>();
    }

  ShowProfile("Ann");
  ShowProfile("Barbara");  // requested at the same time, handled one after the other
  game.Do("wait 2");
  for (int part = 0; part < 6; ++part) tell("Ann", part);
  game.Do("wait 5");
  for (int part = 0; part < 6; ++part) tell("Barbara", part);
  ASSERT_TRUE(game.Until([] { return NameOnCard() == "Barbara"; }, 5));
  expectCardOf("Barbara", -1);

  UIManager::CloseUI<Popup_UserProfileUI>();
  ShowProfile("Cleo");
  EXPECT_TRUE(game.Until([&] { return game.Message() == GetText(Texts::noAnswer); }, 15));
  EXPECT_FALSE(UIManager::IsOpen<Popup_LoadingUI>());
}

TEST(Faces, AreRememberedAfterMeetingAPlayer) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Ask("Nok", RoomListReq{});
  const Asset<Picture> bag = FaceOf("Nok");
  EXPECT_TRUE(bag);
  EXPECT_EQ(FaceOf("Nok"), bag);
  ShowProfile("Nok");
  ASSERT_TRUE(game.Until([] { return NameOnCard() == "Nok"; }));
  EXPECT_TRUE(FaceOf("Nok"));
  EXPECT_NE(FaceOf("Nok"), bag);
}

TEST(Ranking, ShowsTheBestPlayersAndThePlayersOwnPlace) {
  OnlineGame game;
  game.EnterLobby("veteran");
  UIManager::OpenUI<RankingUI>();
  const Ref<RankingUI> ranking = UIManager::GetOpen<RankingUI>();
  const auto row = [&](size_t tab, size_t i) { return ranking->scrollViewTr[tab]->Child(i)->Get<RankingItemObj>(); };
  EXPECT_TRUE(game.Until([&] { return !UIManager::IsOpen<Popup_LoadingUI>(); }));
  EXPECT_EQ(row(0, 0)->uiCodeName->text, "Veteran");

  game.servers.Break("platform_ranking_list:silent");
  ranking->Tabs[1]->Set(true);
  game.Do("wait 2");
  const RankedByWins fourth{4, 7, "<b>\u202e", 12345, 1, 99.5f, "", 2};
  game.servers.Tell("veteran", PlatformRankingListAck{.points = {{1, 1, "late"}}});  // late, for the first tab
  game.servers.Tell("veteran", PlatformRankingListAck{.type = RankingType::Wins, .wins = {{1}, {2}, {3}, fourth}});
  game.Do("wait 2");
  EXPECT_FALSE(UIManager::IsOpen<Popup_LoadingUI>());
  EXPECT_FALSE(row(1, 2)->uiRank->object().IsActive());
  EXPECT_EQ(row(1, 3)->uiRank->text, "4");
  EXPECT_EQ(row(1, 3)->uiCodeName->text, fourth.nickName);
  EXPECT_EQ(row(1, 3)->uiWin->text, "12,345");
  EXPECT_EQ(row(1, 3)->uiWinRate->text, "99.50");
  EXPECT_EQ(row(1, 3)->uiClanName->text, "-");
  EXPECT_EQ(row(0, 0)->uiCodeName->text, "Veteran") << "the first tab is unchanged";
  game.Do("press RankingUI/myRankingTr/RankingItemObj\nexpect Popup_UserProfileUI 5");
}
