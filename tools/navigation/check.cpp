#include "check.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "engine/core/world.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/physics.h"

using namespace engine;

namespace {
constexpr float jump = 1.36f;  // height that a jump reaches
constexpr float bottom = 60;   // falling farther means leaving the world

// Finds the ground below, ignoring the surface of deep water.
std::optional<glm::vec3> Below(glm::vec3 from) {
  for (float left = bottom + 2; left > 0;) {
    const auto hit = Physics::Raycast(from, {0, -1, 0}, left, stopsBodies);
    if (!hit) return {};
    if (!hit->collider->trigger) return hit->point;
    left -= hit->distance + .01f;
    from = hit->point - glm::vec3(0, .01f, 0);
  }
  return {};
}

// Runs and jumps like a player.
class Runner {
 public:
  Runner() : body(World::Make("Runner")), feet(*body->Add<CharacterController>()) {
    feet.radius = .34f;
    feet.height = 1.8f;
    feet.centre = {0, .9f, 0};
  }
  ~Runner() { World::Destroy(body); }
  // Returns the position after three seconds.
  glm::vec3 Run(glm::vec3 from, glm::vec3 towards, bool jumps) {
    constexpr float step = 1 / 30.f;
    body->SetPosition(from + glm::vec3(0, .03f, 0));
    const glm::vec3 way = glm::normalize(glm::vec3(towards.x, 0, towards.z)) * runSpeed;
    float rises = 0;
    for (int i = 0; i < 90; ++i) {
      if (feet.IsGrounded()) rises = jumps ? 4.6f : 0;
      rises += Physics::gravity.y * step;
      feet.Move((way + glm::vec3(0, rises, 0)) * step);
    }
    return body->Position();
  }

 private:
  Object* body;
  CharacterController& feet;
};

class Checker {
 public:
  Checker(const std::string& n, const Object& m, const Survey& s) : name(n), map(m), survey(s) {}
  bool Go() {
    Markers();
    Layers();
    SpawnPoints();
    Jumps();
    return isValid;
  }

 private:
  void Report(const std::string& what) {
    isValid = false;
    fmt::print("{}: {}\n", name, what);
  }

  void Markers() {
    const std::tuple<Survey::SpawnKind, const char*, size_t> needed[] = {{Survey::Alone, "IndividualSpawnPosition", 16},
                                                                         {Survey::Red, "RedTeamSpawnPosition", 8},
                                                                         {Survey::Blue, "BlueTeamSpawnPosition", 8}};
    for (auto [kind, parent, count] : needed)
      if (const size_t found = survey.SpawnPoints(kind).size(); found != count)
        Report(fmt::format("{} spawn points in {} instead of {}", found, parent, count));
    const Ref<Object> cameras = map.Find("CameraPosition");
    if (!cameras || !cameras->Child("Top") || !cameras->Child("Cameras"))
      return Report("CameraPosition needs Top and Cameras");
    float highest = -1e9f;
    for (const auto& waypoint : survey.Waypoints()) highest = std::max(highest, waypoint.at.y);
    if (cameras->Child("Top")->Position().y < highest + 12)
      Report("the camera Top must be at least 12 m above the highest floor");
  }

  // Everything that stops characters needs a material, for its sounds and bullet impacts.
  void Layers() {
    std::set<std::string> named;
    map.Each<Collider>([&](const Collider& c) {
      const Object& o = c.object();
      constexpr uint32_t known = stopsBodies | MaskOf({Layer::Ladder, Layer::Interaction});
      if (!(known >> o.Layer() & 1) && named.insert(o.name).second)
        Report(fmt::format("\"{}\" at {} has no material layer", o.name, Text(o.Position())));
    });
  }

  void SpawnPoints() {
    for (auto kind : {Survey::Alone, Survey::Red, Survey::Blue})
      for (const glm::vec3& at : survey.SpawnPoints(kind)) {
        const int waypoint = survey.Nearest(at);
        if (waypoint < 0 || glm::distance(survey.Waypoints()[size_t(waypoint)].at, at) > 1.2f)
          Report("players can't walk away from the spawn point at " + Text(at));
        for (int i = 0; i < 8; ++i) {
          const float angle = float(i) * .7854f;
          // Rays ignore colliders that they start in, so a spawn point inside one is found only by a ray from outside.
          const glm::vec3 chest = at + glm::vec3(0, .9f, 0), way(std::sin(angle), 0, std::cos(angle));
          if (IsFree(chest, chest + way * .5f) &&
              (!IsFree(chest, chest + way * 3.f) || IsFree(chest + way * 3.f, chest)))
            continue;
          Report("a collider overlaps the spawn point at " + Text(at));
          break;
        }
      }
    for (const glm::vec3& red : survey.SpawnPoints(Survey::Red))
      for (const glm::vec3& blue : survey.SpawnPoints(Survey::Blue))
        if (IsFree(red + glm::vec3(0, eyeHeight, 0), blue + glm::vec3(0, chestHeight, 0)))
          Report("red's spawn point at " + Text(red) + " sees blue's at " + Text(blue));
  }

