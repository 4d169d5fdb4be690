// The navigation graph of a map and its lines of sight.
#pragma once
#include <deque>
#include <iosfwd>
#include <map>
#include <optional>
#include <vector>

#include "engine/core/object.h"
#include "game/match/characters/person_model.h"
#include "game/match/missions/mission.h"

constexpr uint32_t solids = PersonModel::ObjectLayer, stopsBodies = solids | MaskOf({Layer::Edge});
constexpr float eyeHeight = 1.6f, chestHeight = 1.2f;
constexpr float runSpeed = 5.4f;  // metres per second, with a rifle

bool IsFree(glm::vec3 from, glm::vec3 to, uint32_t of = solids);
std::string Text(glm::vec3 place);  // "1.0 0.0 -3.5"

class Survey {
 public:
  struct Waypoint {
    glm::vec3 at;
    std::vector<int> next;
    int lookout = -1;  // index of the nearby lookout whose lines of sight it shares
  };
  enum SpawnKind { Alone, Red, Blue };

  explicit Survey(const engine::Object& map);

  // Writes the spawn points; the mission's goals; each waypoint with its lookout and its later neighbours; for each
  // lookout the later ones that it sees, as 6 bits per character; box colliders with centre, half size and rotation.
  void Write(std::ostream& out) const;

  const std::vector<Waypoint>& Waypoints() const { return waypoints; }
  const std::vector<int>& Lookouts() const { return lookouts; }
  const std::vector<glm::vec3>& SpawnPoints(SpawnKind kind) const { return spawnPoints[size_t(kind)]; }
  int Nearest(glm::vec3 to) const;               // -1 if there are no waypoints
  std::vector<float> Distances(int from) const;  // walking distances to all waypoints
  bool Sees(int lookout, int other) const;       // indices of lookouts

 private:
  void WriteWalls(std::ostream& out) const;
  int Add(glm::vec3 at);
  void Explore(int from);
  void ChooseLookouts();
  std::string Seen(size_t from) const;

  const engine::Object& map;
  std::vector<std::vector<glm::vec3>> spawnPoints;
  std::vector<const MissionItem*> goals;
  std::vector<Waypoint> waypoints;
  std::vector<int> lookouts;
  std::map<std::tuple<int, int, int>, int> waypointAt;  // by grid cell
  std::deque<int> unexplored;                           // waypoints whose neighbours are still unknown
};
