#include <gtest/gtest.h>

#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/match/camera/watching.h"
#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/player_camera.h"
#include "game/match/flow/ingame.h"
#include "game/match/flow/network_ingame.h"
#include "game/match/flow/texts.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/missions/mission.h"
#include "game/match/weapons/hands.h"
#include "game/match/weapons/inventory.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "online_game.h"

namespace {
constexpr uint16_t me = 1, red = 3, blue = 4;

// A team match without a match server: the player's own messages come back as replies, and the test sends those of the
// others.
struct TeamMatch {
  TeamMatch(int map, eSceneType scene, eTEAMFLAG side, DeviceKind device = DeviceKind::Desktop)
      : game({.device = device}) {
    game.EnterLobby("veteran");
    constexpr uint16_t force = 1001;
    GameRoomData& room = UserInfo::Room();
    room.room_type = EGameModeType::MODETYPE_TEAM;
    room.map = uint8_t(map);
    room.room_userdata[me] = {
        .pos = uint8_t(side), .id = me, .nickname = UserInfo::User().nick, .captain = true, .country = force};
    room.room_userdata[red] = {.pos = 2, .id = red, .nickname = "Red", .country = force};
    room.room_userdata[blue] = {.pos = 3, .id = blue, .nickname = "Blue", .country = force};
    LoadSceneManager::instance->LoadScene(scene);
    game.Until([] { return bool(Character::MyPlayer); });
    Network_Ingame::SetLoopback(true);
    Tell(GameStartNotice{});
  }
  template <class Message>
  void Tell(const Message& message) {
    if constexpr (std::is_same_v<decltype(Message::id), const IngameProtocol>)
      Network_Ingame::ReceiveInGameServer(Pack(message));
    else GameNet::Instance()->TCP.Inject(Pack(message));
    game.Do("wait 2");
  }
  void NextRound() {
    Tell(EndGameRoundReq{eTEAMFLAG::REDTEAM});
    Tell(RoundStartNotice{});
  }
  void StandIn(MissionItem::Type type, int index) {
    Character::MyPlayer->SetPosition(MissionItem::Find(type, index)->object().Position());
    game.Do("wait 5");
  }
  void StandBeforeLoot() {
    const glm::vec3 at = MissionItem::Find(MissionItem::Type::Plunder, 1)->object().Position();
    Me().SetPosition(glm::vec3(at.x + 1.8f, 0, at.z), {0, -90, 0});
    game.Do("wait 5");
  }
  Character& Me() { return *Character::MyPlayer; }

  OnlineGame game;
};
// The message in the middle of the screen.
std::string CentreMessage() { return InGameUI::instance->missionUI->ResultMessage->GetInDescendants<Label>()->text; }
std::string MarkText(size_t mark) {
  const GoalMark& one = *InGameUI::instance->goals->marks[mark];
  return one.object().IsShown() ? std::string(one.metres->text) : "";
}
}  // namespace

using enum MissionItem::Type;

TEST(Blasting, RedPlantsTheBombAndItExplodes) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::REDTEAM);
  const Ref<MissionItem> a = MissionItem::Find(Bomb, 1), b = MissionItem::Find(Bomb, 2);
  for (int round = 0; round < 2; ++round) {
    EXPECT_TRUE(a->object().IsShown() && b->object().IsShown()) << round;
    EXPECT_FALSE(b->planted->IsShown()) << round;
    match.Me().SetPosition(a->object().Position() + glm::vec3(20, 0, 0));
    match.game.Do("wait 3");
    EXPECT_EQ(MarkText(0), "20 m");
    EXPECT_NE(MarkText(1), "");
    match.StandIn(Bomb, 2);
    const Ref<Object> inHands = match.Me()._PlayerCamera->object().GetInDescendants<BombInHands>()->object().Child(0);
    match.game.Do("key e down\nwait 60");
    EXPECT_TRUE(inHands->IsActive());
    match.game.Do("key e up\nwait 40");
    EXPECT_FALSE(inHands->IsActive());
    EXPECT_FALSE(b->planted->IsShown()) << "the key was released too early";
    match.game.Do("key e down\nwait 600\nkey e up");
    EXPECT_TRUE(b->planted->IsShown());
    EXPECT_FALSE(a->object().IsShown());
    EXPECT_EQ(MarkText(0), "");
    match.Tell(MissionObjInstallAck{{red, 1}});
    EXPECT_FALSE(a->object().IsShown()) << "the bomb is already planted elsewhere";
    match.game.Do(round ? "wait 1800" : "wait 2800");
    if (round) match.Tell(MissionObjExplosionAck{});  // the captain's clock is a little ahead
    match.game.Do("wait 5");
    EXPECT_EQ(match.Me().PlayData.MissionCount, round + 1) << "exploded, once";
    EXPECT_FALSE(b->planted->IsShown()) << round;
    match.NextRound();
  }
}

