#include "duel.h"

#include "engine/ui/input_field.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/leaving.h"
#include "game/match/flow/result_ui.h"
#include "game/match/hud/in_game_ui.h"
#include "messages/match_rounds.h"
#include "messages/rooms.h"
#include "servers/match/match.h"
#include "servers/rooms/room.h"

struct ResponUI;

using enum EGameModeType;

// The match ends while the player is asked whether to leave.
TEST_F(Duel, LeavingAfterTheEndIsStillPaid) {
  Begin();
  Kill();
  const int before = UserInfo::User().salary;
  game.Do("key back\nwait 10");
  game.servers.EndMatch(1);
  EXPECT_TRUE(game.Until([&] { return UserInfo::User().salary > before; }));
  game.Do("press exit\nexpect Lobby_MainUI 20\nwait 30");
  ExpectSameRecordAsOnServers();
}

TEST_F(Duel, SuicidesLowerTheReward) {
  const int money = UserInfo::User().salary;
  Begin();
  Kill();
  InGameSend::ThrowGrenade(Me().object().Position() + glm::vec3(0, 1.5f, 0), {}, "Frag Grenade", 100,
                           GrenadeType::Bomb);
  EXPECT_TRUE(game.Until([] { return Me().Status.IsDeath(); }));
  game.servers.EndMatch(1);
  game.Do("expect ResultUI/exit 15");
  EXPECT_EQ(UserInfo::User().salary, money + 100) << "instead of 160";
}

TEST_F(Duel, TheHighestBalanceStaysWhenTheRewardIsAdded) {
  constexpr int highest = std::numeric_limits<int>::max();
  Begin();
  UserInfo::MutableUser().salary = highest;
  game.servers.EndMatch(1);
  game.Do("expect ResultUI/exit 15");
  EXPECT_EQ(UserInfo::User().salary, highest);
}

TEST_F(Duel, WinnersWhoLeaveBeforeTheResultHaveStillWon) {
  Begin("press modes[1]\n");
  Hit(Me().Id, 100);
  game.servers.EndMatch(1);
  game.Do("wait 30");
  game.servers.Ask("ann", ExitGameReq{});
  game.Do("expect ResultUI/exit 15");
  const ResultUI& result = *UIManager::GetOpen<ResultUI>();
  EXPECT_TRUE(result.titleObj[ResultUI::Lose]->IsActive());
  EXPECT_EQ(result.podium[0]->called->text, "ann");
}

TEST_F(Duel, WinnersWhoLeaveDuringALostConnectionHaveStillWon) {
  Begin("press modes[1]\n");
  for (int round = 1; round < 5; ++round) {
    Hit(Me().Id, 100);
    game.Do("wait 330");
  }
  game.servers.Break("game:dead");
  Hit(Me().Id, 100);
  game.servers.Ask("ann", LeaveRoomReq{});
  game.EndFault("game");
  game.Do("expect ResultUI/exit 15");
  EXPECT_TRUE(UIManager::GetOpen<ResultUI>()->titleObj[ResultUI::Lose]->IsActive());
}

TEST_F(Duel, WinnersWhoLeaveAfterTimeIsUpHaveStillWon) {
  Begin();
  Hit(Me().Id, 100);
  for (const char* fault : {"game:dead", "match:dead"}) game.servers.Break(fault);
  InGameUI::instance->miniScoreUI->StartTimeUI(.5f);
  game.Do("wait 60");
  game.servers.EndMatch(1);
  game.servers.Ask("ann", LeaveRoomReq{});
  for (const char* server : {"game", "match"}) game.EndFault(server);
  game.Do("expect ResultUI/exit 15");
  EXPECT_EQ(UIManager::GetOpen<ResultUI>()->podium[0]->called->text, "ann");
}

TEST_F(Duel, ARemovedPlayerHasTheSameRecordAsOnTheServers) {
  for (const bool isOver : {false, true}) {
    SCOPED_TRACE(isOver);
    BeginWithBob(MODETYPE_SINGLE);
    JoinLate();
    game.Do("wait 60");
    if (isOver) game.servers.EndMatch(1);
    else game.servers.Ask("bob", LeaveRoomReq{});  // so removing the player ends the match
    game.Do("wait 10");
    game.servers.Ask("ann", ForcedLeaveRoomReq{Me().Id});
    game.Do("expect Popup_ForcedExitMessageUI 20\nwait 30\nkey back\nwait 70");
    ExpectSameRecordAsOnServers();
    for (const char* name : {"ann", "bob"}) game.servers.Ask(name, LeaveRoomReq{});
  }
}

