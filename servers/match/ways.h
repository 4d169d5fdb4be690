// Where bodies can walk on a map and what sees what, as tools/ways has worked it out from the map's solids.
#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <iosfwd>
#include <map>
#include <string>
#include <vector>

namespace servers {

class Ways {
 public:
  Ways(const std::string& contentFolder, int map);  // without waypoints when nobody has worked them out

  enum Beginning { Alone, Red, Blue };
  struct Goal {
    enum Kind { Charge = 1, Boat = 2, Loot = 3 };
    int kind = 0, index = 0;  // 1 and 2: where the charge can be planted; the loot and its home
    glm::vec3 at{0};
  };
  const Goal* FindGoal(Goal::Kind kind, int index) const;
  glm::vec3 Begin(Beginning kind, size_t waypoint) const;

  bool IsEmpty() const { return waypoints.empty(); }
  int Count() const { return int(waypoints.size()); }
  glm::vec3 At(int waypoint) const { return waypoints[size_t(waypoint)].at; }
  const std::vector<int>& Next(int waypoint) const { return waypoints[size_t(waypoint)].next; }
  int Nearest(glm::vec3 to) const;
  bool Sees(int one, int other) const;
  bool IsWallBetween(glm::vec3 from, glm::vec3 to) const;  // one that stops shots; some are not known
  // The last step first; empty when there is none. Each mood has other parts of the map that it would rather go round.
  std::vector<int> Path(int from, int to, unsigned mood) const;

 private:
  struct Waypoint {
    glm::vec3 at{0};
    std::vector<int> next;
    size_t lookout = 0;  // stands for what it sees
  };
  std::vector<glm::vec3> beginnings[3];
  std::vector<Goal> goals;
  std::vector<Waypoint> waypoints;
  std::vector<std::string> sights;  // of each lookout: the later ones that it sees, six in a letter
  struct Wall {                     // a box
    glm::vec3 at{0}, half{0};
    glm::quat turn{1, 0, 0, 0};
  };
  std::vector<Wall> walls;
  void ReadWaypoints(std::istream& file);
  void ReadWall(const std::string& line);
};

}  // namespace servers
