// A player who fights, pursues the mission and does other things at random.
#pragma once
#include <memory>
#include <random>
#include <string>

#include "fighter_controls.h"
#include "servers/match/navigation_graph.h"

class RandomFighter {
 public:
  void Begin(unsigned seed, bool isPeaceful);  // a peaceful player only pursues the mission
  void Rest();                                 // releases everything and closes all panels
  void Leave(double seconds = 1e9);            // switches to another program for that time
  void Return();
  void Update();  // called before each frame
  FighterControls::Signals Signals() const;
  std::string LastActions() const { return controls ? controls->LastActions() : ""; }

 private:
  using Intent = FighterControls::Intent;
  Intent Shoot(const Character& me, const Character& enemy);
  Intent PursueGoal(const Character& me, const Character* enemy);
  void AvoidObstacle(glm::vec3 here, Intent& intent);
  void ChooseGoal(const Character* enemy);

  std::unique_ptr<FighterControls> controls;
  std::minstd_rand random;
  bool isActive = false, isPeaceful = false, isAway = false, isFiring = false;
  int map = -1;
  std::unique_ptr<servers::NavigationGraph> navigation;
  std::vector<int> path;  // from the last waypoint to the next
  glm::vec3 goal{0};
  bool isMissionGoal = false;
  double goalUntil = 0, worksUntil = 0, returnsAt = 0;
  glm::vec3 place{0}, detour{0};  // where the player last moved; direction around an obstacle
  double movedAt = 0, detourUntil = 0;
};
