#include "advice.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/physics/physics.h"
#include "engine/render/models/rays.h"
#include "engine/render/models/renderer.h"

using namespace engine;

namespace {
constexpr float maxSight = 35;      // metres
constexpr float minContact = 3.5f;  // seconds until enemies may see each other
constexpr size_t roomSize = 16;     // square metres; larger areas need two entrances
constexpr uint32_t marked = solids & ~MaskOf({Layer::Glass, Layer::Sea});  // their colliders have no matching model

class Adviser {
 public:
  Adviser(const std::string& n, const Object& m, const Survey& s) : name(n), map(m), survey(s) {}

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
        far += line.length > maxSight;
        if (line.length > maxSight) lines.push_back(line);
        const size_t a = size_t(survey.Lookouts()[size_t(i)]), b = size_t(survey.Lookouts()[size_t(k)]);
        const float met = std::min(std::max(red[a], blue[b]), std::max(red[b], blue[a]));
        first = std::min(first, met);
        if (met < minContact) early.push_back({met, from, line.to});
      }
      if (HasCover(from)) continue;
      ++bare;
      open.push_back(from);
    }
    const auto [least, most] = ToTheMiddle();
    fmt::print(
        "{}: {:.1f} to {:.1f} s to the middle, enemies in sight after {:.1f} s, {}% of all sight lines longer than {:.0f} m, {}% of all "
        "places without cover within 4 m\n",
        name, least, most, first, far * 100 / std::max(seen, 1), maxSight, bare * 100 / std::max(count, 1));
    std::sort(early.begin(), early.end(), [](const Line& a, const Line& b) { return a.length < b.length; });
    NameLines(early, [](float seconds) { return fmt::format("enemies see each other after {:.1f} s", seconds); });
    std::sort(lines.begin(), lines.end(), [](const Line& a, const Line& b) { return a.length > b.length; });
    NameLines(lines, [](float metres) { return fmt::format("sight line of {:.0f} m", metres); });
    NameApart(open, 5, "no cover at ");
    DeadEnds();
    Outlooks();
  }

  // Everything that stops a shot must be visible, or its bullet hole hangs in the air.
  void Marks() const {
    const RayTree seen = Seen();
    std::map<const Model*, std::vector<glm::vec3>> wrong;
    for (size_t i = 0; i < survey.Lookouts().size(); ++i) {
      const glm::vec3 from = Place(int(i)) + glm::vec3(0, eyeHeight, 0);
      for (int k = 0; k < 80; ++k) {
        const float yaw = float(k) * 2.4f, up = float(k) * .01f - .4f;
        const auto hit =
            Physics::Raycast(from, glm::normalize(glm::vec3(std::sin(yaw), up, std::cos(yaw))), 60, marked);
        if (!hit || seen.Any(hit->point + hit->normal * .1f, -hit->normal, .25f)) continue;
        const Ref<ModelRenderer> model = hit->object().Get<ModelRenderer>();
        wrong[model ? model->model.get() : nullptr].push_back(hit->point);
      }
    }
    for (auto& [model, places] : wrong)
      if (places.size() * 5 > survey.Lookouts().size())
        Advise(
            fmt::format("{} shots leave bullet holes in the air, for example at {}", places.size(), Text(places[0])));
  }

 private:
  struct Line {
    float length = 0;
    glm::vec3 from{0}, to{0};
  };
  void Advise(const std::string& what) const { fmt::print("  {}\n", what); }

  // Prints the worst lines, skipping those similar to one already printed.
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

  // Players shouldn't face a wall when they spawn.
  void Outlooks() const {
    for (const char* kind : {"RedTeamSpawnPosition", "BlueTeamSpawnPosition", "IndividualSpawnPosition"})
      for (const Object* one : map.Find(kind)->Children()) {
        const glm::vec3 from = one->Position() + glm::vec3(0, eyeHeight, 0), way = one->Forward();
        if (Outlook(from, DegreesOf(way)) > 5) continue;
        const float middle = DegreesOf(-from);
        float best = middle;
        for (float aside = -60; aside <= 60; aside += 10)
          if (Outlook(from, middle + aside) > Outlook(from, best)) best = middle + aside;
        Advise(fmt::format("the spawn point at {} faces a wall; {:.0f} degrees has the best view",
                           Text(one->Position()), best));
      }
  }
  static float DegreesOf(glm::vec3 way) { return glm::degrees(std::atan2(way.x, way.z)); }
  // Average view distance in that direction, in metres, with distances capped.
  static float Outlook(glm::vec3 from, float turn) {
    constexpr float most = 20;
    float sum = 0;
    for (float aside : {-20.f, -10.f, 0.f, 10.f, 20.f}) {
      const float angle = glm::radians(turn + aside);
      const auto hit = Physics::Raycast(from, {std::sin(angle), 0, std::cos(angle)}, most, solids);
      sum += hit ? hit->distance : most;
    }
    return sum / 5;
  }

  // Blocks each waypoint in turn. Areas that are then cut off have only one entrance.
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
      for (size_t i = 1; i < parts.size() && parts[i].size() >= roomSize; ++i) {
        glm::vec3 middle(0);
        for (int waypoint : parts[i]) middle += waypoints[size_t(waypoint)].at / float(parts[i].size());
        ends.push_back(middle);
      }
    }
    NameApart(ends, 6, "only one entrance to ");
  }

  glm::vec3 Place(int lookout) const { return survey.Waypoints()[size_t(survey.Lookouts()[size_t(lookout)])].at; }
  // Running times to all waypoints from the team's nearest spawn point.
  std::vector<float> Seconds(Survey::SpawnKind side) const {
    std::vector<float> least(survey.Waypoints().size(), 1e9f);
    for (const glm::vec3& at : survey.SpawnPoints(side)) {
      const std::vector<float> far = survey.Distances(survey.Nearest(at));
      for (size_t i = 0; i < far.size(); ++i) least[i] = std::min(least[i], far[i] / runSpeed);
    }
    return least;
  }
  // Returns the shortest and the longest time until a player can meet an enemy.
  std::pair<float, float> ToTheMiddle() const {
    float least = 1e9f, most = 0;
    for (auto [own, other] : {std::pair(Survey::Red, Survey::Blue), {Survey::Blue, Survey::Red}}) {
      const std::vector<float> enemies = Seconds(other);
      for (const glm::vec3& at : survey.SpawnPoints(own)) {
        const float half = enemies[size_t(survey.Nearest(at))] / 2;
        least = std::min(least, half);
        most = std::max(most, half);
      }
    }
    return {least, most};
  }

  RayTree Seen() const {
    std::vector<RayTree::Triangle> all;
    map.Each<ModelRenderer>([&](const ModelRenderer& r) {
      const glm::mat4& m = r.object().Matrix();
      const bool isMirrored = glm::determinant(m) < 0;
      const std::vector<glm::vec3> positions = r.Triangles();
      const auto at = [&](size_t i) { return glm::vec3(m * glm::vec4(positions[i], 1)); };
      for (size_t i = 0; i + 2 < positions.size(); i += 3)
        all.push_back({at(i), at(i + 1 + isMirrored) - at(i), at(i + 2 - isMirrored) - at(i), 0});
    });
    return RayTree(std::move(all));
  }

  const std::string& name;
  const Object& map;
  const Survey& survey;
};
}  // namespace

void PrintAdvice(const std::string& name, const Object& map, const Survey& survey) {
  Adviser adviser(name, map, survey);
  adviser.Play();
  adviser.Marks();
}