TEST_F(Duel, WeaponsOnlyWearOutOnceTheMatchHasBegun) {
  const auto wear = [] {
    int sum = 0;
    for (auto& [serial, item] : UserInfo::User().xq_item) sum += 10000 - item.duration;
    return sum;
  };
  const auto isLoading = [] { return Ingame::instance && !LoadSceneManager::instance->isChanging; };
  const auto waitsForOthers = [] { return Ingame::instance && Ingame::instance->entry.enteredAt > 0; };
  bool (*const moments[])() = {HasBegun, waitsForOthers, isLoading};  // the weapons still count as used after the first
  int before = wear();
  for (const auto moment : moments) {
    StartMatch();
    ASSERT_TRUE(game.Until(moment, 30));
    const bool hasBegun = HasBegun();
    LeaveMatch();
    game.Do("expect Lobby_MainUI 20\nwait 30");
    EXPECT_EQ(wear() > before, hasBegun);
    ExpectSameRecordAsOnServers();
    before = wear();
    game.servers.Ask("ann", LeaveRoomReq{});
  }
  for (const bool respawns : {false, true}) {  // after joining late
    const uint16_t bob = BeginWithBob(MODETYPE_TEAM);
    JoinLate();
    game.Do("wait 60");
    Me().Inven->ChangeType(Inventory::TypeValue::B);
    if (respawns) {
      Hit(bob, 100);  // ends the round
      game.Do("wait 330");
    }
    LeaveMatch();
    game.Do("expect Lobby_MainUI 20\nwait 30");
    EXPECT_EQ(wear() > before, respawns);
    ExpectSameRecordAsOnServers();
    for (const char* name : {"ann", "bob"}) game.servers.Ask(name, LeaveRoomReq{});
  }
}

TEST_F(Duel, MayEndBeforeItLoads) {
  StartMatch();
  ASSERT_TRUE(game.Until([&] { return game.servers.FindRoom(1)->status == Room_Info::Loading; }));
  game.servers.EndMatch(1);
  game.Do("expect ResultUI/exit 30");
  ExpectSameRecordAsOnServers();
}

TEST_F(Duel, MayEndWhileItLoads) {
  StartMatch();
  ASSERT_TRUE(game.Until([] { return Ingame::instance && !InGameUI::instance; }, 30));
  game.servers.EndMatch(1);
  game.Do("expect ResultUI/exit 30");
  EXPECT_FALSE(UIManager::IsOpen<NoticeUI>()) << "the waiting message is closed";
  ExpectSameRecordAsOnServers();
}

// The message about the end crosses the client's message that it has loaded.
TEST_F(Duel, MayEndJustBeforeThePlayerEnters) {
  StartMatch();
  ASSERT_TRUE(game.Until([] { return Ingame::instance && InGameUI::instance; }, 30));
  game.servers.Break("game:dead");
  ASSERT_TRUE(game.Until([] { return Ingame::instance->entry.enteredAt > 0; }));
  game.servers.EndMatch(1);
  game.EndFault("game");
  game.Do("expect ResultUI/exit 30");
  EXPECT_EQ(game.Message(), "");
  ExpectSameRecordAsOnServers();
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

// The match server has let the player in, but its reply only arrives when the result is shown.
TEST_F(Duel, MayEndBeforeThePlayerKnowsTheyHaveEntered) {
  StartMatch();
  game.servers.Break("match:slow");
  const auto hasEntered = [this] {
    bool found = false;
    game.servers.WatchMatch(1, [&](const servers::Match& match) {
      for (const servers::Fighter& one : match.State().fighters)
        found = found || (one.user == UserInfo::User().id && one.toClient);
    });
    return found;
  };
  ASSERT_TRUE(game.Until(hasEntered, 30));
  game.servers.EndMatch(1);
  game.Do("expect ResultUI/exit 30\nwait 600");
  EXPECT_FALSE(UIManager::IsOpen<NoticeUI>()) << "the client doesn't try to reconnect";
}

TEST_F(Duel, AnnouncementsAreShownAboveTheResult) {
  Begin();
  game.servers.EndMatch(1);
  game.Do("expect ResultUI/exit 15");
  game.servers.Tell("veteran", EntireMsgNotice{"The servers restart in five minutes."});
  ASSERT_TRUE(game.Until([] { return UIManager::IsOpen<Popup_NoticeText>(); }));
  EXPECT_TRUE(UIManager::GetOpen<Popup_NoticeText>()->object().GetInAncestors<ResultUI>());
}

TEST_F(Duel, TheRespawnTimerAndTheChatCloseAtTheEnd) {
  Begin();
  Hit(Me().Id, 100);
  ASSERT_TRUE(UIManager::IsOpen<ResponUI>());
  game.Do("key enter\nwait 5");
  ASSERT_TRUE(engine::InputField::Focused());
  game.servers.EndMatch(1);
  ASSERT_TRUE(game.Until([] { return UIManager::IsOpen<ResultUI>(); }));
  EXPECT_FALSE(UIManager::IsOpen<ResponUI>());
  EXPECT_FALSE(engine::InputField::Focused()) << "a phone's keyboard would cover the result";
}

// Some match servers confirm that a player has left, which may arrive after the match's scene has ended.
TEST_F(Duel, IgnoresLateMessagesOfThePreviousOne) {
  Begin();
  game.servers.WatchMatch(1, [](const servers::Match& match) { match.State().TellAll(NetDisconAck{Me().Id, true}); });
  LeaveMatch();
  game.servers.Ask("ann", LeaveRoomReq{});
  game.Do("expect quick_match 30");
  StartMatch();
  EXPECT_TRUE(game.Until([] { return !LoadSceneManager::instance->isChanging && HasBegun(); }, 30));
  EXPECT_EQ(game.Message(), "");
}
