// Computes which parts of the maps are visible from where, so that the rest isn't drawn:
//
//   saltyard_visibility [MAP...]           updates content/light/MAP.visibility if it is out of date; default: all maps
//   saltyard_visibility --check [MAP...]   compares screenshots with and without it
//
// tools/light_maps runs it after baking the light, which determines the parts.
#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <random>

#include "engine/core/world.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/models/map_triangles.h"
#include "engine/render/models/map_visibility.h"
#include "engine/render/models/rays.h"
#include "engine/render/models/still_map.h"
#include "engine/render/scene/camera.h"
#include "engine/render/scene/drawing.h"
#include "eye.h"
#include "messages/maps.h"
#include "servers/match/navigation_graph.h"
#include "tools/map_arguments.h"

using namespace engine;
using servers::NavigationGraph;

namespace {
// All cells in which the eyes of a walking, crouching or jumping player can be.
std::vector<glm::ivec3> ViewCellsOf(const NavigationGraph& navigation) {
  std::vector<glm::ivec3> out;
  for (int i = 0; i < navigation.Count(); ++i)
    for (float up : {.8f, 1.7f, 2.7f})
      for (glm::vec2 aside : {glm::vec2(.6f, .6f), {-.6f, .6f}, {.6f, -.6f}, {-.6f, -.6f}})
        out.push_back(MapVisibility::ViewCellOf(navigation.At(i) + glm::vec3(aside.x, up, aside.y)));
  // Sorted so that neighbours share a byte.
  auto order = [](glm::ivec3 p) { return std::tuple(p.y, p.z >> 1, p.x >> 2, p.z, p.x); };
  std::sort(out.begin(), out.end(), [&](glm::ivec3 a, glm::ivec3 b) { return order(a) < order(b); });
  out.erase(std::unique(out.begin(), out.end()), out.end());
  return out;
}

RayTree TreeOf(const Model& map) {
  const ModelMesh& mesh = map.levels[Model::Near];
  auto at = [&](size_t i) { return map.PositionOf(mesh.VertexAt(i)); };
  std::vector<RayTree::Triangle> all;
  for (size_t i = 0; i < mesh.indices.size(); i += 3) all.push_back({at(i), at(i + 1) - at(i), at(i + 2) - at(i), 0});
  return RayTree(std::move(all));
}
bool IsInSolid(const RayTree& solids, glm::vec3 point) {
  constexpr glm::vec3 directions[] = {{.1f, 1, .1f}, {1, .1f, .2f}, {-1, .1f, .2f}, {.1f, .1f, 1}, {.1f, .1f, -1}};
  return std::count_if(std::begin(directions), std::end(directions),
                       [&](glm::vec3 direction) { return solids.First(point, direction, 300).inside; }) > 1;
}

// Whether a player's eyes can be there. Points inside a floor would see both storeys.
bool IsAboveGround(const NavigationGraph& navigation, glm::vec3 point) {
  for (int i = 0; i < navigation.Count(); ++i)
    if (const glm::vec3 d = point - navigation.At(i); d.y > .15f && d.y < 2.95f && d.x * d.x + d.z * d.z < 1.5f * 1.5f)
      return true;
  return false;
}

// Marks everything very close as visible: it covers much of the screen, but the sampled points may miss it.
void AddNear(const Model& map, glm::ivec3 viewCell, std::vector<char>& seen) {
  constexpr float near = .4f;
  const glm::vec3 corner = glm::vec3(viewCell) * MapVisibility::viewCellSize + MapVisibility::viewCellOrigin;
  const Bounds around = Bounds::Between(corner - near, corner + MapVisibility::viewCellSize + near);
  size_t triangle = 0;
  for (size_t level = 0; level < Model::Shadow; ++level) {
    const ModelMesh& mesh = map.levels[level];
    auto at = [&](size_t i) { return map.PositionOf(mesh.VertexAt(i)); };
    for (size_t i = 0; i < mesh.indices.size(); i += 3, ++triangle) {
      const glm::vec3 a = at(i), b = at(i + 1), c = at(i + 2);
      const Bounds own = Bounds::Between(glm::min(a, glm::min(b, c)), glm::max(a, glm::max(b, c)));
      if (glm::all(glm::lessThan(glm::abs(own.centre - around.centre), own.half + around.half))) seen[triangle] = 1;
    }
  }
}

std::vector<std::vector<char>> Look(const Model& map, const NavigationGraph& navigation,
                                    const std::vector<glm::ivec3>& viewCells) {
  // Samples per cell. There are more vertically, because the height decides what can be seen over.
  constexpr glm::ivec3 points(5, 9, 5);
  // With a scope or another screen size, any level can be drawn at any distance.
  constexpr std::optional<Model::Level> levels[] = {{}, Model::Middle, Model::Near, Model::Middle,
                                                    {}, Model::Near,   Model::Far,  Model::Middle};
  const RayTree solids = TreeOf(map);
  size_t triangles = 0;
  for (size_t level = 0; level < Model::Shadow; ++level) triangles += map.levels[level].indices.size() / 3;
  std::vector<std::vector<char>> seen(viewCells.size(), std::vector<char>(triangles));
  constexpr size_t threads = 8;
  InParallel(threads, [&](size_t thread) {
    Eye eye(map);
    for (size_t viewCell = thread; viewCell < viewCells.size(); viewCell += threads) {
      AddNear(map, viewCells[viewCell], seen[viewCell]);
      for (int i = 0; i < points.x * points.y * points.z; ++i) {
        const glm::vec3 part(i % points.x, i / points.x % points.y, i / points.x / points.y);
        const glm::vec3 inside = .02f + .96f * part / glm::vec3(points - 1);
        const glm::vec3 from =
            (glm::vec3(viewCells[viewCell]) + inside) * MapVisibility::viewCellSize + MapVisibility::viewCellOrigin;
        if (IsAboveGround(navigation, from) && !IsInSolid(solids, from))
          eye.Look(from, levels[size_t(i) % std::size(levels)], seen[viewCell]);
      }
    }
  });
  return seen;
}

// Renders the map from random player positions with and without the visibility data, and prints the positions where
// most pixels differ.
void Compare(Model& map, const NavigationGraph& navigation) {
  Object* eye = World::Make("eye", World::Scene().get());
  auto* camera = eye->Add<Camera>();
  camera->nearClip = .05f;
  camera->farClip = 500;
  std::mt19937 random(1);
  auto between = [&](float least, float most) { return std::uniform_real_distribution<float>(least, most)(random); };
  auto draw = [] {
    Graphics::Get().triangles = 0;
    Drawing::Frame();
    return Graphics::Get().Read();
  };
  std::vector<std::pair<long, std::string>> views;
  uint64_t with = 0, without = 0;
  for (int i = 0; i < 200; ++i) {
    camera->fieldOfView = i % 2 ? 64 : 12;  // without and with a scope
    const glm::vec3 at = navigation.At(int(random() % unsigned(navigation.Count()))) +
                         glm::vec3(between(-.3f, .3f), between(.9f, 2.5f), between(-.3f, .3f));
    const glm::vec2 turn(between(-15, 20), between(0, 360));
    eye->SetPosition(at);
    eye->SetAngles({turn, 0});
    draw();  // updates the shadows around this position
    const std::vector<glm::u8vec4> some = draw();
    with += Graphics::Get().triangles;
    const std::shared_ptr<MapVisibility> visibility = std::move(map.visibility);
    const std::vector<glm::u8vec4> all = draw();
    without += Graphics::Get().triangles;
    map.visibility = visibility;
    long differ = 0;
    for (size_t k = 0; k < all.size(); ++k) differ += glm::length(glm::vec3(all[k]) - glm::vec3(some[k])) > 12;
    views.emplace_back(differ, fmt::format("{:.2f} {:.2f} {:.2f} {:.0f} {:.0f}{}", at.x, at.y, at.z, turn.x, turn.y,
                                           i % 2 ? "" : " through a scope"));
  }
  std::sort(views.rbegin(), views.rend());
  std::cout << with / views.size() << " triangles instead of " << without / views.size() << "; different pixels:\n";
  for (size_t i = 0; i < 5; ++i) std::cout << "  " << views[i].first << " from \"" << views[i].second << "\"\n";
}
}  // namespace

