#include "check.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "engine/core/world.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/physics.h"
#include "engine/render/models/rays.h"
#include "engine/render/models/renderer.h"

using namespace engine;

namespace {
constexpr float pace = 5.4f;                                               // metres a second, with a rifle
constexpr float jump = 1.36f;                                              // what a jump gets a body onto
constexpr float longest = 35;                                              // metres that one should see
constexpr float soonest = 3.5f;                                            // seconds after which enemies may meet
constexpr size_t room = 16;                                                // square metres that want a second door
constexpr uint32_t marked = solids & ~MaskOf({Layer::Glass, Layer::Sea});  // those are not models
constexpr float bottom = 60;                                               // whoever falls farther has left the world

// Water may be deep: then one falls through its surface.
std::optional<glm::vec3> Below(glm::vec3 from) {
  for (float left = bottom + 2; left > 0;) {
    const auto hit = Physics::Ray(from, {0, -1, 0}, left, stopsBodies);
    if (!hit) return {};
    if (!hit->collider->trigger) return hit->point;
    left -= hit->distance + .01f;
    from = hit->point - glm::vec3(0, .01f, 0);
  }
  return {};
}

// Runs and jumps as players do.
class Runner {
 public:
  Runner() : body(World::Make("Runner")), feet(*body->Add<CharacterController>()) {
    feet.radius = .34f;
    feet.height = 1.8f;
    feet.centre = {0, .9f, 0};
  }
  ~Runner() { World::Destroy(body); }
  // Where it is after three seconds.
  glm::vec3 Run(glm::vec3 from, glm::vec3 towards, bool jumps) {
    constexpr float step = 1 / 30.f;
    body->SetPosition(from + glm::vec3(0, .03f, 0));
    const glm::vec3 way = glm::normalize(glm::vec3(towards.x, 0, towards.z)) * pace;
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
    Begins();
    Jumps();
    Play();
    Marks();
    return isRight;
  }

 private:
  void Fault(const std::string& what) {
    isRight = false;
    fmt::print("{}: {}\n", name, what);
  }
  static std::string Text(glm::vec3 p) { return fmt::format("{:.1f} {:.1f} {:.1f}", p.x, p.y, p.z); }

  void Markers() {
    for (auto [kind, count] : {std::pair(Survey::Alone, 16), {Survey::Red, 8}, {Survey::Blue, 8}})
      if (int(survey.Beginnings(kind).size()) != count)
        Fault(fmt::format("{} beginnings of kind {} instead of {}", survey.Beginnings(kind).size(), int(kind), count));
    const Ref<Object> cameras = map.Find("CameraPosition");
    if (!cameras || !cameras->Child("Top") || !cameras->Child("Cameras"))
      return Fault("CameraPosition needs Top and Cameras");
    float highest = -1e9f;
    for (const auto& waypoint : survey.Waypoints()) highest = std::max(highest, waypoint.at.y);
    if (cameras->Child("Top")->Position().y < highest + 12) Fault("Top is too near to the highest floor");
  }

  // Whatever stops bodies has to say how it sounds and splinters.
  void Layers() {
    std::set<std::string> named;
    map.Each<Collider>([&](const Collider& c) {
      const Object& o = c.object();
      constexpr uint32_t known = stopsBodies | MaskOf({Layer::Ladder, Layer::Interaction});
      if (!(known >> o.Layer() & 1) && named.insert(o.name).second)
        Fault(fmt::format("\"{}\" at {} is of no material", o.name, Text(o.Position())));
    });
  }

