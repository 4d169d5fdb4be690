#include "duel.h"

#include "engine/render/gl/graphics.h"
#include "engine/render/models/renderer.h"
#include "engine/render/scene/drawing.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/ui_manager.h"
#include "game/match/camera/watching.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/characters/name_label.h"
#include "game/match/characters/player_camera.h"
#include "game/match/flow/ingame.h"
#include "game/match/hud/in_game_ui.h"
#include "game/match/missions/mission.h"
#include "messages/chat.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "servers/rooms/room.h"

namespace {
// Ann (red) and Bob (blue) fight in rounds.
struct Spectators : Duel {
  void Start() {
    for (const char* name : {"ann", "bob"}) {
      game.servers.Ask(name, EnterRoomReq{"", 1});
      game.servers.Ask(name, GameReadyReq{StatusType::Ready});
    }
    game.Do("wait 70\npress startButton");
    for (const char* name : {"ann", "bob"}) game.servers.SendInMatch(name, EnterReq{});
    Enter();
  }
  void Enter() {
    ASSERT_TRUE(game.Until(HasBegun, 30));
    FindAnn();
    for (auto& [id, member] : UserInfo::Room().room_userdata)
      if (member.nickname == "bob") bob = id;
  }
  void FromTheObserversSeat(const std::string& mode = "modes[1]") {
    CreateRoom("press " + mode + "\npress Popup_CreateRoomUI/observers\n");
    game.Do("press slotList[12]\nwait 5");
    Start();
  }
  void Shoot(const char* by, uint16_t shooter, uint16_t victim) {
    game.servers.SendInMatch(by, FireReq{shooter, "Longshore", {{.victim = victim, .damage = 100}}});
    game.Do("wait 5");
  }
  static PlayerCamera& Eyes() { return *Character::MyPlayer->_PlayerCamera; }
  static Character& Who(uint16_t id) { return *Character::Find(id); }

  uint16_t bob = 0;
};
}  // namespace

TEST_F(Spectators, AnObserverWatchesAWholeMatchWithoutAffectingIt) {
  const int money = UserInfo::User().salary;
  FromTheObserversSeat();
  const uint16_t me = Character::MyPlayer->Id;
  EXPECT_FALSE(InGameUI::instance->missionUI->ResultMessage->IsShown()) << "the tasks are for the teams";
  game.servers.Ask("ann", ChatInRoomAllReq{ChatInRoomAllReq::quickToRed, "Follow me!"});
  game.Do("wait 5");
  EXPECT_NE(InGameUI::instance->textToSpeechUI->text->text, "[ann] Follow me!") << "only for her team";
  InGameSend::Send(FireReq{me, "another one", {{.victim = ann, .damage = 100}}});
  Shoot("ann", ann, me);
  EXPECT_EQ(Who(ann).Status.Current.HP, 100);
  game.Do("wait 90");  // until her rifle can fire again
  for (int round = 1; round <= 5; ++round) {
    Shoot("ann", ann, bob);
    EXPECT_EQ(Ingame::instance->TeamPlayInfo[eTEAMFLAG::REDTEAM], round);
    EXPECT_TRUE(Who(bob).Status.IsDeath());
    if (round < 5) game.Do("wait 330");
  }
  game.Do("expect ResultUI/exit 15");
  EXPECT_EQ(UserInfo::User().salary, money);
  game.Do("press ResultUI/exit\nexpect Lobby_EnterRoomUI/startButton 20\nwait 10");
  EXPECT_EQ(UserInfo::Room().Find(me)->pos, 12);
  EXPECT_EQ(game.servers.FindRoom(1)->status, Room_Info::Waiting);
  EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>());
}

TEST_F(Spectators, AnObserverCanSwitchToEachView) {
  FromTheObserversSeat("modes[3]");  // only for snipers, which doesn't apply to observers
  EXPECT_LE(glm::distance(Eyes().object().Position(), {-38, 9, -22}), .1f) << "the map's first view";
  game.servers.SendInMatch("ann", MoveReq{ann, {-3, 0, -8}});
  game.servers.SendInMatch("bob", MoveReq{bob, {5, 0, -8}});
  game.Do("wait 60");
  const struct {
    const char* key;
    glm::vec3 camera;
    float near = .1f;  // metres
    int frames = 3;
  } cases[] = {{"b", {38, 9, 22}},
               {"r", {0, 46, 0}},
               {"control", {0, 26, 0}, .1f, 300},  // the lowest height
               {"shift", {38, 9, 22}},
               {"mouseleft", {-3, 1.6f, -8}, 2.5f},
               {"space", {-3, 1.65f, -8}},
               {"mouseleft", {5, 1.65f, -8}},
               {"b", {-38, 9, -22}},
               {"shift", {-38, 9, -22}},
               {"space", {-38, 19.2f, -22}, .2f, 60}};
  for (auto& c : cases) {
    game.Do(std::string("key ") + c.key + " down\nwait " + std::to_string(c.frames) + "\nkey " + c.key + " up\nwait 5");
    const glm::vec3 at = Eyes().object().Position();
    EXPECT_LE(glm::distance(at, c.camera), c.near) << c.key << " " << at.x << " " << at.y << " " << at.z;
  }
  for (bool isListed : {false, true, false}) {
    EXPECT_EQ(InGameUI::instance->ObserverUI->GetInDescendants<ObserverHpUI>()->object().IsActive(), isListed);
    game.Do("key mouseright\nwait 5");
  }
}