TEST(Blasting, TheGoalMarksFollowAScope) {
  constexpr uint16_t longshore = 210;
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::REDTEAM);
  match.Me().Inven->SetType({.primary_unique_id = longshore});
  match.Me().Inven->ReceiveType(Inventory::TypeValue::B);
  match.Me().Inven->Revive();
  match.game.Do("wait 120");
  const auto seenAside = [&] {
    match.Me().SetPosition(MissionItem::Find(Bomb, 1)->object().Position() + glm::vec3(0, 0, -40));
    match.Me()._PlayerCamera->RotateValue(0, 4);
    match.game.Do("wait 1");
    return InGameUI::instance->goals->marks[0]->object().AnchoredPosition().x;
  };
  const float plain = seenAside();
  EXPECT_LT(plain, -20);
  match.game.Do("key mouseright down\nwait 2\nkey mouseright up\nwait 30");
  EXPECT_LT(seenAside(), plain * 2);
}

TEST(Blasting, BlueDefuses) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  match.StandIn(Bomb, 1);
  match.game.Do("key e down\nwait 600\nkey e up");
  EXPECT_FALSE(MissionItem::Find(Bomb, 1)->planted->IsShown()) << "blue can't plant";
  match.Tell(MissionObjInstallAck{{red, 1}});
  match.game.Do("wait 1800\nkey e down\nwait 600\nkey e up\nwait 600");
  EXPECT_EQ(match.Me().PlayData.MissionCount, 1);
}

TEST(Blasting, NoTimerIsShownWhileTheTimeIsUnknown) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  match.game.Do("wait 300");
  match.Tell(EnterAck{me});
  match.Tell(MissionObjInstallAck{{red, 1}});
  EXPECT_TRUE(MissionItem::Find(Bomb, 1)->planted->IsShown());
  EXPECT_FALSE(InGameUI::instance->missionUI->BlastingMissionTimer->IsActive()) << "the remaining time is unknown";
}

TEST(Blasting, TheTimerIsRightAfterTheDeviceWasSuspended) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  match.game.Do("wait 200");
  match.Tell(MissionObjInstallAck{{red, 1}});
  World::Frame(20);
  match.game.Do("wait 30");
  EXPECT_EQ(InGameUI::instance->missionUI->T_sec->text, "25");
}

TEST(Blasting, TheTimerStopsAtTheEnd) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::REDTEAM);
  match.game.Do("wait 600");
  match.Tell(MissionObjInstallAck{{red, 1}});
  ASSERT_TRUE(InGameUI::instance->missionUI->BlastingMissionTimer->IsActive());
  match.Tell(GameEndAck{});  // as all others have left
  match.game.Do("wait 60");
  EXPECT_FALSE(InGameUI::instance->missionUI->BlastingMissionTimer->IsActive());
}

TEST(Briefing, ShowsTheTeamsTask) {
  for (const auto& [side, task] :
       {std::pair(eTEAMFLAG::REDTEAM, Texts::plantBomb), {eTEAMFLAG::BLUETEAM, Texts::guardAreas}}) {
    TeamMatch match(57, eSceneType::ffa_RepairCenter, side);
    match.game.Do("wait 60");
    match.Tell(GameStartNotice{});
    EXPECT_EQ(CentreMessage(), GetText(task));
    const MiniTeamScoreUI& score = *InGameUI::instance->miniScoreUI->TeamUI;
    EXPECT_EQ(score.redIsMine->IsShown(), side == eTEAMFLAG::REDTEAM);
    EXPECT_EQ(score.blueIsMine->IsShown(), side == eTEAMFLAG::BLUETEAM);
  }
}

