#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "engine/input/mouse.h"
#include "engine/text/tags.h"
#include "engine/ui/input_field.h"
#include "game/common/data/language.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/characters/character.h"
#include "game/match/characters/equip_manager.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/in_game_receive.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/leaving.h"
#include "game/match/flow/network_ingame.h"
#include "game/match/flow/result_ui.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/event_grenade.h"
#include "game/match/weapons/inventory.h"
#include "messages/chat.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "online_game.h"
#include "servers/match/match.h"
#include "servers/rooms/room.h"
#include "tests/arms.h"

struct ResponUI;

using enum EGameModeType;

namespace {
// The player fights ann, whom the test controls, on a real match server.
struct Duel : testing::Test {
  Duel() {
    for (const char* name : {"veteran", "ann", "bob"}) Arm(game.servers, name, "A0210");  // a Longshore
    game.EnterLobby("veteran");
  }

  void Begin(const std::string& how = "") {
    OpenRoom(how);
    ASSERT_TRUE(game.Until(HasBegun, 30));
    FindAnn();
  }
  void OpenRoom(const std::string& how = "") {
    game.Do("press rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 3\npress Lobby_WaitingRoomUI/create\n" + how +
            "press Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 5");
    game.servers.Ask("ann", EnterRoomReq{"", 1});
    game.servers.Ask("ann", GameReadyReq{StatusType::Ready});
    game.Do("wait 70\npress startButton\nwait 1");
    game.servers.SendInMatch("ann", EnterReq{});
  }
  uint16_t BeginWithBob(EGameModeType mode) {  // without the player; returns bob's id
    game.servers.Ask("ann", CreateRoomReq{.mode = mode, .name = "war", .maxUsers = 8, .intrude = true});
    game.servers.Ask("bob", EnterRoomReq{"", 1});
    game.servers.Ask("bob", GameReadyReq{StatusType::Ready});
    game.servers.Ask("ann", GameStartReq{});
    for (const char* name : {"ann", "bob"}) game.servers.SendInMatch(name, EnterReq{});
    game.Do("wait 30");
    const auto members = game.servers.FindRoom(1)->state.members;
    ann = members[0].id;
    return members[1].id;
  }
  void BeginToJoin() {
    game.Do(
        "press rooms\nexpect WaitingRoomOBJ 5\nwait 20\npress WaitingRoomOBJ\npress join\nexpect startButton 5\nwait 70\npress startButton");
  }
  void JoinLate() {
    BeginToJoin();
    ASSERT_TRUE(game.Until([] { return InGameSend::ReadyToSend; }, 30));
  }
  static bool HasBegun() { return InGameSend::ReadyToSend && !InputBlock::All; }
  void FindAnn() {
    for (auto& [id, member] : UserInfo::Room().room_userdata)
      if (member.nickname == "ann") ann = id;
    ASSERT_TRUE(Ann());
  }
  Ref<Character> Ann() const { return Character::Find(ann); }
  static bool IsMarked(const Character& body) { return body.object().Get<Equip3>()->Looks->edge.a > 0; }
  static Character& Me() { return *Character::MyPlayer; }
  static bool IsMarkedDead(const Character& who) {  // on the scoreboard
    const auto& rows = InGameUI::instance->scoreUI->rows->scoreItems;
    return std::any_of(rows.begin(), rows.end(),
                       [&](auto& row) { return row->user == &who && row->deadObj->IsActive(); });
  }
  void LoseConnectionFor(int frames) {
    for (const char* server : {"match", "game"}) game.servers.Break(std::string(server) + ":dead");
    game.Do("wait " + std::to_string(frames));
    for (const char* server : {"match", "game"}) game.EndFault(server);
  }
  glm::vec3 MyPositionForAnn() {  // the player's position as ann knows it
    glm::vec3 at{0};
    for (const Packet& packet : game.servers.TakeReceivedInMatch("ann"))
      if (packet.id == uint16_t(MoveAck::id) && Unpack<MoveAck>(packet.payload).user == Me().Id)
        at = Unpack<MoveAck>(packet.payload).position;
    return at;
  }
  int MySlotOnServers() {
    int slot = -1;
    game.servers.WatchMatch(1, [&](const servers::Match& match) {
      for (const servers::Fighter& one : match.State().fighters)
        if (one.user == Me().Id) slot = one.weaponSlot;
    });
    return slot;
  }
  void Hit(uint16_t victim, int damage, const std::string& weapon = "Longshore") {
    game.servers.SendInMatch("ann", FireReq{ann, weapon, {{.victim = victim, .damage = damage}}});
    game.Do("wait 5");
  }
  void Kill() {
    const glm::vec3 at = Me().object().Position() + Me().object().Forward();
    game.servers.SendInMatch("ann", MoveReq{ann, at});
    InGameSend::Fire({{.victim = ann, .damage = 100, .point = at, .hitBox = "Body"}}, "Longshore");
    game.Do("wait 5");
  }

  void ExpectSameRecordAsOnServers() {
    const LobbyUserData& user = UserInfo::User();
    game.servers.Change("veteran", [&](const servers::Account& account) {
      EXPECT_EQ(user.salary, account.user.salary);
      EXPECT_EQ(user.MainCharacter()->exp, account.MainCharacter()->exp);
      for (const XQ_ITEM& item : account.items.items)
        if (const XQ_ITEM* own = user.xq_item.Find(item.iasn)) EXPECT_EQ(own->duration, item.duration) << item.itemcode;
    });
  }

  OnlineGame game;
  uint16_t ann = 0;
};
}  // namespace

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
    OpenRoom();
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