int main(int argc, char** argv) {
  const auto asked = MapArguments::Read(argc, argv);
  if (!asked) return 2;
  Screen::SetSize({960, 540});
  if (asked->checks && !Window::Open("visibility", false)) return 1;
  for (const GameMap& one : gameMaps) {
    const std::string name = one.name;
    if (!Contains(asked->maps, name)) continue;
    World::ChangeScene([&, map = name] { return Template::Load("maps/" + map)->MakeDetached(); });
    World::Frame(1. / 60);
    World::Scene()->GetInDescendants<StillMap>()->Show();
    const auto& all = ModelRenderer::All();
    const auto still =
        std::find_if(all.begin(), all.end(), [](auto* r) { return r->model && r->model->hasBakedLight; });
    if (still == all.end()) continue;
    Model& map = *(*still)->model;
    const NavigationGraph navigation("content", one.number);
    const std::vector<glm::ivec3> viewCells = ViewCellsOf(navigation);
    if (asked->checks) {
      std::cout << name << ": ";
      Compare(map, navigation);
    } else if (!map.visibility || map.visibility->ViewCells() != viewCells) {
      const std::string found = MapVisibility::Serialise(map, viewCells, Look(map, navigation, viewCells));
      std::ofstream("content/light/" + name + ".visibility", std::ios::binary) << found;
      std::cout << name << ": " << viewCells.size() << " view cells" << std::endl;
    }
  }
  World::Reset();
  Window::Close();
}
