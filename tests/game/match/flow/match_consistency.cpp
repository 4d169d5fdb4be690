// Whatever several players do in a match, their clients and the servers must agree on its state.
#include <gtest/gtest.h>

#include <random>

#include "engine/input/devices.h"
#include "game/common/data/user_info.h"
#include "game/match/characters/player_camera.h"
#include "game/match/characters/player_sit.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/ingame.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"
#include "multi_client_game.h"
#include "servers/accounts/accounts.h"
#include "servers/base/json_text.h"
#include "servers/match/match.h"

using namespace engine;

namespace {

struct PlayerState {
  int side = 0, health = 0, kills = 0, deaths = 0, weapon = 0;
  bool sits = false;
  FIELDS(side, health, kills, deaths, weapon, sits)
};
struct Score {
  int red = 0, blue = 0;
  std::map<uint16_t, PlayerState> players;
  FIELDS(red, blue, players)
};

Score ScoreOnClient() {
  Score score;
  if (!Ingame::instance) return score;
  score.red = Ingame::instance->TeamPlayInfo[eTEAMFLAG::REDTEAM];
  score.blue = Ingame::instance->TeamPlayInfo[eTEAMFLAG::BLUETEAM];
  for (const Ref<Character>& one : PoolingManager::Character.GetList()) {
    const Ref<Weapon> held = one->Status.IsAlive() ? one->Inven->CurrentWeapon : nullptr;
    score.players[one->Id] = {int(one->GetTeamFlag()),
                              one->Status.Current.HP,
                              one->PlayData.KillCount,
                              one->PlayData.DeadCount,
                              held ? one->Inven->SlotOf(*held) : 0,
                              one->_PlayerSit->IsSit};
  }
  return score;
}
Score ScoreOnServers(servers::Servers& servers) {
  Score score;
  servers.WatchMatch(1, [&](const servers::Match& match) {
    const servers::MatchState& state = match.State();
    score.red = state.scores[0];
    score.blue = state.scores[1];
    for (const servers::Fighter& one : state.fighters)
      score.players[one.user] = {int(state.SideOf(one)), one.health,          one.kills, one.deaths,
                                 one.weaponSlot,         one.body.isCrouching};
  });
  return score;
}

// Walks to the nearest enemy, shoots at enemies in sight, and keeps switching weapons.
class Soldier {
 public:
  void Begin(unsigned seed) {
    random.seed(seed);
    fights = seed;
  }
  void Update() {
    const Ref<Character>& me = Character::MyPlayer;
    if (!fights || !Ingame::instance || !me || InputBlock::All || me->Status.IsDeath()) {
      path.clear();
      for (Key key : {Key::W, Key::MouseLeft}) Hold(key, false);
      return;
    }
    if (!navigation) navigation = std::make_unique<servers::NavigationGraph>(CONTENT_FOLDER, UserInfo::Room().map);
    const Key odd[] = {Key::Digit1, Key::Digit2, Key::Digit3, Key::Digit4, Key::R, Key::Space, Key::Control};
    if (random() % 50 == 0)
      for (const Key key = odd[random() % std::size(odd)]; const bool down : {true, false}) Devices::Press(key, down);
    const Character* enemy = Nearest(*me);
    if (enemy && IsSeen(*me, *enemy)) return Shoot(*me, *enemy);
    Hold(Key::MouseLeft, false);
    if (enemy) GoTo(*me, enemy->object().Position());
  }

 private:
  void Hold(Key key, bool down) {
    if (down != held.contains(key)) Devices::Press(key, down);
    if (down) held.insert(key);
    else held.erase(key);
  }
  static const Character* Nearest(const Character& me) {
    const Character* nearest = nullptr;
    const auto far = [&](const Character& one) {
      return glm::distance(one.object().Position(), me.object().Position());
    };
    for (const Ref<Character>& one : PoolingManager::Character.GetList())
      if (!one->IsMine && one->Status.IsAlive() && Character::IsEnemy(me, *one) &&
          (!nearest || far(*one) < far(*nearest)))
        nearest = one.get();
    return nearest;
  }
  static glm::vec3 WayToChest(const Character& me, const Character& other) {
    return other.object().Position() + glm::vec3(0, 1.2f, 0) - me._PlayerCamera->GetRay().origin;
  }
  static bool IsSeen(const Character& me, const Character& other) {
    const glm::vec3 way = WayToChest(me, other);
    return !Physics::Raycast(me._PlayerCamera->GetRay().origin, glm::normalize(way), glm::length(way),
                             PersonModel::ObjectLayer);
  }
  static void LookAlong(const Character& me, glm::vec3 way) {
    me._PlayerCamera->RotateValue(glm::degrees(std::atan2(-way.y, std::hypot(way.x, way.z))),
                                  glm::degrees(std::atan2(way.x, way.z)));
  }
  void Shoot(const Character& me, const Character& enemy) {
    LookAlong(me, WayToChest(me, enemy));
    Hold(Key::W, false);
    if (random() % 10 == 0) Hold(Key::MouseLeft, !held.contains(Key::MouseLeft));
  }
  void GoTo(const Character& me, glm::vec3 to) {
    constexpr float near = .5f;
    const glm::vec3 here = me.object().Position();
    if (path.empty() || random() % 200 == 0)
      path = navigation->Path(navigation->Nearest(here), navigation->Nearest(to), random());
    if (path.empty()) return;
    const glm::vec3 way = (navigation->At(path.back()) - here) * glm::vec3(1, 0, 1);
    if (glm::length(way) < near) return path.pop_back();
    LookAlong(me, way);
    Hold(Key::W, true);
  }