TEST_F(Spectators, TheGoalsAreMarkedOnTheMapSeenFromAbove) {
  FromTheObserversSeat();
  game.Do("key r down\nwait 3\nkey r up\nwait 5");
  for (size_t i : {0, 1}) {
    const Object& mark = InGameUI::instance->goals->marks[i]->object();
    const ScreenPoint area(MissionItem::Find(MissionItem::Type::Bomb, int(i) + 1)->object().Position(),
                           mark.Parent()->Size());
    EXPECT_LT(glm::distance(mark.AnchoredPosition(), area.at), 1);
  }
}

TEST_F(Spectators, AnObserverCanJoinLate) {
  game.servers.Ask(
      "ann",
      CreateRoomReq{
          .mode = EGameModeType::MODETYPE_TEAM, .name = "war", .maxUsers = 16, .observers = true, .intrude = true});
  game.servers.Ask("bob", EnterRoomReq{"", 1});
  game.servers.Ask("bob", GameReadyReq{StatusType::Ready});
  game.servers.Ask("ann", GameStartReq{});
  for (const char* name : {"ann", "bob"}) game.servers.SendInMatch(name, EnterReq{});
  game.Do(
      "wait 30\npress rooms\nexpect WaitingRoomOBJ 5\nwait 20\npress WaitingRoomOBJ\npress join\nexpect startButton 5\n"
      "press slotList[13]\nwait 70\npress startButton");
  Enter();
  ASSERT_TRUE(Character::MyPlayer->isObserver);
  Shoot("ann", ann, bob);
  game.Do("wait 330");
  EXPECT_TRUE(Who(bob).Status.IsAlive()) << "the next round has begun for those who play";
  EXPECT_EQ(Ingame::instance->TeamPlayInfo[eTEAMFLAG::REDTEAM], 1);
}

// Dead players see their own character for a moment, and then follow a teammate.
TEST_F(Spectators, DeadPlayersFollowTheirTeammates) {
  CreateRoom("press modes[1]\n");
  Start();
  Shoot("ann", ann, Character::MyPlayer->Id);
  EXPECT_EQ(Watching::instance->target, Character::MyPlayer);
  game.Do("wait 130");
  EXPECT_EQ(Watching::instance->target, Character::Find(bob));
  EXPECT_TRUE(InGameUI::instance->watchedUI->object().IsActive());
  EXPECT_EQ(Who(bob).object().GetInDescendants<NameLabel>()->text->text, "") << "the panel already shows the name";
  EXPECT_FALSE(InGameUI::instance->deathFilterUI->IsActive()) << "without the effect of the death screen";
  game.Do("key mouseleft down\nwait 3\nkey mouseleft up");
  EXPECT_EQ(Watching::instance->target, Character::Find(bob)) << "the only teammate left";
}

TEST_F(Spectators, StopWatchingPlayersWhoLeave) {
  FromTheObserversSeat();
  game.Do("key mouseleft down\nwait 3\nkey mouseleft up");
  ASSERT_EQ(Watching::instance->target, Character::Find(ann));
  game.servers.Ask("ann", ExitGameReq{});
  game.Do("wait 5");
  EXPECT_FALSE(Character::Find(ann));
  EXPECT_FALSE(Watching::instance->target);
  EXPECT_FALSE(InGameUI::instance->watchedUI->object().IsActive());
}

// The camera behind a teammate looks over walls that hide parts of the map from players.
TEST_F(Spectators, DeadPlayersSeeTheWholeMap) {
  CreateRoom("press modes[1]\n");
  Start();
  Drawing::Frame();  // prepares the map
  const auto& all = ModelRenderer::All();
  const auto map = std::find_if(all.begin(), all.end(), [](auto* r) { return r->model && r->model->visibility; });
  ASSERT_NE(map, all.end());
  const auto leavesOut = [&] {
    const auto draw = [] {
      Graphics::Get().triangles = 0;
      Drawing::Frame();
      return int(Graphics::Get().triangles);
    };
    const int some = draw();
    const auto visibility = std::exchange((*map)->model->visibility, nullptr);
    const int every = draw();
    (*map)->model->visibility = visibility;
    return every - some;
  };
  EXPECT_GT(leavesOut(), 0) << "parts that players can't see are skipped";
  Shoot("ann", ann, Character::MyPlayer->Id);
  EXPECT_EQ(leavesOut(), 0);
}