TEST(Health, FollowsTheServer) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  match.game.Do("wait 300");
  const struct {
    int reported, wait, health;
    const char* why;
  } steps[] = {{80, 1, 80, "hit"},     {60, 1, 60, "again"}, {80, 1, 60, "a duplicate of the first message"},
               {90, 90, 90, "healed"}, {60, 1, 60, "hit"},   {500, 1, 100, "never above the maximum"}};
  for (const auto& [reported, wait, health, why] : steps) {
    match.Tell(DamageAck{red, me, reported, "AK"});
    EXPECT_EQ(match.Me().Status.Current.HP, health) << why;
    match.game.Do("wait " + std::to_string(wait));
  }
  match.Tell(EndGameRoundReq{eTEAMFLAG::REDTEAM});
  match.Tell(DamageAck{0, me, 30, ""});
  EXPECT_EQ(match.Me().Status.Current.HP, 30) << "a hit from before the end of the round";
  EXPECT_NEAR(InGameUI::instance->hpUI->hpBar->value, .3f, .01f);
}

TEST(Kills, FollowTheServersCount) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  const Ref<Character> killer = Character::Find(red);
  match.Tell(KillInfoAck{red, blue, "AK", false, 4});
  EXPECT_EQ(killer->PlayData.KillCount, 4) << "the first three were lost";
  match.Tell(KillInfoAck{red, me, "AK", false, 3});
  EXPECT_EQ(killer->PlayData.KillCount, 4) << "it arrived after the fourth";
}

TEST(Kills, ByOthersShowThePlayersAssistAtOnce) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  match.game.Do("wait 60");
  match.Tell(DamageAck{me, red, 50, "AK"});
  match.Tell(KillInfoAck{blue, red, "AK", false, 1});
  for (const Ref<ScoreItem>& row : InGameUI::instance->scoreUI->rows->scoreItems)
    if (row->user == Character::MyPlayer) EXPECT_EQ(row->uiAssist->text, "1");
}

TEST(Kills, OfPlayersWhoHaveJustJoinedCount) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  Util::CurrentGameMode = EGameModeType::MODETYPE_TEAMSLAYER;  // a mode without rounds
  match.Tell(ExitDuringPlayAck{{blue}});
  match.Tell(KillInfoAck{red, blue, "AK", false, 1});  // the match server's message arrives first
  match.Tell(IntrusionUserSerialNotice{blue, 3});
  match.Tell(UserDeadNotice{{red, blue, "AK", false, 1}});
  EXPECT_EQ(Character::Find(red)->PlayData.KillCount, 1);

  match.Tell(ExitDuringPlayAck{{red}});
  match.Tell(KillInfoAck{red, me, "AK", false, 1});
  EXPECT_TRUE(match.Me().Status.IsDeath());
  match.Tell(IntrusionUserSerialNotice{red, 2});
  match.Tell(UserDeadNotice{{red, me, "AK", false, 1}});
  EXPECT_EQ(Character::Find(red)->PlayData.KillCount, 1);
  EXPECT_EQ(match.Me().PlayData.DeadCount, 1);
}

TEST(Assists, CountWhenATeammateKillsAWoundedOpponent) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  const int& assists = match.Me().Status.Profile.Assist;
  match.Tell(DamageAck{me, blue, 50, "M67_Grenade"});
  match.Tell(KillInfoAck{red, blue, "AK", false, 1});
  EXPECT_EQ(assists, 0) << "that was a teammate";

  match.Tell(DamageAck{me, red, 50, "AK"});
  match.Tell(KillInfoAck{me, red, "AK", false, 1});
  match.Tell(AllAroundAck{
      {AllAround::UserDataForNewUser{me, 200, {{.user = red, .deaths = 1}, {.user = blue, .deaths = 1}}}}});
  EXPECT_EQ(assists, 0) << "the player's own kill is repeated in the state for latecomers";

  match.Tell(UserReviveNotice{{{{.user = red}}}});
  match.Tell(DamageAck{me, red, 40, "AK"});
  match.Tell(KillInfoAck{blue, red, "AK", false, 1});
  EXPECT_EQ(assists, 1);
}

