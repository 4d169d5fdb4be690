#include "survey.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <ostream>
#include <queue>
#include <random>

#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

using namespace engine;

namespace {
constexpr float gridSize = 1, maxStep = .5f, bodyHeight = 1.85f, bodyRadius = .32f, maxSight = 80;  // metres

float Short(float metres) { return std::round(metres * 100) / 100; }

// Finds the floor near that height. Returns nothing for water, or if there is no room to stand.
std::optional<glm::vec3> Floor(glm::vec3 near) {
  for (float aside : {0.f, .06f}) {  // a ray can fall through the gap between two parts
    const auto hit = Physics::Raycast(near + glm::vec3(aside, maxStep, aside), {0, -1, 0}, 2 * maxStep, stopsBodies);
    if (!hit || hit->object().Layer() == int(Layer::Sea) || hit->normal.y < .65f) continue;
    const glm::vec3 at(near.x, hit->point.y, near.z);
    if (IsFree(at + glm::vec3(0, .1f, 0), at + glm::vec3(0, bodyHeight, 0), stopsBodies)) return at;
  }
  return {};
}

// Walks in small steps with the width of a character. Returns the end point, or nothing if the way is blocked.
std::optional<glm::vec3> Walk(glm::vec3 from, glm::vec3 to) {
  constexpr int steps = 4;  // must not match the depth of stairs: at their edges, a ray may hit either step
  const glm::vec3 step = glm::vec3(to.x - from.x, 0, to.z - from.z) / float(steps);
  const glm::vec3 ahead = glm::normalize(step) * bodyRadius, aside(-ahead.z, 0, ahead.x);
  for (int i = 0; i < steps; ++i) {
    const auto floor = Floor(from + step);
    if (!floor) return {};
    for (float height : {.55f, 1.3f})
      for (float side : {-1.f, 0.f, 1.f}) {
        const glm::vec3 lifted = aside * side + glm::vec3(0, height, 0);
        if (!IsFree(from + lifted, *floor + lifted + ahead, stopsBodies)) return {};
      }
    from = *floor;
  }
  return from;
}
}  // namespace

bool IsFree(glm::vec3 from, glm::vec3 to, uint32_t of) {
  const glm::vec3 way = to - from;
  const float length = glm::length(way);
  return length < 1e-3f || !Physics::Raycast(from, way / length, length, of);
}

std::string Text(glm::vec3 place) { return fmt::format("{:.1f} {:.1f} {:.1f}", place.x, place.y, place.z); }

Survey::Survey(const Object& map) : map(map) {
  for (const char* name : {"IndividualSpawnPosition", "RedTeamSpawnPosition", "BlueTeamSpawnPosition"}) {
    spawnPoints.emplace_back();
    if (const Ref<Object> all = map.Find(name))
      for (Object* one : all->Children()) {
        const glm::vec3 at = one->Position();
        spawnPoints.back().push_back(at);
        const glm::vec3 grid(std::round(at.x / gridSize) * gridSize, at.y, std::round(at.z / gridSize) * gridSize);
        if (const auto floor = Floor(grid)) Add(*floor);
        else if (const auto own = Floor(at)) Add(*own);
      }
  }
  map.Each<MissionItem>([&](const MissionItem& item) { goals.push_back(&item); });
  for (; !unexplored.empty(); unexplored.pop_front()) Explore(unexplored.front());
  ChooseLookouts();
}

void Survey::Write(std::ostream& out) const {
  for (const auto& kind : spawnPoints) {
    out << kind.size();
    for (const glm::vec3& at : kind) out << ' ' << Short(at.x) << ' ' << Short(at.y) << ' ' << Short(at.z);
    out << '\n';
  }
  out << goals.size();
  for (const MissionItem* goal : goals) {
    const glm::vec3 at = goal->object().Position();
    out << ' ' << int(goal->_Type) << ' ' << goal->index << ' ' << Short(at.x) << ' ' << Short(at.y) << ' '
        << Short(at.z);
  }
  out << '\n' << waypoints.size() << '\n';
  for (size_t i = 0; i < waypoints.size(); ++i) {
    const Waypoint& waypoint = waypoints[i];
    out << Short(waypoint.at.x) << ' ' << Short(waypoint.at.y) << ' ' << Short(waypoint.at.z) << ' '
        << waypoint.lookout;
    for (int next : waypoint.next)
      if (next > int(i)) out << ' ' << next;
    out << '\n';
  }
  for (size_t i = 0; i < lookouts.size(); ++i) out << '=' << Seen(i) << '\n';
  WriteWalls(out);
}

