// Whatever several players do in a match, their clients and the servers must agree on its state.
#include <gtest/gtest.h>

#include <random>

#include "engine/input/devices.h"
#include "far_games.h"
#include "game/ground/data/user_info.h"
#include "game/match/bodies/player_camera.h"
#include "game/match/bodies/player_sit.h"
#include "game/match/controls/input_manager.h"
#include "game/match/flow/ingame.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/match/weapons/inventory.h"
#include "servers/accounts/accounts.h"
#include "servers/base/kept_text.h"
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
    const servers::Battle& battle = match.HowItStands();
    score.red = battle.scores[0];
    score.blue = battle.scores[1];
    for (const servers::Fighter& one : battle.fighters)
      score.players[one.user] = {int(battle.SideOf(one)), one.health,    one.kills, one.deaths,
                                 one.weaponSlot,          one.body.ducks};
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
    if (!ways) ways = std::make_unique<servers::Ways>(CONTENT_FOLDER, UserInfo::Room().map);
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
    return other.object().Position() + glm::vec3(0, 1.2f, 0) - me._PlayerCamera->GetRay().from;
  }
  static bool IsSeen(const Character& me, const Character& other) {
    const glm::vec3 way = WayToChest(me, other);
    return !Physics::Ray(me._PlayerCamera->GetRay().from, glm::normalize(way), glm::length(way),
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
    if (path.empty() || random() % 200 == 0) path = ways->Path(ways->Nearest(here), ways->Nearest(to), random());
    if (path.empty()) return;
    const glm::vec3 way = (ways->At(path.back()) - here) * glm::vec3(1, 0, 1);
    if (glm::length(way) < near) return path.pop_back();
    LookAlong(me, way);
    Hold(Key::W, true);
  }

  std::minstd_rand random;
  bool fights = false;
  std::unique_ptr<servers::Ways> ways;
  std::vector<int> path;
  std::set<Key> held;
} soldier;  // of this process

std::string Answer(const std::string& line) {
  if (line == "score") return servers::ToText(ScoreOnClient());
  if (!line.starts_with("fight ")) return "";
  soldier.Begin(unsigned(std::stoi(line.substr(6))));
  return "ok";
}

}  // namespace

TEST(SameMatch, ClientsAndServersAgreeOnTheScore) {
  const char* const names[] = {"veteran", "carol", "dave"};
  FarGames games(std::size(names), {Answer, [] { soldier.Update(); }});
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
               "press Popup_CreateRoomUI/create\nexpect startButton 5");
    else
      games.Do(i,
               "expect WaitingRoomOBJ 5\nwait 20\npress WaitingRoomOBJ\npress join\nexpect readyButton 5\nwait 70\n"
               "press readyButton\nwait 10");
  }
  games.Do(0, "wait 70\npress startButton\nexpect AimUI 40\nwait 60");
  int kills = 0;
  for (int pause = 0; pause < 3; ++pause) {
    for (size_t i = 0; i < std::size(names); ++i) games.Do(i, "fight " + std::to_string(10 * pause + i + 1));
    games.Pass(600);
    for (size_t i = 0; i < std::size(names); ++i) games.Do(i, "fight 0");
    games.Pass(200);  // until the last grenade has exploded and all weapons are drawn
    const Score real = ScoreOnServers(*games.servers);
    for (size_t i = 0; i < std::size(names); ++i)
      EXPECT_EQ(games.Ask(i, "score"), servers::ToText(real)) << names[i] << " in pause " << pause;
    kills = (real.red + real.blue) / 5;
  }
  EXPECT_GT(kills, 1) << "there must have been a fight";
}
