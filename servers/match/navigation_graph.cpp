/*
 * Loads the navigation data of a map from a text file and answers spatial questions about it:
 * where goals and spawn points are, which waypoint is nearest, what can be seen, what a wall
 * blocks and which way to walk. The constructor reads the sections in a fixed order: spawn points,
 * goals, waypoints, then walls and rows of visibility. The queries only read what it has stored.
 * If the file can't be opened, all lists stay empty.
 */
#include "servers/match/navigation_graph.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <glm/geometric.hpp>
#include <queue>
#include <sstream>

#include "messages/maps.h"

namespace servers {

namespace {

float Apart(glm::vec3 a, glm::vec3 b) { return glm::length(a - b); }

// A cost factor for steps, which is constant within a few metres and depends on the seed.
float CostFactor(glm::vec3 at, unsigned seed) {
  // Cells are 7 m wide and, as y is doubled, 3.5 m high. The factor runs from 1 to just under 1.8;
  // a hash that ends in 512 of 1024 gives 1.4. It must not fall below 1, or the estimate in Path
  // could exceed the true cost.
  constexpr float cellSize = 7, maxExtra = .8f;
  for (float metres : {at.x, at.y * 2, at.z}) {
    // floor keeps the cells on both sides of zero apart; a plain cast would put -3 and 3 into the
    // same one.
    seed = (seed ^ unsigned(int(std::floor(metres / cellSize)))) * 2654435769u;
    seed ^= seed >> 15;
  }
  return 1 + maxExtra * float(seed % 1024) / 1024;
}

// Reads a line of numbers and skips the first, which is their count.
std::istringstream NextList(std::istream& file) {
  std::string line;
  std::getline(file, line);
  std::istringstream numbers(line);
  size_t count;
  numbers >> count;
  return numbers;
}

}  // namespace

NavigationGraph::NavigationGraph(const std::string& contentFolder, int map) {
  std::ifstream file(contentFolder + "/navigation/" + MapOf(map).name + ".txt");
  for (auto& kind : spawnPoints) {
    std::istringstream places = NextList(file);
    for (glm::vec3 at; places >> at.x >> at.y >> at.z;) kind.push_back(at);
  }
  std::istringstream list = NextList(file);
  for (Goal goal; list >> goal.kind >> goal.index >> goal.at.x >> goal.at.y >> goal.at.z;) goals.push_back(goal);
  ReadWaypoints(file);
  for (std::string line; std::getline(file, line);) {
    // Cuts off the first character, which marks the kind of line. The limit matters for empty
    // lines, where substr(1) would throw. These still add an empty row, so later rows keep their
    // index.
    const std::string rest = line.substr(std::min<size_t>(line.size(), 1));
    if (line.starts_with('#')) ReadWall(rest);
    else visibility.push_back(rest);
  }
}

void NavigationGraph::ReadWaypoints(std::istream& file) {
  constexpr size_t maxCount = 100000;  // for damaged files
  size_t count = 0;
  std::string line;
  std::getline(file, line);
  std::istringstream(line) >> count;
  if (count > maxCount) return;
  // All waypoints must exist before the first is read, because links can point to later ones.
  waypoints.resize(count);
  for (size_t i = 0; i < count && std::getline(file, line); ++i) {
    std::istringstream numbers(line);
    Waypoint& waypoint = waypoints[i];
    numbers >> waypoint.at.x >> waypoint.at.y >> waypoint.at.z >> waypoint.lookout;
    for (size_t next; numbers >> next;) {
      if (next >= count) continue;
      waypoint.next.push_back(int(next));
      // Links work both ways, so the file needs to name each only once: a 5 in the line of
      // waypoint 2 also leads from 5 to 2.
      waypoints[next].next.push_back(int(i));
    }
  }
}

void NavigationGraph::ReadWall(const std::string& line) {
  std::istringstream numbers(line);
  Wall wall;
  glm::quat& rotation = wall.rotation;
  for (float* number : {&wall.at.x, &wall.at.y, &wall.at.z, &wall.half.x, &wall.half.y, &wall.half.z, &rotation.w,
                        &rotation.x, &rotation.y, &rotation.z})
    numbers >> *number;
  // A line with missing or unreadable numbers adds no wall.
  if (numbers) walls.push_back(wall);
}

const NavigationGraph::Goal* NavigationGraph::FindGoal(Goal::Kind kind, int index) const {
  const auto found = std::find_if(goals.begin(), goals.end(),
                                  [&](const Goal& goal) { return goal.kind == kind && goal.index == index; });
  return found == goals.end() ? nullptr : &*found;
}

glm::vec3 NavigationGraph::SpawnPoint(SpawnKind kind, size_t waypoint) const {
  // Numbers beyond the end wrap around: with 10 points, 13 gives point 3. Without points the
  // result is the origin.
  return spawnPoints[kind].empty() ? glm::vec3(0) : spawnPoints[kind][waypoint % spawnPoints[kind].size()];
}

int NavigationGraph::Nearest(glm::vec3 to) const {
  int nearest = 0;
  float nearestDistance = 1e9f;
  for (int i = 0; i < Count(); ++i) {
    const glm::vec3 offset = At(i) - to;
    // Squared; the height counts twice, to prefer the same floor.
    const float distance = offset.x * offset.x + offset.z * offset.z + 4 * offset.y * offset.y;
    // A waypoint 3 m higher counts 36 and one 5 m to the side counts 25, so the second wins.
    // Without waypoints the result is 0.
    if (distance < nearestDistance) {
      nearestDistance = distance;
      nearest = i;
    }
  }
  return nearest;
}

bool NavigationGraph::Sees(int one, int other) const {
  const auto [first, second] = std::minmax({waypoints[size_t(one)].lookout, waypoints[size_t(other)].lookout});
  if (first == second) return true;
  // Each pair of lookouts is stored once, in the row of the lower one, with six bits per
  // character. Lookouts 2 and 10 use bit 7 of row 2, which is bit 1 of its second character. Pairs
  // beyond the stored data count as unseen.
  const size_t bit = second - first - 1;
  return first < visibility.size() && bit / 6 < visibility[first].size() &&
         ((visibility[first][bit / 6] - '0') >> bit % 6 & 1);
}

bool NavigationGraph::IsWallBetween(glm::vec3 from, glm::vec3 to) const {
  constexpr float tolerance = .03f;  // metres; rounding mustn't stop a shot that just misses an edge
  return std::any_of(walls.begin(), walls.end(), [&](const Wall& wall) {
    const glm::quat back = glm::conjugate(wall.rotation);
    // Turns the line into the wall's own axes, where the wall is an upright box around the origin.
    const glm::vec3 begin = back * (from - wall.at), direction = back * (to - from), half = wall.half - tolerance;
    float enters = 0, leaves = 1;  // fractions of the distance
    for (int axis = 0; axis < 3; ++axis) {
      const float near = (-half[axis] - begin[axis]) / direction[axis],
                  far = (half[axis] - begin[axis]) / direction[axis];
      // A line parallel to this pair of faces either misses the wall or isn't limited by them;
      // near and far are unusable then.
      if (direction[axis] == 0 && std::abs(begin[axis]) > half[axis]) return false;
      if (direction[axis] == 0) continue;
      enters = std::max(enters, std::min(near, far));
      leaves = std::min(leaves, std::max(near, far));
    }
    return 0 < enters && enters < leaves;  // ignores walls that contain the start
  });
}

// An A* search; both ends must be valid indices. The path is in reverse: it begins with the
// destination and ends with the first step, without the start. It's empty if there is no way or if
// both ends are the same. Different seeds can give different routes between the same points.
std::vector<int> NavigationGraph::Path(int from, int to, unsigned seed) const {
  std::vector<float> cost(waypoints.size(), 1e9f);
  std::vector<int> previous(waypoints.size(), -1);
  using Step = std::pair<float, int>;
  std::priority_queue<Step, std::vector<Step>, std::greater<>> open;
  cost[size_t(from)] = 0;
  open.emplace(0.f, from);
  while (!open.empty() && open.top().second != to) {
    const int at = open.top().second;
    open.pop();
    for (int next : Next(at)) {
      const float all = cost[size_t(at)] + Apart(At(at), At(next)) * CostFactor(At(next), seed);
      // A waypoint can be queued several times; outdated entries find nothing cheaper here and do
      // no harm.
      if (all >= cost[size_t(next)]) continue;
      cost[size_t(next)] = all;
      previous[size_t(next)] = at;
      open.emplace(all + Apart(At(next), At(to)), next);
    }
  }
  std::vector<int> path;
  for (int at = to; at != from && at != -1; at = previous[size_t(at)]) path.push_back(at);
  // If the destination was never reached, the path holds just that and has no link back to the
  // start.
  if (!path.empty() && previous[size_t(path.back())] != from) path.clear();
  return path;
}

}  // namespace servers