// After a short stall, a connection delivers everything at once. The match server's report of a death may even arrive
// before that of the respawn.
TEST(Lives, MayBeginAndEndInOneFrame) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  match.game.Do("wait 60");
  int kills = 0;
  const auto happens = [&](const auto& message) { GameNet::Instance()->TCP.Inject(Pack(message)); };
  for (const uint16_t who : {me, blue})
    for (const auto& [lives, isOvertaken] : {std::pair(1, false), {2, false}, {1, true}}) {
      SCOPED_TRACE(fmt::format("{}: {} {}", who, lives, isOvertaken));
      happens(UserReviveNotice{{{{who, 0, 0}}}});
      match.game.Do("wait 10");
      EXPECT_TRUE(Character::Find(who)->Status.IsAlive());
      if (isOvertaken) match.Tell(KillInfoAck{red, who, "AK", false, kills + 1});
      for (int i = 0; i < lives; ++i) {
        happens(UserReviveNotice{{{{who, 0, 0}}}});
        happens(UserDeadNotice{{red, who, "AK", false, ++kills}});
      }
      match.game.Do("wait 10");
      EXPECT_TRUE(Character::Find(who)->Status.IsDeath());
      EXPECT_EQ(Character::Find(red)->PlayData.KillCount, kills);
      for (const Ref<ScoreItem>& row : InGameUI::instance->scoreUI->rows->scoreItems)
        EXPECT_TRUE(row->user != Character::Find(who) || row->deadObj->IsActive()) << "on the scoreboard";
      EXPECT_TRUE(who != me || InGameUI::instance->weaponInfoUI->weaponSetObj->IsActive());
    }
}

// Datagrams may arrive later than the game server's notice of the respawn.
TEST(Lives, DoNotEndWithALateHitOnTheDeadBody) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  for (const uint16_t who : {me, blue}) {
    match.Tell(KillInfoAck{red, who, "AK", false, who});
    match.Tell(UserReviveNotice{{{{who, 0, 0}}}});
    match.game.Do("wait 10");
    match.Tell(DamageAck{red, who, 0, "AK"});
    EXPECT_TRUE(Character::Find(who)->Status.IsAlive()) << who;
  }
}

TEST(Lives, NobodyElseIsWatchedBeforeTheNoticeOfDeath) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  match.game.Do("wait 60");
  match.Tell(DamageAck{red, me, 0, "AK"});
  EXPECT_FALSE(Watching::instance->target);
  match.Tell(KillInfoAck{red, me, "AK", false, 1});
  EXPECT_EQ(Watching::instance->target, Character::MyPlayer);
}

TEST(Lives, APlayerWhoLeftWhileRespawningDoesNotHideTheNext) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  Util::CurrentGameMode = EGameModeType::MODETYPE_TEAMSLAYER;  // a mode without rounds
  GameNet::Instance()->TCP.Inject(Pack(UserReviveNotice{{{{blue, 0, 0}}}}));
  match.game.Do("wait 1");
  match.Tell(ExitDuringPlayAck{{blue}});
  match.Tell(IntrusionUserSerialNotice{blue, 3});
  Character::Find(blue)->object().Each<Renderer>([](Renderer& part) { EXPECT_TRUE(part.IsEnabled()); });
}

TEST(Lives, TheDeadPickNothingUp) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  match.Tell(KillInfoAck{red, me, "AK", false, 1});
  match.Tell(AllAroundAck{{AllAround::PickUp{me, blue, "Longshore"}}});  // requested just before
  EXPECT_FALSE(match.Me().Inven->CurrentWeapon) << "would cover the view";
}

TEST(Frozen, PlayersStopMoving) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::BLUETEAM);
  match.game.Do("wait 60\nkey w down\nwait 10");
  match.Tell(NetDisconAck{.user = me, .out = true});
  match.game.Do("wait 30");
  const glm::vec3 at = match.Me().object().Position();
  match.game.Do("wait 30");
  EXPECT_LT(glm::distance(match.Me().object().Position(), at), .01f);
}

TEST(Clock, StandsStillUntilTheMatchBegins) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::REDTEAM);
  MiniScoreUI& clock = *InGameUI::instance->miniScoreUI;
  clock.StopTimeUI();
  clock.InitMiniScore(EGameModeType::MODETYPE_TEAM, 5, 210);
  match.Tell(PlayLatencyAck{.remainingTime = 0});
  EXPECT_GT(clock.RemainTime, 200);
}

TEST(Clock, StandsStillWhenTheMatchIsOver) {
  TeamMatch match(57, eSceneType::ffa_RepairCenter, eTEAMFLAG::REDTEAM);
  const MiniScoreUI& clock = *InGameUI::instance->miniScoreUI;
  match.Tell(TimerAck{.time = 100});
  EXPECT_TRUE(clock.IsRunning());
  match.Tell(GameEndAck{});
  match.Tell(PlayLatencyAck{.remainingTime = 50});
  match.Tell(TimerAck{.time = 50});
  EXPECT_FALSE(clock.IsRunning()) << "these replies are late";
  EXPECT_GT(clock.RemainTime, 90);
}