  // What stops a shot has to be seen: else its mark hangs in the air.
  void Marks() const {
    const RayTree seen = Seen();
    std::map<const Model*, std::vector<glm::vec3>> wrong;
    for (size_t i = 0; i < survey.Lookouts().size(); ++i) {
      const glm::vec3 from = Place(int(i)) + glm::vec3(0, eyes, 0);
      for (int k = 0; k < 80; ++k) {
        const float yaw = float(k) * 2.4f, up = float(k) * .01f - .4f;
        const auto hit = Physics::Ray(from, glm::normalize(glm::vec3(std::sin(yaw), up, std::cos(yaw))), 60, marked);
        if (!hit || seen.Any(hit->point + hit->normal * .1f, -hit->normal, .25f)) continue;
        const Ref<ModelRenderer> model = hit->object().Get<ModelRenderer>();
        wrong[model ? model->model.get() : nullptr].push_back(hit->point);
      }
    }
    for (auto& [model, places] : wrong)
      if (places.size() * 5 > survey.Lookouts().size())
        Advise(fmt::format("{} shots leave their marks in the air, as at {}", places.size(), Text(places[0])));
  }
  RayTree Seen() const {
    std::vector<RayTree::Triangle> all;
    map.Each<ModelRenderer>([&](const ModelRenderer& r) {
      const glm::mat4& m = r.object().Matrix();
      const bool isMirrored = glm::determinant(m) < 0;
      const std::vector<glm::vec3> corners = r.Triangles();
      const auto at = [&](size_t i) { return glm::vec3(m * glm::vec4(corners[i], 1)); };
      for (size_t i = 0; i + 2 < corners.size(); i += 3)
        all.push_back({at(i), at(i + 1 + isMirrored) - at(i), at(i + 2 - isMirrored) - at(i), 0});
    });
    return RayTree(std::move(all));
  }

  void Begins() {
    for (auto kind : {Survey::Alone, Survey::Red, Survey::Blue})
      for (const glm::vec3& at : survey.Beginnings(kind)) {
        const int waypoint = survey.Nearest(at);
        if (waypoint < 0 || glm::distance(survey.Waypoints()[size_t(waypoint)].at, at) > 1.2f)
          Fault("nobody can walk from the beginning at " + Text(at));
        for (int i = 0; i < 8; ++i) {
          const float angle = float(i) * .7854f;
          // A ray doesn't hit what it begins in: who stands in a solid sees out of it, but nobody sees him.
          const glm::vec3 chest = at + glm::vec3(0, .9f, 0), way(std::sin(angle), 0, std::cos(angle));
          if (IsFree(chest, chest + way * .5f) &&
              (!IsFree(chest, chest + way * 3.f) || IsFree(chest + way * 3.f, chest)))
            continue;
          Fault("something sticks into the beginning at " + Text(at));
          break;
        }
      }
    for (const glm::vec3& red : survey.Beginnings(Survey::Red))
      for (const glm::vec3& blue : survey.Beginnings(Survey::Blue))
        if (IsFree(red + glm::vec3(0, eyes, 0), blue + glm::vec3(0, chest, 0)))
          Fault("red at " + Text(red) + " sees blue at " + Text(blue));
  }