void Survey::WriteWalls(std::ostream& out) const {
  map.Each<BoxCollider>([&](const BoxCollider& wall) {
    const Object& object = wall.object();
    if (!wall.IsLive() || wall.trigger || !(solids >> object.Layer() & 1)) return;
    glm::mat3 sides(object.Matrix());
    const glm::vec3 at = object.Matrix() * glm::vec4(wall.centre, 1),
                    size = wall.size * glm::vec3(glm::length(sides[0]), glm::length(sides[1]), glm::length(sides[2])),
                    half = glm::abs(size) * .5f;
    for (int i = 0; i < 3; ++i) sides[i] = glm::normalize(sides[i]);
    if (glm::determinant(sides) < 0) sides[0] = -sides[0];  // mirrored half of a map
    const glm::quat turn = glm::quat_cast(sides);
    out << '#' << Short(at.x) << ' ' << Short(at.y) << ' ' << Short(at.z) << ' ' << Short(half.x) << ' '
        << Short(half.y) << ' ' << Short(half.z) << ' ' << turn.w << ' ' << turn.x << ' ' << turn.y << ' ' << turn.z
        << '\n';
  });
}

int Survey::Nearest(glm::vec3 to) const {
  // Height counts twice, to prefer the same floor.
  auto far = [&](const Waypoint& p) { return glm::distance(p.at * glm::vec3(1, 2, 1), to * glm::vec3(1, 2, 1)); };
  const auto nearest =
      std::min_element(waypoints.begin(), waypoints.end(), [&](auto& a, auto& b) { return far(a) < far(b); });
  return nearest == waypoints.end() ? -1 : int(nearest - waypoints.begin());
}

std::vector<float> Survey::Distances(int from) const {
  std::vector<float> all(waypoints.size(), 1e9f);
  using Step = std::pair<float, int>;
  std::priority_queue<Step, std::vector<Step>, std::greater<>> next;
  next.emplace(all[size_t(from)] = 0, from);
  for (; !next.empty();) {
    const auto [so, at] = next.top();
    next.pop();
    if (so > all[size_t(at)]) continue;
    for (int to : waypoints[size_t(at)].next)
      if (const float far = so + glm::distance(waypoints[size_t(at)].at, waypoints[size_t(to)].at);
          far < all[size_t(to)])
        next.emplace(all[size_t(to)] = far, to);
  }
  return all;
}

bool Survey::Sees(int lookout, int other) const {
  const glm::vec3 a = waypoints[size_t(lookouts[size_t(lookout)])].at,
                  b = waypoints[size_t(lookouts[size_t(other)])].at;
  return glm::distance(a, b) < maxSight && IsFree(a + glm::vec3(0, eyeHeight, 0), b + glm::vec3(0, chestHeight, 0));
}

int Survey::Add(glm::vec3 at) {
  const auto [known, isNew] = waypointAt.try_emplace(
      {int(std::lround(at.x * 2)), int(std::lround(at.y / 1.2f)), int(std::lround(at.z * 2))}, int(waypoints.size()));
  if (isNew) {
    waypoints.push_back({at, {}});
    unexplored.push_back(known->second);
  }
  return known->second;
}

void Survey::Explore(int from) {
  for (int x = -1; x <= 1; ++x)
    for (int z = -1; z <= 1; ++z) {
      if (!x && !z) continue;
      const glm::vec3 at = waypoints[size_t(from)].at;
      const glm::vec3 grid(std::round(at.x / gridSize) * gridSize, 0, std::round(at.z / gridSize) * gridSize);
      const auto reached = Walk(at, grid + glm::vec3(float(x), 0, float(z)) * gridSize);
      if (!reached || !Walk(*reached, at)) continue;
      const int to = Add(*reached);
      if (to == from) continue;
      for (auto [one, other] : {std::pair(from, to), std::pair(to, from)}) {
        auto& next = waypoints[size_t(one)].next;
        if (std::find(next.begin(), next.end(), other) == next.end()) next.push_back(other);
      }
    }
}

// Chooses one lookout per square of 2 x 2 metres, if it is reachable.
void Survey::ChooseLookouts() {
  auto isEven = [](float metres) { return std::lround(metres) % 2 == 0; };
  auto choose = [&](int waypoint) {
    waypoints[size_t(waypoint)].lookout = int(lookouts.size());
    lookouts.push_back(waypoint);
  };
  for (int i = 0; i < int(waypoints.size()); ++i)
    if (isEven(waypoints[size_t(i)].at.x) && isEven(waypoints[size_t(i)].at.z)) choose(i);
  // The others use a random neighbour. Always taking the western one, for example, would give players who come from
  // there an advantage.
  std::minstd_rand random;
  const auto chosen = int(lookouts.size());
  for (int i = 0; i < int(waypoints.size()); ++i) {
    Waypoint& waypoint = waypoints[size_t(i)];
    if (waypoint.lookout >= 0) continue;
    std::vector<int> near;
    for (int next : waypoint.next)
      if (const int lookout = waypoints[size_t(next)].lookout;
          lookout >= 0 && lookout < chosen && lookouts[size_t(lookout)] == next)
        near.push_back(lookout);
    if (near.empty()) choose(i);
    else waypoint.lookout = near[random() % near.size()];
  }
}

std::string Survey::Seen(size_t from) const {
  std::string letters;
  for (size_t to = from + 1, bit = 0; to < lookouts.size(); ++to, bit = (bit + 1) % 6) {
    if (bit == 0) letters += char('0');
    letters.back() = char(letters.back() + (Sees(int(from), int(to)) << bit));
  }
  while (!letters.empty() && letters.back() == '0') letters.pop_back();
  return letters;
}
