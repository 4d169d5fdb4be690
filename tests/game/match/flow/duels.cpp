#include "duel.h"

#include "engine/app/console.h"
#include "engine/input/devices.h"
#include "engine/input/keys.h"
#include "engine/text/tags.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/message_boxes.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/characters/equip_manager.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/leaving.h"
#include "game/match/flow/result_ui.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/weapons/event_grenade.h"
#include "game/match/weapons/inventory.h"
#include "messages/chat.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "servers/match/navigation_graph.h"
#include "servers/rooms/room.h"
#include "tests/arms.h"

using enum EGameModeType;

TEST_F(Duel, IsPlayedToTheEnd) {
  const auto isMarked = [](const Character& body) { return body.object().Get<Equip3>()->Looks->edge.a > 0; };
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
    EXPECT_TRUE(isMarked(*Ann()) && !isMarked(Me())) << "marked as an enemy";
    Kill();
    EXPECT_FALSE(isMarked(*Ann())) << "not marked while dead";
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

TEST_F(Duel, ShowsAnnouncementsThatArriveBeforeOrWhileItLoads) {
  game.servers.Tell("veteran", EntireMsgNotice{"The servers restart at noon."});
  StartMatch();
  game.servers.Tell("veteran", EntireMsgNotice{"There will be new maps."});
  ASSERT_TRUE(game.Until([] { return InGameUI::instance; }, 30));
  for (const char* text : {"There will be new maps.", "The servers restart at noon."})
    EXPECT_TRUE(game.ShowsText(text)) << text;
  game.Do("wait 610");
  EXPECT_FALSE(UIManager::IsOpen<Popup_NoticeText>());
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

TEST_F(Duel, NobodyIsHitLongAfterTakingCover) {
  Begin();
  const glm::vec3 eyes = Me().Head->Position(), beside = Me().object().Position() + Me().object().Forward() * 2.f,
                  point = beside + glm::vec3(0, 1, 0);
  const servers::NavigationGraph navigation(CONTENT_FOLDER, game.servers.FindRoom(1)->state.map);
  const glm::vec3 cover = navigation.At(navigation.Nearest(beside + Me().object().Forward() * 12.f));
  const auto goTo = [&](glm::vec3 at) { game.servers.SendInMatch("ann", MoveReq{ann, at}); };
  game.Do("wait 300");  // until her spawn protection has ended
  for (const auto& [frames, damage] : {std::pair{60, 20}, {180, 0}}) {
    goTo(beside);
    game.Do("wait 60");
    goTo(cover);
    game.Do(fmt::format("wait {}", frames));
    const int before = Ann()->Status.Current.HP;
    InGameSend::Fire({{.victim = ann, .damage = 20, .direction = glm::normalize(point - eyes), .point = point}},
                     "Longshore");
    game.Do("wait 5");
    EXPECT_EQ(before - Ann()->Status.Current.HP, damage) << frames;
  }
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

// Others would see an unsteady run. A real frame may be slightly shorter than a sixtieth of a second.
TEST_F(Duel, MovementIsReportedTenTimesASecondEvenIfFramesAreShorter) {
  Begin();
  Devices::Press(Key::W, true);
  game.Do("wait 60");
  game.servers.TakeReceivedInMatch("ann");
  for (int frame = 0; frame < 120; ++frame) {
    Devices::Frame();
    World::Frame(.0166);
  }
  game.Do("wait 2");
  EXPECT_NEAR(game.servers.TakeReceivedInMatch("ann").size(), 20, 1);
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

TEST_F(Duel, ARespawnShowsTheSpawnPointAtOnce) {
  Begin("press modes[0]\n");
  while (Me().Status.IsAlive()) Hit(Me().Id, 100);
  game.Do("wait 120");  // until the body lies still
  const auto eye = [] { return Me()._PlayerCamera->object().Position(); };
  std::vector<glm::vec3> views{eye()};  // without repetitions
  ASSERT_TRUE(game.Until([&] {
    if (glm::distance(views.back(), eye()) > 1) views.push_back(eye());
    return Me().Status.IsAlive();
  }));
  EXPECT_EQ(views.size(), 2) << "first the dead body, then the spawn point";
}

TEST_F(Duel, WatchingOthersDoesNotTurnARespawnedPlayer) {
  Begin("press modes[0]\n");
  for (int life = 0; life < 4; ++life) {
    while (Me().Status.IsAlive()) Hit(Me().Id, 100);
    game.Do("wait " + std::to_string(150 + life));
    ASSERT_TRUE(game.Until([] {
      engine::Devices::Press(Key::MouseLeft, !engine::Keys::Held(Key::MouseLeft));  // impatient
      return Me().Status.IsAlive();
    }));
    const auto& spawns = Ingame::instance->IndividualSpawnPosition;
    const auto distance = [](const Ref<Object>& to) { return glm::distance(to->Position(), Me().object().Position()); };
    const Ref<Object> spawn =
        *std::min_element(spawns.begin(), spawns.end(), [&](auto& a, auto& b) { return distance(a) < distance(b); });
    EXPECT_NEAR(std::remainder(Me()._PlayerCamera->Look().y - spawn->Angles().y, 360), 0, 1) << life;
    engine::Devices::Press(Key::MouseLeft, false);
    game.Do("wait 200");
  }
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

// The match doesn't wait for slow devices.
TEST_F(Duel, APlayerWhoWasKilledWhileLoadingCanFight) {
  StartMatch();
  ASSERT_TRUE(game.Until([] { return bool(Ingame::instance); }, 30));
  ann = game.servers.FindRoom(1)->state.members.at(1).id;
  game.servers.Ask("ann", EndDataLoadingReq{});
  for (int frame = 0; frame < 1000; ++frame) game.servers.Advance(1. / 60);
  Hit(UserInfo::User().id, 100);
  ASSERT_TRUE(game.Until(HasBegun, 30));
  Kill();
  EXPECT_EQ(Me().PlayData.KillCount, 1);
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
  game.Do("wait 60\nkey b\nwait 5");
  const auto isEmpty = [](size_t set) { return InGameUI::instance->weaponInfoUI->slotObjs[set]->Child(2)->IsShown(); };
  EXPECT_TRUE(!isEmpty(1) && isEmpty(2)) << "C only has the grenades that are in all sets";
  game.Do("press slotObjs[1]");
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