  // Whoever jumps and falls as well reaches more than one walks to: from everywhere he has to come back, and never
  // leaves the world. Rays find where that might be wrong, a body proves it.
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
            Name("one falls out of the world at ", at);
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
      if (!back.count(cell)) Name("nobody comes back from ", at);
    }
  }
  // Where one lands who goes, falls or jumps there; far below the world when there is nothing.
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
    return std::none_of(named.begin(), named.end(), [&](glm::vec3 n) { return glm::distance(n, at) < 4; });
  }
  void Name(const char* what, glm::vec3 at) {
    named.push_back(at);
    Fault(what + Text(at));
  }

  // --- how it plays

  void Play() {
    const int count = int(survey.Lookouts().size());
    int seen = 0, far = 0, bare = 0;
    float first = 1e9f;
    std::vector<Line> lines, early;
    std::vector<glm::vec3> open;
    const std::vector<float> red = Seconds(Survey::Red), blue = Seconds(Survey::Blue);
    for (int i = 0; i < count; ++i) {
      const glm::vec3 from = Place(i);
      for (int k = i + 1; k < count; ++k) {
        if (!survey.Sees(i, k)) continue;
        const Line line{glm::distance(from, Place(k)), from, Place(k)};
        ++seen;
        far += line.length > longest;
        if (line.length > longest) lines.push_back(line);
        const size_t a = size_t(survey.Lookouts()[size_t(i)]), b = size_t(survey.Lookouts()[size_t(k)]);
        const float met = std::min(std::max(red[a], blue[b]), std::max(red[b], blue[a]));
        first = std::min(first, met);
        if (met < soonest) early.push_back({met, from, line.to});
      }
      if (HasCover(from)) continue;
      ++bare;
      open.push_back(from);
    }
    const auto [least, most] = ToTheMiddle();
    fmt::print(
        "{}: {:.1f} to {:.1f} s to the middle, enemies in sight after {:.1f} s; of what one sees, {} % is farther than {:.0f} m; {} % of all "
        "places have no cover within 4 m\n",
        name, least, most, first, far * 100 / std::max(seen, 1), longest, bare * 100 / std::max(count, 1));
    std::sort(early.begin(), early.end(), [](const Line& a, const Line& b) { return a.length < b.length; });
    NameLines(early, [](float seconds) { return fmt::format("enemies meet after {:.1f} s", seconds); });
    std::sort(lines.begin(), lines.end(), [](const Line& a, const Line& b) { return a.length > b.length; });
    NameLines(lines, [](float metres) { return fmt::format("one sees {:.0f} m", metres); });
    NameApart(open, 5, "no cover at ");
    DeadEnds();
    Outlooks();
  }
  struct Line {
    float length = 0;
    glm::vec3 from{0}, to{0};
  };
  void Advise(const std::string& what) const { fmt::print("  {}\n", what); }

  // The worst first, each for all that are like it.
  void NameLines(const std::vector<Line>& lines, std::string (*what)(float)) const {
    std::vector<Line> named;
    for (const Line& line : lines) {
      auto isLike = [&](const Line& other) {
        auto apart = [&](glm::vec3 a, glm::vec3 b) {
          return std::max(glm::distance(line.from, a), glm::distance(line.to, b));
        };
        return std::min(apart(other.from, other.to), apart(other.to, other.from)) < 9;
      };
      if (named.size() == 6) break;
      if (std::any_of(named.begin(), named.end(), isLike)) continue;
      named.push_back(line);
      Advise(fmt::format("{} from {} to {}", what(line.length), Text(line.from), Text(line.to)));
    }
  }
  void NameApart(const std::vector<glm::vec3>& all, float apart, const char* what) const {
    std::vector<glm::vec3> named;
    for (const glm::vec3& at : all) {
      if (std::any_of(named.begin(), named.end(), [&](glm::vec3 t) { return glm::distance(t, at) < apart; })) continue;
      named.push_back(at);
      Advise(what + Text(at));
    }
  }
  static bool HasCover(glm::vec3 from) {
    for (int k = 0; k < 16; ++k) {
      const float angle = float(k) * .3927f;
      if (!IsFree(from + glm::vec3(0, .7f, 0), from + glm::vec3(std::sin(angle) * 4, .7f, std::cos(angle) * 4)))
        return true;
    }
    return false;
  }

  // Whoever begins should see where he can go.
  void Outlooks() const {
    for (const char* kind : {"RedTeamSpawnPosition", "BlueTeamSpawnPosition", "IndividualSpawnPosition"})
      for (const Object* one : map.Find(kind)->Children()) {
        const glm::vec3 from = one->Position() + glm::vec3(0, eyes, 0), way = one->Forward();
        if (Outlook(from, DegreesOf(way)) > 5) continue;
        const float middle = DegreesOf(-from);
        float best = middle;
        for (float aside = -60; aside <= 60; aside += 10)
          if (Outlook(from, middle + aside) > Outlook(from, best)) best = middle + aside;
        Advise(fmt::format("who begins at {} looks at a wall, and farther at {:.0f} degrees", Text(one->Position()),
                           best));
      }
  }
  static float DegreesOf(glm::vec3 way) { return glm::degrees(std::atan2(way.x, way.z)); }
  // How far one sees there, in metres; what is very far counts no more than what is far.
  static float Outlook(glm::vec3 from, float turn) {
    constexpr float most = 20;
    float sum = 0;
    for (float aside : {-20.f, -10.f, 0.f, 10.f, 20.f}) {
      const float angle = glm::radians(turn + aside);
      const auto hit = Physics::Ray(from, {std::sin(angle), 0, std::cos(angle)}, most, solids);
      sum += hit ? hit->distance : most;
    }
    return sum / 5;
  }

  // Whoever stands in a door shuts it: what is then cut off had no other way in.
  void DeadEnds() const {
    const auto& waypoints = survey.Waypoints();
    std::vector<glm::vec3> ends;
    for (size_t door = 0; door < waypoints.size(); ++door) {
      std::vector<char> been(waypoints.size());
      for (size_t i = 0; i < waypoints.size(); ++i) been[i] = glm::distance(waypoints[i].at, waypoints[door].at) < 1.3f;
      std::vector<std::vector<int>> parts;
      for (size_t i = 0; i < waypoints.size(); ++i) {
        if (been[i]) continue;
        std::vector<int> part{int(i)};
        been[i] = 1;
        for (size_t k = 0; k < part.size(); ++k)
          for (int next : waypoints[size_t(part[k])].next)
            if (!std::exchange(been[size_t(next)], 1)) part.push_back(next);
        parts.push_back(std::move(part));
      }
      std::sort(parts.begin(), parts.end(), [](auto& a, auto& b) { return a.size() > b.size(); });
      for (size_t i = 1; i < parts.size() && parts[i].size() >= room; ++i) {
        glm::vec3 middle(0);
        for (int waypoint : parts[i]) middle += waypoints[size_t(waypoint)].at / float(parts[i].size());
        ends.push_back(middle);
      }
    }
    NameApart(ends, 6, "only one way leads to ");
  }

  glm::vec3 Place(int lookout) const { return survey.Waypoints()[size_t(survey.Lookouts()[size_t(lookout)])].at; }
  // To all places, from that side's nearest beginning.
  std::vector<float> Seconds(Survey::Beginning side) const {
    std::vector<float> least(survey.Waypoints().size(), 1e9f);
    for (const glm::vec3& at : survey.Beginnings(side)) {
      const std::vector<float> far = survey.Distances(survey.Nearest(at));
      for (size_t i = 0; i < far.size(); ++i) least[i] = std::min(least[i], far[i] / pace);
    }
    return least;
  }
  // Seconds until the first of the other side can be met.
  std::pair<float, float> ToTheMiddle() const {
    float least = 1e9f, most = 0;
    for (auto [own, other] : {std::pair(Survey::Red, Survey::Blue), {Survey::Blue, Survey::Red}}) {
      const std::vector<float> enemies = Seconds(other);
      for (const glm::vec3& at : survey.Beginnings(own)) {
        const float half = enemies[size_t(survey.Nearest(at))] / 2;
        least = std::min(least, half);
        most = std::max(most, half);
      }
    }
    return {least, most};
  }

  using Cell = std::tuple<int, int, int>;
  static constexpr float side = .5f;
  static Cell CellOf(glm::vec3 p) {
    return {int(std::lround(p.x / side)), int(std::lround(p.y / .6f)), int(std::lround(p.z / side))};
  }

  const std::string& name;
  const Object& map;
  const Survey& survey;
  std::vector<glm::vec3> named;  // where bodies are lost
  bool isRight = true;
};
}  // namespace

bool Check(const std::string& name, const Object& map, const Survey& survey) { return Checker(name, map, survey).Go(); }
