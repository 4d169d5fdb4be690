// The input of a player who fights, pursues the mission and presses other keys and buttons at random.
#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <random>
#include <set>
#include <string>

#include "engine/input/keys.h"
#include "game/match/characters/character.h"
#include "servers/match/navigation_graph.h"

class RandomFighter {
 public:
  void Begin(unsigned seed, bool isPeaceful);  // a peaceful player only pursues the mission
  void Rest();                                 // releases all keys and closes all panels
  void Update();                               // called before each frame
  std::string LastActions() const;

 private:
  void PressRandomKey();
  void PressRandomControl();
  void Tap(engine::Key key);
  void Hold(engine::Key key, bool isDown);
  void ReleaseAll();
  void Shoot(const Character& me, const Character& enemy);
  void PursueGoal(const Character& me, const Character* enemy);
  void ChooseGoal(const Character* enemy);
  void Note(std::string action);

  std::minstd_rand random;
  bool isActive = false, isPeaceful = false;
  int map = -1;
  std::unique_ptr<servers::NavigationGraph> navigation;
  std::vector<int> path;  // from the last waypoint to the next
  glm::vec3 goal{0};
  bool isMissionGoal = false;
  double goalUntil = 0, worksUntil = 0;
  std::set<engine::Key> held;
  std::deque<std::string> actions;
};