TEST(Escape, RedReachesTheBoatOnceARound) {
  TeamMatch match(5, eSceneType::ffa_shanghai, eTEAMFLAG::REDTEAM);
  for (int round = 1; round < 3; ++round) {
    match.game.Do("wait 200");
    match.StandIn(MissionItem::Type::Escape, 0);
    match.game.Do("wait 60");
    EXPECT_EQ(match.Me().PlayData.MissionCount, round);
    EXPECT_EQ(CentreMessage(), GetText(Texts::weEscaped));
    match.Me().SetPosition({0, 30, 0});
    match.NextRound();
  }
}

// All missions use the same button for what is in front of the player.
TEST(Plunder, LootCanBeTakenByTouch) {
  TeamMatch match(18, eSceneType::Nervegas, eTEAMFLAG::REDTEAM, DeviceKind::Phone);
  match.StandBeforeLoot();
  match.game.Do("press PlunderObjBtn\nwait 5");
  EXPECT_FALSE(MissionItem::Find(MissionItem::Type::Plunder, 1)->object().IsShown());
}

TEST(Plunder, LootIsTakenEvenIfAMessageIsLost) {
  TeamMatch match(18, eSceneType::Nervegas, eTEAMFLAG::REDTEAM);
  match.StandBeforeLoot();
  Network_Ingame::SetLoopback(false);
  match.game.Do("key e\nwait 10");
  Network_Ingame::SetLoopback(true);
  match.game.Do("wait 30");
  EXPECT_FALSE(MissionItem::Find(MissionItem::Type::Plunder, 1)->object().IsShown());
}

TEST(Plunder, LootIsDroppedIfThePlayerDiesBeforeTheReply) {
  TeamMatch match(18, eSceneType::Nervegas, eTEAMFLAG::REDTEAM);
  match.Tell(KillInfoAck{blue, me, "AK", false, 1});
  match.Tell(AllAroundAck{{AllAround::PlunderDataRun{true, me}}});
  EXPECT_TRUE(MissionItem::Find(MissionItem::Type::Plunder, 1)->object().IsShown());
}

// Two players reach for the loot at once, and the other one is killed at once.
TEST(Plunder, DroppedLootIsNotTakenWithoutTheKey) {
  TeamMatch match(18, eSceneType::Nervegas, eTEAMFLAG::REDTEAM);
  const Ref<MissionItem> loot = MissionItem::Find(MissionItem::Type::Plunder, 1);
  match.StandBeforeLoot();
  Network_Ingame::SetLoopback(false);
  match.game.Do("key e\nwait 10");
  match.Tell(AllAroundAck{{AllAround::PlunderDataRun{true, red}}});
  Network_Ingame::SetLoopback(true);
  match.Tell(AllAroundAck{{AllAround::PlunderDataRun{false, 0, loot->object().Position()}}});
  match.game.Do("wait 60");
  EXPECT_TRUE(loot->object().IsShown());
}

TEST(Plunder, LootIsCarriedDroppedAndBroughtHome) {
  TeamMatch match(18, eSceneType::Nervegas, eTEAMFLAG::REDTEAM);
  const Ref<MissionItem> loot = MissionItem::Find(MissionItem::Type::Plunder, 1);
  const glm::vec3 start = loot->object().Position();
  auto take = [&] {
    match.StandBeforeLoot();
    match.game.Do("key e down\nwait 2\nkey e up\nwait 2");
  };
  take();
  EXPECT_FALSE(loot->object().IsShown());
  match.Tell(KillInfoAck{blue, me, "AK", false, 1});
  EXPECT_TRUE(loot->object().IsShown()) << "dropped where the player died";
  match.Tell(AllAroundAck{{AllAround::PlunderDataRun{true, red}}});
  EXPECT_FALSE(loot->object().IsShown());
  match.Tell(AllAroundAck{{AllAround::PlunderDataRun{false, 0, {5, 1.2f, 8}}}});
  EXPECT_LT(loot->object().Position().y, .5f) << "the carrier was killed in a jump";
  match.Tell(AllAroundAck{{AllAround::PlunderDataRun{true, red}}});
  match.Tell(ExitDuringPlayAck{{red}});
  EXPECT_TRUE(loot->object().IsShown()) << "the carrier has left the match";

  match.Tell(UserReviveNotice{{{{me, 0, 0}}}});
  match.NextRound();
  EXPECT_EQ(loot->object().Position(), start);
  take();
  match.StandIn(MissionItem::Type::Plunder, 2);
  match.game.Do("wait 30");
  EXPECT_EQ(match.Me().PlayData.MissionCount, 1);
}
