// The bots of a match: what they see, their tasks in the mission, and their skill.
#pragma once
#include <functional>
#include <vector>

#include "servers/match/mission.h"

namespace servers {

class MatchBots {
 public:
  using Say = std::function<void(Fighter& bot, const Packet& packet)>;  // as a client would

  MatchBots(MatchState& state, const Mission& mission, Say say);
  void AddBot(Fighter& fighter, const Account& account);
  void Update(float seconds);
  void AddSmoke(glm::vec3 at);

  // Multiplies the skill of a player's future bots by `factor` after a victory, and divides it after a defeat. So
  // everybody wins about half of the time.
  void AdaptSkill(float factor, const std::function<bool(const Fighter&)>& hasWon);

 private:
  BotSkill SkillOf(uint16_t bot) const;
  bool AreAllPlayersDead() const;
  bool IsSmokeBetween(glm::vec3 one, glm::vec3 other) const;
  std::vector<glm::vec3> NearbyCharacters(const Fighter& bot) const;
  std::vector<BotFighter::Enemy> EnemiesOf(const Fighter& bot) const;

  template <class Request>
  void Send(Fighter& bot, glm::vec3 to, float seconds, const Request& request);
  unsigned Round() const { return unsigned(state.scores[0] + state.scores[1]); }
  bool IsOnMission(const Fighter& bot) const;
  void Attack(Fighter& bot);
  void Defend(Fighter& bot);

  MatchState& state;
  const Mission& mission;
  const Say say;
  float botLevel = 1;  // average of the players' Account::botLevel
  struct Cloud {
    glm::vec3 at{0};
    double endsAt = 0;
  };
  std::vector<Cloud> smokes;
};

const WeaponRow* WeaponOf(const Account& account, const Goods& goods);  // the main weapon; may be null

}  // namespace servers