TEST_F(Duel, IsPlayedToTheEnd) {
  const int money = UserInfo::User().salary;
  Begin();
  Hit(Me().Id, 30, Ann()->Inven->CurrentWeapon->OriginName);
  EXPECT_EQ(Me().Status.Current.HP, 70);
  game.Do("wait 90");  // until her rifle can fire again
  Hit(Me().Id, 30);
  EXPECT_EQ(Me().Status.Current.HP, 40);
  game.Do("wait 90");
  Hit(Me().Id, 80);
  EXPECT_TRUE(Me().Status.IsDeath());
  EXPECT_EQ(Ann()->PlayData.KillCount, 1);
  game.Do("wait 330");
  EXPECT_TRUE(Me().Status.IsAlive());
  for (int kills = 1; kills <= 10; ++kills) {
    EXPECT_TRUE(IsMarked(*Ann()) && !IsMarked(Me())) << "marked as an enemy";
    Kill();
    EXPECT_FALSE(IsMarked(*Ann())) << "not marked while dead";
    EXPECT_EQ(Me().PlayData.KillCount, kills);
    if (kills < 10) game.Do("wait 330");
  }
  game.Do("expect ResultUI/exit 15");
  EXPECT_TRUE(UIManager::GetOpen<ResultUI>()->best->IsShown()) << "the player has won";
  EXPECT_EQ(UserInfo::User().salary, money + 430) << "for ten kills, doubled";
  game.servers.Ask("ann", GameReadyReq{StatusType::Ready});  // she returned to the room first
  game.Do("press ResultUI/exit\nexpect Lobby_EnterRoomUI/startButton 20\nwait 70");
  EXPECT_EQ(game.servers.FindRoom(1)->status, Room_Info::Waiting);
  game.Do("press startButton\nwait 5");
  EXPECT_EQ(game.servers.FindRoom(1)->status, Room_Info::Loading) << game.Message();
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

TEST_F(Duel, MayEndBeforeItLoads) {
  OpenRoom();
  ASSERT_TRUE(game.Until([&] { return game.servers.FindRoom(1)->status == Room_Info::Loading; }));
  game.servers.EndMatch(1);
  game.Do("expect ResultUI/exit 30");
  ExpectSameRecordAsOnServers();
}

TEST_F(Duel, MayEndWhileItLoads) {
  OpenRoom();
  ASSERT_TRUE(game.Until([] { return Ingame::instance && !InGameUI::instance; }, 30));
  game.servers.EndMatch(1);
  game.Do("expect ResultUI/exit 30");
  EXPECT_FALSE(UIManager::IsOpen<NoticeUI>()) << "the waiting message is closed";
  ExpectSameRecordAsOnServers();
}

TEST_F(Duel, ShowsAnnouncementsThatArriveBeforeOrWhileItLoads) {
  game.servers.Tell("veteran", EntireMsgNotice{"The servers restart at noon."});
  OpenRoom();
  game.servers.Tell("veteran", EntireMsgNotice{"There will be new maps."});
  ASSERT_TRUE(game.Until([] { return InGameUI::instance; }, 30));
  for (const char* text : {"There will be new maps.", "The servers restart at noon."})
    EXPECT_TRUE(game.ShowsText(text)) << text;
  game.Do("wait 610");
  EXPECT_FALSE(UIManager::IsOpen<Popup_NoticeText>());
}

TEST_F(Duel, AnnouncementsAreShownAboveTheResult) {
  Begin();
  game.servers.EndMatch(1);
  game.Do("expect ResultUI/exit 15");
  game.servers.Tell("veteran", EntireMsgNotice{"The servers restart in five minutes."});
  ASSERT_TRUE(game.Until([] { return UIManager::IsOpen<Popup_NoticeText>(); }));
  EXPECT_TRUE(UIManager::GetOpen<Popup_NoticeText>()->object().GetInAncestors<ResultUI>());
}

// The message about the end crosses the client's message that it has loaded.
TEST_F(Duel, MayEndJustBeforeThePlayerEnters) {
  OpenRoom();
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
  OpenRoom();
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

TEST_F(Duel, IsPlayedInRounds) {
  Begin("press modes[1]\n");
  Ingame& match = *Ingame::instance;
  const eTEAMFLAG mine = Me().GetTeamFlag(), hers = Ann()->GetTeamFlag();
  EXPECT_NE(mine, hers);
  game.servers.SendInMatch("ann", EnterReq{});
  game.Do("key space\nwait 10");
  Kill();
  EXPECT_FALSE(InGameSend::ReadyToSend) << "the round is over";
  game.Do("wait 60");
  EXPECT_NEAR(MyPositionForAnn().y, Me().object().Position().y, .1f) << "ann sees the player land as well";
  Hit(Me().Id, 100);
  EXPECT_TRUE(Me().Status.IsAlive()) << "nobody dies between rounds";
  game.Do("wait 330");
  EXPECT_TRUE(InGameSend::ReadyToSend && Ann()->Status.IsAlive());
  Hit(Me().Id, 100);
  game.Do("wait 330");
  EXPECT_EQ(match.TeamPlayInfo[mine], 1);
  EXPECT_EQ(match.TeamPlayInfo[hers], 1);
  EXPECT_EQ(match.CurrentRound, 3);
  EXPECT_TRUE(Me().Status.IsAlive());
  for (int rounds = 2; rounds <= 5; ++rounds) {
    Kill();
    EXPECT_EQ(match.TeamPlayInfo[mine], rounds);
    if (rounds < 5) game.Do("wait 330");
  }
  EXPECT_TRUE(game.Until([] { return UIManager::IsOpen<ResultUI>(); }, 15));
  EXPECT_EQ(Me().PlayData.RoundWin, 5);
  EXPECT_EQ(Me().PlayData.RoundLose, 1);
  const ResultUI& result = *UIManager::GetOpen<ResultUI>();
  EXPECT_EQ((mine == eTEAMFLAG::REDTEAM ? result.redScore : result.blueScore)->text, "5");
  EXPECT_TRUE(result.names->IsShown() && !result.board->IsShown()) << "first the winning team";
  game.Do("wait 330");
  EXPECT_TRUE(result.board->IsShown()) << "then the whole scoreboard";
}

TEST_F(Duel, ForPointsHasNoRounds) {
  const auto record = [this] {
    servers::Record found;
    game.servers.Change("veteran", [&](servers::Account& account) { found = account.record; });
    return found;
  };
  const servers::Record before = record();
  Begin("press modes[2]\n");
  for (int kills = 1; !UIManager::IsOpen<ResultUI>() && kills <= 20; ++kills) {
    Kill();
    game.Do("wait 500");  // until her spawn protection has ended
  }
  EXPECT_TRUE(game.Until([] { return UIManager::IsOpen<ResultUI>(); }, 15));
  game.Do("wait 30");
  EXPECT_EQ(record().matches, before.matches + 1);
  EXPECT_EQ(record().rounds, before.rounds);
}

TEST_F(Duel, NobodyIsHitThroughAWall) {
  Begin();
  constexpr glm::vec3 up(0, 1, 0);
  const glm::vec3 eyes = Me().Head->Position(), beside = Me().object().Position() + Me().object().Forward() * 2.f;
  const auto goTo = [&](glm::vec3 at) { game.servers.SendInMatch("ann", MoveReq{ann, at}); };
  const auto shootAt = [&](glm::vec3 at) {
    const glm::vec3 point = at + up;
    InGameSend::Fire({{.victim = ann, .damage = 60, .direction = glm::normalize(point - eyes), .point = point}},
                     "Longshore");
    game.Do("wait 5");
    return 100 - Ann()->Status.Current.HP;
  };
  const servers::NavigationGraph navigation(CONTENT_FOLDER, game.servers.FindRoom(1)->state.map);
  int behindAWall = 0;
  while (!navigation.IsWallBetween(eyes, navigation.At(behindAWall) + up)) ++behindAWall;
  goTo(navigation.At(behindAWall));
  EXPECT_EQ(shootAt(navigation.At(behindAWall)), 0);
  EXPECT_EQ(shootAt(beside), 0) << "she was never there";
  game.Do("wait 300");
  goTo(beside);
  EXPECT_EQ(shootAt(beside), 60);
}

TEST_F(Duel, ASilentPlayerCannotTeleport) {
  Begin();
  game.servers.SendInMatch("ann", EnterReq{});
  const glm::vec3 here = Me().object().Position(), behind = here * glm::vec3(-1, 1, -1);
  ASSERT_GT(glm::distance(here, behind), 60);
  game.Do("wait 600");
  const double began = Time::now;
  bool isBelieved = false;
  const auto insist = [&] {
    InGameSend::CharacterMove(behind, 0, {}, 0);
    return isBelieved = isBelieved || glm::distance(MyPositionForAnn(), behind) < 1;
  };
  EXPECT_TRUE(game.Until(insist, 30)) << "accepted after a while";
  EXPECT_GT(Time::now - began, 5);
}

// Bob joins a match in progress.
TEST_F(Duel, AnotherPlayerJoinsLate) {
  for (const char* mode : {"", "press modes[1]\n"}) {
    SCOPED_TRACE(mode);
    Begin(mode);
    game.servers.Ask("bob", EnterRoomReq{"", UserInfo::Room().room_id});
    game.servers.Ask("bob", IntrusionModeReq{});
    game.servers.SendInMatch("bob", EnterReq{});
    game.servers.Ask("bob", EndDataLoadingReq{});
    game.Do("wait 10");
    uint16_t bob = 0;
    for (auto& [id, member] : UserInfo::Room().room_userdata)
      if (member.nickname == "bob") bob = id;
    const bool rounds = *mode;
    EXPECT_EQ(bool(Character::Find(bob)), !rounds) << "bob waits for the next round";
    bool isSent = false;
    for (const Packet& packet : game.servers.TakeReceivedInMatch("bob"))
      if (packet.id == uint16_t(AllAroundAck::id))
        isSent = isSent || Unpack<AllAroundAck>(packet.payload).fact.index() == 1;
    EXPECT_TRUE(isSent) << "the captain must send the current state";
    Kill();
    game.Do("wait 330");
    EXPECT_TRUE(Character::Find(bob));
    for (const char* name : {"ann", "bob"}) game.servers.Ask(name, LeaveRoomReq{});
    game.Do("wait 5");
    EXPECT_FALSE(Character::Find(bob));
    LeaveMatch();
    game.Do("expect Lobby_MainUI 20\nwait 10");
  }
}

TEST_F(Duel, ALatecomerCanReplaceTheOnlyOpponent) {
  Begin("press modes[1]\n");
  game.servers.Ask("bob", EnterRoomReq{"", 1});
  game.servers.Ask("bob", UserLocationReq{3});  // in ann's team
  game.servers.Ask("bob", IntrusionModeReq{});
  game.servers.Ask("ann", LeaveRoomReq{});
  game.Do("wait 400");
  EXPECT_TRUE(InGameSend::ReadyToSend) << "the next round has begun while bob is still loading";
  game.servers.SendInMatch("bob", EnterReq{});
  game.servers.Ask("bob", EndDataLoadingReq{});
  game.Do("wait 400");
  EXPECT_TRUE(Character::Find(game.servers.FindRoom(1)->state.members.at(1).id)) << "bob must not wait for minutes";
}

// Now the player is the one who joins late.
TEST_F(Duel, ThePlayerJoinsLate) {
  for (EGameModeType mode : {MODETYPE_SINGLE, MODETYPE_TEAM}) {
    SCOPED_TRACE(int(mode));
    const uint16_t bob = BeginWithBob(mode);
    game.servers.SendInMatch("ann", WeaponTypeReq{ann, int(Inventory::TypeValue::B)});
    Hit(bob, 40);
    game.servers.SendInMatch("ann", AllAroundReq{AllAround::PickUp{ann, bob, "Gull"}});
    game.servers.Ask("cid", EnterRoomReq{"", 1});  // and stays in the room
    JoinLate();
    game.Do("wait 10");
    EXPECT_EQ(IsMarkedDead(Me()), mode == MODETYPE_TEAM);
    game.Do("wait 20");
    FindAnn();
    EXPECT_EQ(PoolingManager::Character.GetList().size(), 3) << "only those who play";
    EXPECT_EQ(InputBlock::All, mode == MODETYPE_TEAM) << "in modes with rounds, latecomers wait for the next one";
    EXPECT_TRUE(Mouse::IsLocked()) << "and can look around meanwhile";
    EXPECT_EQ(Me().Status.IsDeath(), mode == MODETYPE_TEAM);
    EXPECT_EQ(InGameUI::instance->missionUI->ResultMessage->IsShown(), mode == MODETYPE_TEAM) << "and are told so";
    game.Do("wait 60");
    EXPECT_EQ(Character::Find(bob)->Status.Current.HP, 60) << "including damage from before joining";
    EXPECT_EQ(Ann()->Inven->CurrentType(), int(Inventory::TypeValue::B))
        << "otherwise her shots would be neither seen nor heard";
    EXPECT_EQ(Ann()->Inven->CurrentWeapon->OriginName, "Gull") << "she has picked it up";
    if (mode == MODETYPE_TEAM) {
      Hit(bob, 100);
      game.Do("wait 330");
      EXPECT_FALSE(InputBlock::All);
      EXPECT_TRUE(Me().Status.IsAlive());
      game.servers.SendInMatch("ann", AllAroundReq{AllAround::UserDataForNewUser{Me().Id, 200, {{.user = bob}}}});
      game.Do("wait 5");
      EXPECT_TRUE(Character::Find(bob)->Status.IsAlive()) << "he was dead before this round";
    }
    Hit(Me().Id, 40);
    EXPECT_EQ(Me().Status.Current.HP, 60);
    LeaveMatch();
    game.Do("expect Lobby_MainUI 20\nwait 10");
    for (const char* name : {"ann", "bob", "cid"}) game.servers.Ask(name, LeaveRoomReq{});
  }
}

TEST_F(Duel, LatecomersSeeEachOtherOnceBothPlay) {
  const auto load = [this] {
    game.servers.SendInMatch("cid", EnterReq{});
    game.servers.Ask("cid", EndDataLoadingReq{});
  };
  const auto count = [] { return PoolingManager::Character.GetList().size(); };
  for (const bool cidIsFirst : {false, true}) {
    SCOPED_TRACE(cidIsFirst);
    const uint16_t bob = BeginWithBob(MODETYPE_TEAM);
    game.servers.Ask("cid", EnterRoomReq{"", 1});
    game.servers.Ask("cid", IntrusionModeReq{});
    if (cidIsFirst) load();
    JoinLate();
    if (!cidIsFirst) load();
    game.Do("wait 70");
    EXPECT_EQ(count(), 3) << "cid waits for the next round";
    Hit(bob, 100);
    game.Do("wait 330");
    EXPECT_EQ(count(), 4);
    LeaveMatch();
    game.Do("expect Lobby_MainUI 20\nwait 10");
    for (const char* name : {"ann", "bob", "cid"}) game.servers.Ask(name, LeaveRoomReq{});
  }
}

// The local servers repeat the state during the next round. Others may not.
TEST_F(Duel, LatecomersLearnTheStateFromTheCaptain) {
  const uint16_t bob = BeginWithBob(MODETYPE_TEAM);
  BeginToJoin();
  ASSERT_TRUE(game.Until([] { return bool(Character::MyPlayer); }));
  Hit(bob, 100);
  ASSERT_TRUE(game.Until([] { return InGameSend::ReadyToSend; })) << "between the rounds";
  const std::vector<AllAround::UserData> players = {{.user = ann, .hp = 30}, {.user = bob, .deaths = 1}};
  Network_Ingame::ReceiveInGameServer(Pack(AllAroundAck{{AllAround::UserDataForNewUser{Me().Id, 200, players}}}));
  Network_Ingame::ReceiveInGameServer(Pack(AllAroundAck{{AllAround::TeamWinDataForNewUser{Me().Id, 0, 1}}}));
  EXPECT_EQ(Ann()->Status.Current.HP, 30);
  ASSERT_TRUE(game.Until([] { return Me().Status.IsAlive(); }));
  EXPECT_EQ(Ingame::instance->CurrentRound, 2);
}

TEST_F(Duel, ARoundThatStartsDuringLoadingDoesNotLetThePlayerAct) {
  BeginWithBob(MODETYPE_TEAM);
  BeginToJoin();
  ASSERT_TRUE(game.Until([] { return bool(Character::MyPlayer); }));
  InGameReceive::GameRoundStartEvent();
  EXPECT_TRUE(InputBlock::All);
}

TEST_F(Duel, TheScoreIsKnownAfterALostConnectionWhileJoiningLate) {
  Hit(BeginWithBob(MODETYPE_SINGLE), 100);
  JoinLate();
  LoseConnectionFor(300);
  game.Do("wait 240");
  EXPECT_EQ(Ann()->PlayData.KillCount, 1);
}

TEST_F(Duel, KillsCountOnceIfTheGameServerIsLateWhileJoiningLate) {
  const uint16_t bob = BeginWithBob(MODETYPE_SINGLE);
  JoinLate();
  for (const char* server : {"match", "game"}) game.servers.Break(std::string(server) + ":dead");
  Hit(bob, 100);
  game.Do("wait 60");
  game.EndFault("match");
  game.Do("wait 180");
  game.EndFault("game");
  game.Do("wait 60");
  EXPECT_EQ(Character::Find(bob)->PlayData.DeadCount, 1);
  EXPECT_EQ(Ann()->PlayData.KillCount, 1);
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

TEST_F(Duel, TheScopeClosesBetweenRounds) {
  Begin("press modes[1]\n");
  Me().Inven->ReceiveType(Inventory::TypeValue::B);
  Me().Inven->Revive();
  game.Do("wait 120\nkey mouseright down\nwait 2\nkey mouseright up\nwait 30");
  EXPECT_TRUE(Me()._PlayerCamera->isZoom);
  Kill();
  EXPECT_FALSE(Me()._PlayerCamera->isZoom) << "the round is over";
}

TEST_F(Duel, ContinuesThreeSecondsAfterALostConnection) {
  Begin();
  for (double seconds : {2., 10., 60.}) {
    LoseConnectionFor(int(seconds * 60));
    game.Do("wait 180");
    Hit(Me().Id, 10);
    EXPECT_LT(Me().Status.Current.HP, 100) << "can be hit three seconds after an outage of " << seconds;
    EXPECT_EQ(game.Message(), "");
    Me().Status.Init();
  }
}

// A suspended device also loses messages, but without noticing the silence.
TEST_F(Duel, CatchesUpAfterALostConnection) {
  Begin();
  for (const bool isSuspended : {false, true}) {
    SCOPED_TRACE(isSuspended);
    const glm::vec3 there = Me().object().Position() + Me().object().Forward() * (isSuspended ? 6.f : 3.f);
    game.servers.Break("match:dead");
    game.servers.SendInMatch("ann", MoveReq{ann, there});
    Hit(Me().Id, 40);
    constexpr int frames = 1200;
    if (isSuspended)
      for (int frame = 0; frame < frames; ++frame) game.servers.Advance(1. / 60);
    else game.Do("wait " + std::to_string(frames));
    game.EndFault("match");
    if (isSuspended) World::Frame(frames / 60.);
    game.Do("wait 180");
    EXPECT_EQ(game.Message(), "");
    EXPECT_EQ(Me().Status.Current.HP, isSuspended ? 20 : 60);
    EXPECT_LT(glm::distance(Ann()->object().Position(), there), 1) << "her new position is known";
  }
}

TEST_F(Duel, OldShotsAreNotHeardAfterTheDeviceWasSuspended) {
  Begin();
  const std::string gun = Ann()->Inven->CurrentWeapon->OriginName;
  for (int frame = 0; frame < 1200; ++frame) {
    game.servers.Advance(1. / 60);
    if (frame % 60 == 0) game.servers.SendInMatch("ann", FireReq{ann, gun, {{.direction = {frame, 0, 1}}}});
  }
  World::Frame(20);
  game.Do("wait 1");
  EXPECT_LT(PoolingManager::Effect.GetList("MuzzleFlash_3rd").size(), 3);
}

TEST_F(Duel, PlayersRespawnWhereTheServersExpectThem) {
  for (const char* mode : {"press modes[0]\n", "press modes[2]\n"}) {
    SCOPED_TRACE(mode);
    Begin(mode);
    const servers::NavigationGraph navigation(CONTENT_FOLDER, game.servers.FindRoom(1)->state.map);
    for (int life = 0; life < 3; ++life) {
      game.servers.TakeReceived("ann");
      while (Me().Status.IsAlive()) Hit(Me().Id, 100);
      ASSERT_TRUE(game.Until([] { return Me().Status.IsAlive(); }));
      for (const Packet& packet : game.servers.TakeReceived("ann"))
        if (packet.id == UserReviveNotice::id) {
          const uint8_t spawn = Unpack<UserReviveNotice>(packet.payload).users.at(0).spawn;
          const bool alone = Me().GetTeamFlag() == eTEAMFLAG::INDIVIDUAL,
                     blue = Me().GetTeamFlag() == eTEAMFLAG::BLUETEAM;
          const glm::vec3 at =
              alone ? navigation.SpawnPoint(servers::NavigationGraph::Alone, spawn)
                    : navigation.SpawnPoint(blue ? servers::NavigationGraph::Blue : servers::NavigationGraph::Red,
                                            spawn / 2);
          EXPECT_LT(glm::distance(Me().object().Position(), at), 1) << life;
        }
      game.Do("wait 200");
    }
    LeaveMatch();
    game.Do("expect Lobby_MainUI 20\nwait 10");
    game.servers.Ask("ann", LeaveRoomReq{});
  }
}

// The connection is lost for a while, at different moments while the match starts.
TEST_F(Duel, ContinuesAfterALostConnectionDuringTheStart) {
  const int moments[] = {20, 160, 240};  // frames since the start button
  for (int frames : moments) {
    SCOPED_TRACE(frames);
    OpenRoom();
    game.Do("wait " + std::to_string(frames));
    LoseConnectionFor(400);
    ASSERT_TRUE(game.Until(HasBegun, 40));
    FindAnn();
    Kill();
    EXPECT_EQ(Me().PlayData.KillCount, 1);
    LeaveMatch();
    game.Do("expect Lobby_MainUI 20\nwait 10");
    game.servers.Ask("ann", LeaveRoomReq{});
  }
}

// The match doesn't wait for slow devices.
TEST_F(Duel, APlayerWhoWasKilledWhileLoadingCanFight) {
  OpenRoom();
  ASSERT_TRUE(game.Until([] { return bool(Ingame::instance); }, 30));
  ann = game.servers.FindRoom(1)->state.members.at(1).id;
  game.servers.Ask("ann", EndDataLoadingReq{});
  for (int frame = 0; frame < 1000; ++frame) game.servers.Advance(1. / 60);
  Hit(UserInfo::User().id, 100);
  ASSERT_TRUE(game.Until(HasBegun, 30));
  Kill();
  EXPECT_EQ(Me().PlayData.KillCount, 1);
}

// Only datagrams are lost, so the connection to the game server doesn't reveal it.
TEST_F(Duel, WarnsWhenTheMatchServerDoesNotAnswer) {
  Begin();
  game.servers.Break("match:dead");
  game.Do("wait 500");
  EXPECT_TRUE(UIManager::IsOpen<NoticeUI>()) << "the player is warned";
  game.EndFault("match");
  game.Do("wait 180");
  EXPECT_FALSE(UIManager::IsOpen<NoticeUI>());
  game.servers.Break("match:dead");
  game.Do("wait 5700");
  EXPECT_EQ(game.Message(), GetText(Texts::connectionLost) + "\n- ErrorCode 01 -");
}

TEST_F(Duel, NoticesALostConnectionBetweenRounds) {
  for (const auto& [fault, code] : {std::pair("game:cut", ""), {"game:dead", "\n- ErrorCode 01 -"}}) {
    SCOPED_TRACE(fault);
    Begin("press modes[1]\n");
    Hit(Me().Id, 100);
    game.Do("wait 60");
    game.servers.Break(fault);
    if (std::string(fault) == "game:dead") game.servers.Break("match:dead");
    EXPECT_TRUE(game.Until([this] { return !game.Message().empty(); }, 120));
    EXPECT_EQ(game.Message(), GetText(Texts::connectionLost) + code);
    for (const char* server : {"game", "match"}) game.EndFault(server);
    game.ReturnToTitle();
    game.EnterLobby("veteran");
    game.servers.Ask("ann", LeaveRoomReq{});
  }
}

// Its connection stays open, but nothing arrives any more.
TEST_F(Duel, DoesNotWaitForeverForTheGameServer) {
  for (const int frames : {20, 200}) {  // since the start button: while the map loads, and while waiting for the others
    SCOPED_TRACE(frames);
    OpenRoom();
    game.Do("wait " + std::to_string(frames));
    game.servers.Break("game:dead");
    EXPECT_TRUE(game.Until([this] { return !game.Message().empty(); }, 120));
    EXPECT_EQ(game.Message(), GetText(Texts::connectionLost));
    game.EndFault("game");
    game.ReturnToTitle();
    game.EnterLobby("veteran");
    game.servers.Ask("ann", LeaveRoomReq{});
  }
}

// Dead players chat with the dead of their own team. Markup in messages isn't interpreted.
TEST_F(Duel, DeadPlayersChatWithEachOther) {
  Begin();
  constexpr uint8_t alone = 2, toRed = 3;
  auto hear = [&](uint8_t type, const std::string& text) {
    game.servers.Tell("veteran", ChatInRoomAllAck{type, "ann", text});
    game.Do("wait 3");
  };
  hear(alone, "he lives");
  Hit(Me().Id, 100);
  hear(alone, "<size=90>I see you</size>");
  hear(toRed, "not for him");
  game.Do("key enter");
  Devices::Type("two at the tents, Bastard");
  game.Do("wait 5\nkey enter");
  Devices::Type("now three");
  game.Do("wait 5\npress send");
  std::string lines;
  InGameUI::instance->chattingSystem->contentTr->Each<Label>([&](Label& line) { lines += line.text + "\n"; });
  EXPECT_EQ(lines, "<color=#9dc3e6>[All] ann</color>  " + EscapeTags("<size=90>I see you</size>") +
                       "\n<color=#a9cd8e>[All] Veteran</color>  two at the tents, *******\n"
                       "<color=#a9cd8e>[All] Veteran</color>  now three\n");
  std::string heard;
  for (const Packet& packet : game.servers.TakeReceived("ann"))
    if (packet.id == ChatInRoomAllAck::id) heard += Unpack<ChatInRoomAllAck>(packet.payload).text;
  EXPECT_EQ(heard, "two at the tents, *******now three");
  game.Do("wait 330");
  EXPECT_FALSE(InGameUI::instance->chattingWindowObj->IsActive()) << "the player has respawned";
}

// The match ends while the connection is lost, and still only once.
TEST_F(Duel, EndsOnceAfterALostConnection) {
  const int money = UserInfo::User().salary;
  Begin();
  for (int kills = 0; kills < 10; ++kills) {
    Kill();
    if (kills == 4 || kills == 9) LoseConnectionFor(600);
    if (kills < 9) game.Do("wait 330");
  }
  game.Do("expect ResultUI/exit 15");
  EXPECT_EQ(Me().PlayData.KillCount, 10);
  EXPECT_EQ(UserInfo::User().salary, money + 430) << "for ten kills, doubled";
  game.Do("press ResultUI/exit\nexpect Lobby_EnterRoomUI/startButton 20\nwait 10");
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

// Datagrams are lost, duplicated and reordered, and both servers report each kill.
TEST_F(Duel, HasTheRightScoreOnABadConnection) {
  Begin("press modes[2]\n");
  game.servers.Break("match:lossy");
  for (int i = 0; i < 12; ++i) {
    while (Ann()->Status.IsAlive()) Kill();
    while (Me().Status.IsAlive()) Hit(Me().Id, 100);
    game.Do("wait 400");
  }
  int kills = 0, deaths = 0;
  for (const Packet& packet : game.servers.TakeReceived("ann"))
    if (packet.id == XQ_USER_DEAD_NOTICE) ++(Unpack<UserDeadNotice>(packet.payload).dead == ann ? kills : deaths);
  EXPECT_EQ(kills, 12);
  EXPECT_EQ(Me().PlayData.KillCount, kills);
  EXPECT_EQ(Me().PlayData.DeadCount, deaths);
  EXPECT_EQ(Ann()->PlayData.KillCount, deaths);
  EXPECT_EQ(Ann()->PlayData.DeadCount, kills);
  EXPECT_EQ(Ingame::instance->TeamPlayInfo[Me().GetTeamFlag()], 5 * kills);
}

TEST_F(Duel, AKeyPressCountsEvenIfItsMessageIsLost) {
  Begin();
  const auto pressUnheard = [this](const std::string& key) {
    game.servers.Break("match:silent");
    game.Do("key " + key + "\nwait 10");
    game.EndFault("match");
    game.Do("wait 200");
  };
  pressUnheard("Digit2");
  Weapon& held = *Me().Inven->CurrentWeapon;
  EXPECT_EQ(Me().Inven->SlotOf(held), Inventory::Sub);
  held.CurrentMagazine = 1;
  pressUnheard("R");
  EXPECT_GT(held.CurrentMagazine, 1);
}

TEST_F(Duel, AGrenadeExplodesOnceEvenIfAMessageIsLost) {
  Begin();
  Me().Status.Current.Invincibility = true;
  for (const int silentFrom : {0, 170}) {  // during the throw or the explosion
    game.servers.TakeReceivedInMatch("ann");
    for (int frame = 0; frame < 300; frame += 10) {
      if (frame == silentFrom) game.servers.Break("match:silent");
      if (frame == silentFrom + 20) game.EndFault("match");
      if (frame == 0)
        InGameSend::ThrowGrenade(Me().object().Position() + glm::vec3(0, 1.5f, 0), {8, 12, 8}, "Frag Grenade", 100,
                                 GrenadeType::Bomb);
      game.Do("wait 10");
    }
    std::map<uint16_t, int> seen;
    for (const Packet& packet : game.servers.TakeReceivedInMatch("ann")) ++seen[packet.id];
    EXPECT_EQ(seen[uint16_t(ThrowGrenadeAck::id)], 1) << silentFrom;
    EXPECT_EQ(seen[uint16_t(BombAck::id)], 1) << silentFrom;
  }
}

TEST_F(Duel, AnExplosionWoundsOnceEvenIfAMessageIsLost) {
  Begin();
  Me().Status.Current.Invincibility = true;
  game.servers.SendInMatch("ann", MoveReq{ann, Me().object().Position() + Me().object().Forward() * 6.2f});
  int health = 100;
  for (const char* early : {"silent", "slow"}) {  // loses the explosion, or only its reply
    InGameSend::ThrowGrenade(Me().object().Position() + glm::vec3(0, 1.5f, 0), {}, "Frag Grenade", 100,
                             GrenadeType::Bomb);
    game.Do("wait 170");
    game.servers.Break(std::string("match:") + early);
    game.Do("wait 20");
    game.servers.Break("match:silent");
    game.Do("wait 12");
    game.EndFault("match");
    game.Do("wait 100");
    const int wound = health - Ann()->Status.Current.HP;
    EXPECT_TRUE(wound > 30 && wound < 40) << early << ": " << wound;
    health -= wound;
  }
}

// The servers have received the explosion, but their reply is lost.
TEST_F(Duel, TheThrowerSeesADeadlyExplosionWhoseReplyIsLost) {
  Begin();
  Hit(ann, 99);
  game.servers.SendInMatch("ann", MoveReq{ann, Me().object().Position() + Me().object().Forward() * 2.f});
  Me().Status.Current.Invincibility = true;
  InGameSend::ThrowGrenade(Me().object().Position() + glm::vec3(0, 1.5f, 0), {}, "Frag Grenade", 100,
                           GrenadeType::Bomb);
  game.Do("wait 170");
  game.servers.Break("match:slow");
  game.Do("wait 20");
  game.servers.Break("match:silent");
  game.Do("wait 12");
  game.EndFault("match");
  EXPECT_TRUE(Ann()->Status.IsDeath());
  const auto isSeen = [] {
    return bool(PoolingManager::Effect.First([](const Effect& one) { return one.object().name == "Bomb3"; }));
  };
  EXPECT_TRUE(game.Until(isSeen, 1));
}

TEST_F(Duel, AllAgreeOnAWeaponWhoseReplyIsLost) {
  Begin();
  game.servers.Break("match:slow");
  game.Do("key Digit2\nwait 10");
  game.servers.Break("match:silent");
  game.Do("wait 90");  // until the player's client no longer repeats the request
  game.EndFault("match");
  game.Do("wait 200");
  EXPECT_EQ(MySlotOnServers(), Me().Inven->SlotOf(*Me().Inven->CurrentWeapon));
}

TEST_F(Duel, OthersSeeWhereThePlayerHasStoppedEvenIfItsMessagesAreLost) {
  Begin();
  game.Do("key w down\nwait 30");
  game.servers.Break("match:silent");
  game.Do("wait 20\nkey w up\nwait 40");
  game.EndFault("match");
  game.Do("wait 180");
  EXPECT_LT(glm::distance(MyPositionForAnn(), Me().object().Position()), .1f);
}

// The first replies are lost. Others already see the knife, and the server repeats that just before the last reply.
TEST_F(Duel, AWeaponThatArrivesLateStaysInTheHands) {
  Begin();
  game.servers.Break("match:silent");
  game.Do("key Digit3\nwait 62");
  game.EndFault("match");
  for (const bool isRepeated : {true, false})
    Network_Ingame::ReceiveInGameServer(Pack(InputAck{{Me().Id, KeyEvent::Weapon3, true, isRepeated}}));
  game.Do("wait 120");
  EXPECT_EQ(Me().Inven->SlotOf(*Me().Inven->CurrentWeapon), Inventory::Knife);
}

// However fast ann switches weapons, and whatever messages are lost.
TEST_F(Duel, OthersAreShownWithTheirCurrentWeapon) {
  Begin();
  const auto press = [this](KeyEvent key) {
    game.servers.SendInMatch("ann", InputReq{ann, key});
    game.Do("wait 5");
  };
  const auto seen = [this] {
    game.Do("wait 150");
    return Ann()->Inven->SlotOf(*Ann()->Inven->CurrentWeapon);
  };
  press(KeyEvent::Weapon3);
  press(KeyEvent::Weapon1);
  EXPECT_EQ(seen(), Inventory::Main);
  press(KeyEvent::Weapon3);
  game.servers.SendInMatch("ann", AnimationReq{ann, AnimationType::Fire, ThirdType::Knife});
  EXPECT_EQ(seen(), Inventory::Knife);
  press(KeyEvent::Weapon1);
  press(KeyEvent::Weapon3);
  game.servers.SendInMatch("ann", AnimationReq{ann, AnimationType::Fire, ThirdType::Knife});
  EXPECT_EQ(seen(), Inventory::Knife);
  EXPECT_FALSE(Ann()->Inven->CurrentWeapon->IsBeingPutAway()) << "it would no longer move";
  game.servers.Break("match:silent");
  press(KeyEvent::Weapon1);
  game.EndFault("match");
  EXPECT_EQ(seen(), Inventory::Main);
}

TEST_F(Duel, APickedUpGunIsShownEvenIfItsMessageIsLost) {
  Begin();
  const std::string gun = "Longshore";
  const AllAroundReq pickUp{AllAround::PickUp{ann, Me().Id, gun}};
  game.servers.Break("match:silent");
  game.servers.SendInMatch("ann", pickUp);
  game.EndFault("match");
  game.servers.SendInMatch("ann", FireReq{ann, gun, {{}}});
  game.Do("wait 100");
  EXPECT_EQ(Ann()->Inven->CurrentWeapon->OriginName, gun);
  game.servers.SendInMatch("ann", pickUp);  // the player has already respawned
  game.Do("wait 5");
  EXPECT_TRUE(Me().Inven->CurrentWeapon) << "living players keep their weapon";
}

TEST_F(Duel, AChosenWeaponSetCountsEvenIfItsMessageIsLost) {
  Begin();
  for (const auto& [set, silentFrames] : {std::pair(Inventory::TypeValue::B, 10), {Inventory::TypeValue::A, 200}})
    for (int life = 1; life <= 3; ++life) {
      while (Me().Status.IsAlive()) Hit(Me().Id, 100);
      if (life == 1) {
        game.servers.Break("match:silent");
        Me().Inven->ChangeType(set);
        game.Do("wait " + std::to_string(silentFrames));
        game.EndFault("match");
      }
      ASSERT_TRUE(game.Until([] { return Me().Status.IsAlive(); }));
      EXPECT_EQ(Me().Inven->CurrentType(), int(set)) << life;
      game.Do("wait 60");
    }
}

TEST_F(Duel, QuickMessagesOpenedBetweenRoundsAreClosedInTheNext) {
  Begin("press modes[1]\n");
  Kill();
  game.Do("wait 60\nkey enter\nwait 5");
  EXPECT_TRUE(Me()._PlayerCamera->BlockRotate);
  ASSERT_TRUE(game.Until(HasBegun));
  game.Do("wait 5");
  EXPECT_FALSE(Me()._PlayerCamera->BlockRotate) << "the player can look around";
}

TEST_F(Duel, AWeaponSetCanBeChosenBetweenRounds) {
  Begin("press modes[1]\n");
  Hit(Me().Id, 100);
  game.Do("wait 60");
  Me().Inven->ChangeType(Inventory::TypeValue::B);
  ASSERT_TRUE(game.Until([] { return Me().Status.IsAlive(); }));
  EXPECT_EQ(Me().Inven->CurrentType(), int(Inventory::TypeValue::B));
}

// The event mode only has grenades; all but the first kind must be bought.
TEST_F(Duel, IsPlayedWithGrenadesInTheEventMode) {
  game.servers.Ask("ann", CreateRoomReq{.mode = MODETYPE_EVENT, .name = "war", .maxUsers = 8});
  game.Do(
      "wait 30\npress rooms\nexpect WaitingRoomOBJ 5\nwait 20\npress WaitingRoomOBJ\npress join\nexpect readyButton 5\nwait 70\npress readyButton\nwait 10");
  game.servers.Ask("ann", GameStartReq{});
  game.servers.SendInMatch("ann", EnterReq{});
  game.servers.Ask("ann", EndDataLoadingReq{});
  ASSERT_TRUE(game.Until(HasBegun, 30));
  FindAnn();
  Me().SetPosition({-3, -.3f, 34}, {0, 90, 0});  // in the stream, where both sides meet
  game.Do("wait 900");                           // until the servers accept the position
  game.servers.SendInMatch("ann", MoveReq{ann, Me().object().Position() + Me().object().Forward() * 6.f});
  Me()._PlayerCamera->RotateValue(30, Me().object().Angles().y);
  const auto toss = [this] { game.Do("wait 60\nkey MouseLeft down\nwait 30\nkey MouseLeft up"); };
  toss();
  EXPECT_TRUE(game.Until([this] { return Ann()->Status.IsDeath(); }, 5));
  EXPECT_TRUE(game.Until([this] { return Ann()->Status.IsAlive() && Me().Status.Current.HP > 50; }, 10));

  game.Do("key Digit3\nwait 5\nkey Digit3");  // buys one, then takes it
  EXPECT_LT(Me().m_event->Point, 700);
  Me()._PlayerCamera->RotateValue(24, Me().object().Angles().y);  // far enough for the blast not to hurt the player
  toss();
  int losses = 0;  // how often the player lost a little health
  for (int frame = 0, health = Me().Status.Current.HP; frame < 300; ++frame) {
    game.Do("wait 1");
    losses += Me().Status.Current.HP < health;
    health = Me().Status.Current.HP;
  }
  EXPECT_GT(losses, 5);

  Hit(Me().Id, 100, "M67_Grenade");
  EXPECT_TRUE(game.Until([] { return Me().Status.IsAlive(); }, 10));
  const auto& shown = InGameUI::instance->grenadeModeUI->grenadeItem;
  const auto expectFreeKind = [&] {
    EXPECT_TRUE(shown[0].selectObj->IsActive() && !shown[2].selectObj->IsActive()) << "the free kind is selected";
  };
  game.Do("wait 1");
  expectFreeKind();
  game.Do("wait 90");
  game.servers.Break("match:silent");
  game.Do("key Digit3\nwait 3");
  EXPECT_TRUE(shown[2].selectObj->IsActive()) << "at once";
  game.Do("wait 90");
  expectFreeKind();  // the request was lost
}

// Covers all modes and maps, and different ways to end a match. MATCHES=100 plays 100 matches in a row.
TEST_F(Duel, CanBePlayedAgainAndAgain) {
  const char* count = std::getenv("MATCHES");
  const int matches = count ? std::atoi(count) : 4;
  enum End { Won, Lost, Ended, LeftAlone, Left, ends };
  constexpr int forTeams[] = {0, 1, 2, 3, 4, 7, 8};  // indices in the map picker
  for (int match = 0; match < matches; ++match) {
    const int mode = match % 3, end = match % ends,
              map = mode == 1 ? forTeams[match % std::size(forTeams)] : match % 10;
    SCOPED_TRACE(fmt::format("match {} mode {} map {} end {}", match, mode, map, end));
    game.Do(fmt::format(
        "press rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 3\npress Lobby_WaitingRoomUI/create\npress modes[{}]\n"
        "press Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 5\nwait 10\npress mapButton\nwait 10\n"
        "press MapOption[{}]\npress ok\nwait 10",
        mode, map));
    for (const char* name : {"veteran", "ann"}) Arm(game.servers, name, "A0210");  // a new rifle, as they wear out
    game.servers.Ask("ann", EnterRoomReq{"", 1});
    game.servers.Ask("ann", GameReadyReq{StatusType::Ready});
    game.Do("wait 70\npress startButton");
    game.servers.SendInMatch("ann", EnterReq{});
    ASSERT_TRUE(game.Until(HasBegun, 30));
    FindAnn();
    const auto isOver = [] { return UIManager::IsOpen<ResultUI>(); };
    for (int lives = 0; lives < 40 && (end == Won || end == Lost) && !isOver(); ++lives) {
      if (end == Won) Kill();
      else Hit(Me().Id, 100);
      game.Do("wait 330");
    }
    if (end == Ended) game.servers.EndMatch(1);
    if (end == LeftAlone) game.servers.Ask("ann", LeaveRoomReq{});
    if (end == Left) {
      LeaveMatch();
    } else {
      ASSERT_TRUE(game.Until(isOver, 30));
      ExpectSameRecordAsOnServers();
      game.Do("wait 60\npress ResultUI/exit\nexpect Lobby_EnterRoomUI 20\nwait 70");
      while (engine::Console::Run("expect quick_match 0") != "ok") game.Do("key back\nwait 70");
    }
    game.Do("expect quick_match 20\nwait 30");
    EXPECT_EQ(UserInfo::Room().room_id, 0);
    ExpectSameRecordAsOnServers();
    game.servers.Ask("ann", LeaveRoomReq{});
    game.servers.TakeReceived("ann");
    game.servers.TakeReceivedInMatch("ann");
  }
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

// Some match servers confirm that a player has left, which may arrive after the match's scene has ended.
TEST_F(Duel, IgnoresLateMessagesOfThePreviousOne) {
  Begin();
  game.servers.WatchMatch(1, [](const servers::Match& match) { match.State().TellAll(NetDisconAck{Me().Id, true}); });
  LeaveMatch();
  game.servers.Ask("ann", LeaveRoomReq{});
  game.Do("expect quick_match 30");
  OpenRoom();
  EXPECT_TRUE(game.Until([] { return !LoadSceneManager::instance->isChanging && HasBegun(); }, 30));
  EXPECT_EQ(game.Message(), "");
}
