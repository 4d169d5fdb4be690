// The judge of one room's match: it lets players in, keeps health, kills, rounds, scores and the clock, and passes on
// what they tell each other.
#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>

#include "game/messages/match.h"
#include "localserver/allowance.h"
#include "localserver/game_server.h"
#include "localserver/match/bot_fighter.h"

namespace localserver {

class Match {
 public:
  using Tell = std::function<void(const Packet&)>;

  Match(GameServer& server, Room& room);

  void Expect(const XQ_GAMEROOM_USERINFO& member);
  bool Expects(uint16_t user) const { return Find(user); }
  void Enter(uint16_t user, Tell tell);  // through the match server
  void Loaded(Player& player);           // and has told the game server so
  void Take(uint16_t user, const Packet& packet);
  void Leave(uint16_t user);
  void Live();  // several times a second
  bool IsOf(const Room& one) const { return &one == &room; }
  bool IsForgotten() const;  // some time after its end: until then they tell each other where they have stopped

  template <class Message>
  void TellAll(const Message& message) {
    TellAll(Pack(message));
  }
  void TellAll(const Packet& packet) {
    for (auto& [user, fighter] : fighters)
      if (fighter.tell) fighter.tell(packet);
  }

  void End();

 private:
  static constexpr int wholeHealth = 100;

  // Datagrams may be lost. What isn't soon followed by another one of its kind is told a few times.
  struct News {
    Packet packet;
    int timesLeft = 0;
  };
  struct Fighter {
    Tell tell;  // none: a bot, or not here yet
    uint8_t pos = 0;
    bool client = false, loaded = false;
    bool watches = false;  // hears everything and does nothing
    int health = wholeHealth, kills = 0, deaths = 0;
    double since = 0;            // when he began to fight
    ClanRecord forClan;          // what he does for it
    int32_t slot = 0;            // of the weapon in his hands
    int newcomer = 0;            // how often he is still told how it stands
    double isNewUntil = 0;       // the captain tells him, too
    int32_t set = 0;             // of weapons
    std::set<std::string> arms;  // names of the weapons in his sets, and of those that he has picked up
    double revives = 0;          // when; 0: lives, or waits for the next round
    BotFighter::Enemy seen;      // as others know him
    std::unique_ptr<BotFighter> own;
    Packet moved;  // where he was told to be
    double movedAt = 0;
    int reminders = 0;
    News stance;                                         // whether he crouches
    double lives = 0;                                    // since then
    glm::vec3 fell{0}, begins{0};                        // where he was before, and was put
    Allowance steps{12, 15}, shots{2, 4}, bursts{1, 4};  // metres, seconds of shooting, grenades

    bool IsThere() const { return !watches && (tell || !client); }  // else he only watches, or still loads the map
  };
  enum class Phase { Loading, Fight, Pause, Over };

  template <class Message>
  void TellOfGame(const Message& message) {  // those who are in it, by the game server
    for (Player* player : server.players)
      if (player->room == &room && fighters.contains(player->id) && room.Plays(player->id)) player->Send(message);
  }

  // What a player tells.
  bool CanBeTrue(uint16_t user, const Fighter& fighter, const Packet& packet) const;
  bool CanBeTrue(uint16_t user, const Fighter& fighter, const AllAround::Fact& fact) const;

  bool IsAt(const Fighter& fighter, Ways::Goal::Kind kind, int index) const;
  bool CanHaveWalked(Fighter& fighter, glm::vec3 to) const;
  bool CanHaveShot(Fighter& fighter, const FireReq& shot) const;
  int MostHarm(const Fighter& fighter, const FireReq& shot, const ShotHit& hit) const;
  int MostHarm(const Fighter& fighter, const BombReq& burst, uint16_t victim) const;
  const Fighter* Find(uint16_t user) const;

  // Harm.
  int Harm(uint16_t by, uint16_t victim, int damage, const std::string& weapon, bool head);
  void TellHarm(const auto& told);
  void Kill(KillInfoAck& news);
  void Judge(uint16_t user, const FireReq& shot);
  void Judge(uint16_t user, const BombReq& burst);
  void Judge(uint16_t user, const DamageReq& harm);
  void Judge(uint16_t user, const AllAroundReq& fact);
  void DropLoot(glm::vec3 at);

  BotSkill SkillOf(uint16_t bot) const;
  void Learn(float much, const std::function<bool(const Fighter&)>& hasWon);
  void LiveOwn();
  bool IsSmokeBetween(glm::vec3 one, glm::vec3 other) const;
  void GiveErrand(uint16_t user, Fighter& fighter);  // for the mission
  void Attack(uint16_t user, const Fighter& fighter);
  void Defend(uint16_t user, BotFighter& bot);
  glm::vec3 Beginning(const Fighter& fighter, size_t spawn) const;
  void PutAt(uint16_t user, Fighter& fighter, size_t spawn);

  // Rounds and the end.
  void Begin();
  void StartRound();
  void EndRound(eTEAMFLAG winner);
  void EndRoundIfDecided();
  bool IsBest(const Fighter& one) const;
  void TimeIsUp();
  void CountDeeds(uint16_t user, const Fighter& fighter, bool stayed);
  void CountClans();
  void CountOwn();
  bool HasWon(const Fighter& one) const;
  MatchResult ResultOf(const Fighter& fighter, const Account& account) const;
  void CountFor(const std::string& clan, uint16_t user, Fighter& fighter, bool hasWon);
  void StartClock();
  void Remind(uint16_t user, Fighter& fighter);
  void TellNews(News& news, const Packet& packet);
  void TellOfTheMission(const Packet& packet);
  void TellAgain(News& news);
  void TellHowItStands(uint16_t newcomer);
  void Spawn(const std::vector<uint16_t>& users);

  bool IsComplete() const;  // nobody loads the map any more
  eTEAMFLAG SideOf(const Fighter& fighter) const;
  bool AreEnemies(const Fighter& one, const Fighter& other) const;
  int Living(eTEAMFLAG side) const;
  bool HasOpponents() const;
  double Now() const { return server.world.network.Now(); }

  GameServer& server;
  Room& room;
  const Ways ways;
  float rivals = 1;  // how good bots are
  std::map<uint16_t, Fighter> fighters;
  std::vector<KillInfoAck> fallen;  // by the harm that is told next
  Phase phase = Phase::Loading;
  int scores[2] = {};    // of red and blue: rounds or points
  std::string clans[2];  // whose sides these are, where clans fight
  double endedAt = 0;
  double clockEnds = 0, nextRound = 0, asked = 0;
  struct Smoke {
    glm::vec3 at{0};
    double ends = 0;
  };
  std::vector<Smoke> smokes;
  double waitsSince = 0;  // somebody who is ready; the others have some time
  int charged = 0;        // where the charge ticks; 0: nowhere
  double explodes = 0;    // if no client has told so by then
  uint16_t carrier = 0;   // of the loot
  glm::vec3 lootAt{0};    // while nobody carries it
  News ofTheMission;
};

const Weapon* WeaponOf(const Account& account, const Goods& goods);  // the main one; may be none
std::set<std::string> ArmsOf(const Account& account, const Goods& goods);

}  // namespace localserver
