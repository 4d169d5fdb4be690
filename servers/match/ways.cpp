#include "servers/match/ways.h"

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

// A cost factor for steps, which is constant within a few metres and depends on the mood.
float Dislike(glm::vec3 at, unsigned mood) {
  constexpr float part = 7, most = .8f;
  for (float metres : {at.x, at.y * 2, at.z}) {
    mood = (mood ^ unsigned(int(std::floor(metres / part)))) * 2654435769u;
    mood ^= mood >> 15;
  }
  return 1 + most * float(mood % 1024) / 1024;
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

Ways::Ways(const std::string& contentFolder, int map) {
  std::ifstream file(contentFolder + "/ways/" + MapOf(map).name + ".txt");
  for (auto& kind : beginnings) {
    std::istringstream places = NextList(file);
    for (glm::vec3 at; places >> at.x >> at.y >> at.z;) kind.push_back(at);
  }
  std::istringstream list = NextList(file);
  for (Goal goal; list >> goal.kind >> goal.index >> goal.at.x >> goal.at.y >> goal.at.z;) goals.push_back(goal);
  ReadWaypoints(file);
  for (std::string line; std::getline(file, line);) {
    const std::string rest = line.substr(std::min<size_t>(line.size(), 1));
    if (line.starts_with('#')) ReadWall(rest);
    else sights.push_back(rest);
  }
}

void Ways::ReadWaypoints(std::istream& file) {
  constexpr size_t most = 100000;  // for damaged files
  size_t count = 0;
  std::string line;
  std::getline(file, line);
  std::istringstream(line) >> count;
  if (count > most) return;
  waypoints.resize(count);
  for (size_t i = 0; i < count && std::getline(file, line); ++i) {
    std::istringstream numbers(line);
    Waypoint& waypoint = waypoints[i];
    numbers >> waypoint.at.x >> waypoint.at.y >> waypoint.at.z >> waypoint.lookout;
    for (size_t next; numbers >> next;) {
      if (next >= count) continue;
      waypoint.next.push_back(int(next));
      waypoints[next].next.push_back(int(i));
    }
  }
}

void Ways::ReadWall(const std::string& line) {
  std::istringstream numbers(line);
  Wall wall;
  glm::quat& turn = wall.turn;
  for (float* number : {&wall.at.x, &wall.at.y, &wall.at.z, &wall.half.x, &wall.half.y, &wall.half.z, &turn.w, &turn.x,
                        &turn.y, &turn.z})
    numbers >> *number;
  if (numbers) walls.push_back(wall);
}

const Ways::Goal* Ways::FindGoal(Goal::Kind kind, int index) const {
  const auto found = std::find_if(goals.begin(), goals.end(),
                                  [&](const Goal& goal) { return goal.kind == kind && goal.index == index; });
  return found == goals.end() ? nullptr : &*found;
}

glm::vec3 Ways::Begin(Beginning kind, size_t waypoint) const {
  return beginnings[kind].empty() ? glm::vec3(0) : beginnings[kind][waypoint % beginnings[kind].size()];
}

int Ways::Nearest(glm::vec3 to) const {
  int nearest = 0;
  float least = 1e9f;
  for (int i = 0; i < Count(); ++i) {
    const glm::vec3 way = At(i) - to;
    const float far = way.x * way.x + way.z * way.z + 4 * way.y * way.y;  // prefers the same floor
    if (far < least) {
      least = far;
      nearest = i;
    }
  }
  return nearest;
}

bool Ways::Sees(int one, int other) const {
  const auto [first, second] = std::minmax({waypoints[size_t(one)].lookout, waypoints[size_t(other)].lookout});
  if (first == second) return true;
  const size_t bit = second - first - 1;
  return first < sights.size() && bit / 6 < sights[first].size() && ((sights[first][bit / 6] - '0') >> bit % 6 & 1);
}

bool Ways::IsWallBetween(glm::vec3 from, glm::vec3 to) const {
  constexpr float slack = .03f;  // metres; rounding mustn't stop a shot that just misses an edge
  return std::any_of(walls.begin(), walls.end(), [&](const Wall& wall) {
    const glm::quat back = glm::conjugate(wall.turn);
    const glm::vec3 begin = back * (from - wall.at), way = back * (to - from), half = wall.half - slack;
    float enters = 0, leaves = 1;  // fractions of the distance
    for (int axis = 0; axis < 3; ++axis) {
      const float near = (-half[axis] - begin[axis]) / way[axis], far = (half[axis] - begin[axis]) / way[axis];
      if (way[axis] == 0 && std::abs(begin[axis]) > half[axis]) return false;
      if (way[axis] == 0) continue;
      enters = std::max(enters, std::min(near, far));
      leaves = std::min(leaves, std::max(near, far));
    }
    return 0 < enters && enters < leaves;  // ignores walls that contain the start
  });
}

std::vector<int> Ways::Path(int from, int to, unsigned mood) const {
  std::vector<float> cost(waypoints.size(), 1e9f);
  std::vector<int> before(waypoints.size(), -1);
  using Step = std::pair<float, int>;
  std::priority_queue<Step, std::vector<Step>, std::greater<>> open;
  cost[size_t(from)] = 0;
  open.emplace(0.f, from);
  while (!open.empty() && open.top().second != to) {
    const int at = open.top().second;
    open.pop();
    for (int next : Next(at)) {
      const float all = cost[size_t(at)] + Apart(At(at), At(next)) * Dislike(At(next), mood);
      if (all >= cost[size_t(next)]) continue;
      cost[size_t(next)] = all;
      before[size_t(next)] = at;
      open.emplace(all + Apart(At(next), At(to)), next);
    }
  }
  std::vector<int> path;
  for (int at = to; at != from && at != -1; at = before[size_t(at)]) path.push_back(at);
  if (!path.empty() && before[size_t(path.back())] != from) path.clear();
  return path;
}

}  // namespace servers