  std::minstd_rand random;
  bool fights = false;
  std::unique_ptr<servers::NavigationGraph> navigation;
  std::vector<int> path;
  std::set<Key> held;
} soldier;  // of this process

struct Earned {
  int32_t sp = 0, points = 0;
  FIELDS(sp, points)
};
std::string EarnedOnClient() {
  const LobbyUserData& user = UserInfo::User();
  return servers::ToJson(Earned{user.salary, user.MainCharacter()->exp});
}
std::string EarnedOnServers(servers::Servers& servers, const char* name) {
  Earned earned;
  servers.Change(name, [&](const servers::Account& account) {
    earned = {account.user.salary, account.MainCharacter()->exp};
  });
  return servers::ToJson(earned);
}

std::string Answer(const std::string& line) {
  if (line == "score") return servers::ToJson(ScoreOnClient());
  if (line == "earned") return EarnedOnClient();
  if (!line.starts_with("fight ")) return "";
  soldier.Begin(unsigned(std::stoi(line.substr(6))));
  return "ok";
}

constexpr const char* names[] = {"veteran", "carol", "dave"};

struct MatchConsistency : testing::Test {
  void EnterRoom() {
    for (size_t i = 0; i < std::size(names); ++i) {
      if (i > 0)
        games.servers->Change(names[i], [&](servers::Account& account) {
          account.password = "";
          account.user.nick = names[i];
          account.user.tutorialStage = servers::finishedTutorial;
          account.user.rank = 20;  // not a beginner, as these have their own channels
        });
      games.Do(i, "expect varnID_Login_button 100\npress varnID_Login_button\ntype VNH_ID " + std::string(names[i]) +
                      "\ntype VNH_PASSWARD play\npress sign_in\nexpect platform_login_start_button 5\n"
                      "press platform_login_start_button\nexpect Lobby_MainUI 20\npress rooms");
      if (i == 0)
        games.Do(i,
                 "expect Lobby_WaitingRoomUI/create 5\nwait 3\npress Lobby_WaitingRoomUI/create\npress modes[2]\n"
                 "press Popup_CreateRoomUI/teamSwap\npress Popup_CreateRoomUI/create\nexpect startButton 5");
      else games.Do(i, "expect WaitingRoomOBJ 5\nwait 20\npress WaitingRoomOBJ\npress join\nexpect readyButton 5");
    }
  }
  void Start() {
    for (size_t i = 1; i < std::size(names); ++i) games.Do(i, "wait 70\npress readyButton\nwait 10");
    games.Do(0, "wait 70\npress startButton\nexpect AimUI 40\nwait 60");
  }
  bool IsAnyoneDead() const {
    const Score score = ScoreOnServers(*games.servers);
    return std::any_of(score.players.begin(), score.players.end(), [](auto& one) { return one.second.health == 0; });
  }
  Score Fight(int seed) {
    for (size_t i = 0; i < std::size(names); ++i) games.Do(i, "fight " + std::to_string(10 * seed + int(i) + 1));
    games.Pass(600);
    for (size_t i = 0; i < std::size(names); ++i) games.Do(i, "fight 0");
    games.Pass(200);  // until the last grenade has exploded and all weapons are drawn
    while (IsAnyoneDead()) games.Pass(10);
    games.Pass(2);  // clients finish a respawn a frame after the servers
    const Score real = ScoreOnServers(*games.servers);
    for (size_t i = 0; i < std::size(names); ++i) EXPECT_EQ(games.Ask(i, "score"), servers::ToJson(real)) << names[i];
    return real;
  }
  // News such as a new rank cover the room at first.
  void ReturnToRoom(size_t game) {
    games.Do(game, "expect ResultUI/exit 20\npress ResultUI/exit");
    const std::string isThere = game == 0 ? "expect startButton 1" : "expect readyButton 1";
    for (int tries = 0; tries < 20 && games.Ask(game, isThere) != "ok"; ++tries)
      for (const char* news : {"Popup_RankUPUI", "Popup_SupplyKeyAcquisition", "Popup_Emblem_TItle_RewardUI"})
        games.Ask(game, std::string("press ") + news + "/Button");
    games.Do(game, isThere);
  }

  MultiClientGame games{std::size(names), {Answer, [] { soldier.Update(); }}};
};

}  // namespace

TEST_F(MatchConsistency, ClientsAndServersAgreeInEachMatchOfARoom) {
  EnterRoom();
  int kills = 0;
  std::map<uint16_t, int> sides;
  for (int match = 0; match < 3; ++match) {
    SCOPED_TRACE("match " + std::to_string(match));
    Start();
    Score score;
    for (int pause = 0; pause < (match == 0 ? 3 : 1); ++pause) score = Fight(match + pause);
    kills += (score.red + score.blue) / 5;
    for (const auto& [user, player] : score.players) {
      if (match > 0) EXPECT_NE(player.side, sides[user]) << "teams swap after each match";
      sides[user] = player.side;
    }
    games.servers->EndMatch(1);
    for (size_t i = 0; i < std::size(names); ++i) {
      ReturnToRoom(i);
      EXPECT_EQ(games.Ask(i, "earned"), EarnedOnServers(*games.servers, names[i])) << names[i];
    }
  }
  EXPECT_GT(kills, 1) << "there must have been a fight";
}