  // By jumping and falling, players reach more places than by walking. They must be able to return from all of them,
  // and never fall out of the world. Rays find the suspicious places, and a simulated character confirms them.
  void Jumps() {
    Runner runner;
    std::map<Cell, glm::vec3> reached;
    std::map<Cell, std::vector<Cell>> before;
    std::set<Cell> back;
    std::deque<Cell> open;
    auto reach = [&](glm::vec3 at) {
      const Cell cell = CellOf(at);
      if (reached.emplace(cell, at).second) open.push_back(cell);
      return cell;
    };
    for (const auto& waypoint : survey.Waypoints()) back.insert(reach(waypoint.at));
    for (; !open.empty(); open.pop_front()) {
      const Cell from = open.front();
      const glm::vec3 at = reached[from];
      for (int x = -1; x <= 1; ++x)
        for (int z = -1; z <= 1; ++z) {
          if (!x && !z) continue;
          const glm::vec3 to = at + glm::vec3(float(x), 0, float(z)) * side;
          const auto lands = Leap(at, to);
          if (!lands) continue;
          if (lands->y > at.y - bottom + 1) before[reach(*lands)].push_back(from);
          else if (IsNew(at) && (runner.Run(at, to - at, false).y < at.y - bottom / 3 ||
                                 runner.Run(at, to - at, true).y < at.y - bottom / 3))
            ReportAt("players fall out of the world at ", at);
        }
    }
    auto comesBack = [&](const Cell& cell) {
      if (back.insert(cell).second) open.push_back(cell);
    };
    for (const Cell& cell : std::set<Cell>(back)) open.push_back(cell);
    auto follow = [&] {
      for (; !open.empty(); open.pop_front())
        for (const Cell& cell : before[open.front()]) comesBack(cell);
    };
    follow();
    for (auto& [cell, at] : reached) {
      if (back.count(cell) || !IsNew(at)) continue;
      for (int i = 0; i < 16 && !back.count(cell); ++i) {
        const float angle = float(i) * .3927f;
        const glm::vec3 ends = runner.Run(at, {std::sin(angle), 0, std::cos(angle)}, true);
        const int waypoint = survey.Nearest(ends);
        if (waypoint >= 0 && glm::distance(survey.Waypoints()[size_t(waypoint)].at, ends) < 1.2f) comesBack(cell);
      }
      follow();
      if (!back.count(cell)) ReportAt("players can't get back from ", at);
    }
  }
  // Returns where a player lands who walks, falls or jumps there: nothing if blocked, far below the world if there is
  // no ground.
  static std::optional<glm::vec3> Leap(glm::vec3 from, glm::vec3 to) {
    const glm::vec3 way = to - from, aside = glm::normalize(glm::vec3(-way.z, 0, way.x)) * .3f;
    for (float lift : {.4f, jump}) {
      if (lift == jump && !IsFree(from + glm::vec3(0, .3f, 0), from + glm::vec3(0, jump + 1.7f, 0), stopsBodies))
        return {};
      bool isFree = true;
      for (float height : {.05f, .9f, 1.65f})
        for (float off : {-1.f, 0.f, 1.f}) {
          const glm::vec3 lifted = aside * off + glm::vec3(0, lift + height, 0);
          isFree = isFree && IsFree(from + lifted, to + lifted + glm::normalize(way) * .3f, stopsBodies);
        }
      if (!isFree) continue;
      return Below(to + glm::vec3(0, lift + .04f, 0)).value_or(to - glm::vec3(0, bottom, 0));
    }
    return {};
  }
  bool IsNew(glm::vec3 at) const {
    return std::none_of(reported.begin(), reported.end(), [&](glm::vec3 n) { return glm::distance(n, at) < 4; });
  }
  void ReportAt(const char* what, glm::vec3 at) {
    reported.push_back(at);
    Report(what + Text(at));
  }

  using Cell = std::tuple<int, int, int>;
  static constexpr float side = .5f;
  static Cell CellOf(glm::vec3 p) {
    return {int(std::lround(p.x / side)), int(std::lround(p.y / .6f)), int(std::lround(p.z / side))};
  }

  const std::string& name;
  const Object& map;
  const Survey& survey;
  std::vector<glm::vec3> reported;
  bool isValid = true;
};
}  // namespace

bool Check(const std::string& name, const Object& map, const Survey& survey) { return Checker(name, map, survey).Go(); }
