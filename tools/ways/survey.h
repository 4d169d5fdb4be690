// Where bodies can walk on a map and what sees what.
#pragma once
#include <deque>
#include <iosfwd>
#include <map>
#include <optional>
#include <vector>

#include "engine/core/object.h"
#include "game/match/bodies/person_model.h"
#include "game/match/missions/mission.h"

constexpr uint32_t solids = PersonModel::ObjectLayer, stopsBodies = solids | MaskOf({Layer::Edge});
constexpr float eyes = 1.6f, chest = 1.2f;
constexpr float pace = 5.4f;  // metres a second, with a rifle

bool IsFree(glm::vec3 from, glm::vec3 to, uint32_t of = solids);
std::string Text(glm::vec3 place);

class Survey {
 public:
  struct Waypoint {
    glm::vec3 at;
    std::vector<int> next;
    int lookout = -1;  // the one near it that stands for what it sees
  };
  enum Beginning { Alone, Red, Blue };

  explicit Survey(const engine::Object& map);

  // Beginnings; goals of missions; places with the number of their lookout and of later neighbours; for each lookout
  // the later ones that it sees, six in a letter; solid boxes: middle, half their size, and how they are turned.
  void Write(std::ostream& out) const;

  const std::vector<Waypoint>& Waypoints() const { return waypoints; }
  const std::vector<int>& Lookouts() const { return lookouts; }
  const std::vector<glm::vec3>& Beginnings(Beginning kind) const { return beginnings[size_t(kind)]; }
  int Nearest(glm::vec3 to) const;               // none: -1
  std::vector<float> Distances(int from) const;  // on foot, to all places
  bool Sees(int lookout, int other) const;       // by their numbers among the lookouts

 private:
  void WriteWalls(std::ostream& out) const;
  int Add(glm::vec3 at);
  void Explore(int from);
  void ChooseLookouts();
  std::string Seen(size_t from) const;

  const engine::Object& map;
  std::vector<std::vector<glm::vec3>> beginnings;
  std::vector<const MissionItem*> goals;
  std::vector<Waypoint> waypoints;
  std::vector<int> lookouts;
  std::map<std::tuple<int, int, int>, int> numbers;
  std::deque<int> open;
};
