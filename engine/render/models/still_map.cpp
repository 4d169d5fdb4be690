#include "still_map.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <future>
#include <map>

#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/scene/light.h"
#include "fewer_faces.h"
#include "kept_map.h"
#include "map_light.h"
#include "map_sight.h"
#include "map_sun.h"

namespace engine {
COMPONENT(StillLamp, Component, colour, intensity, range)
COMPONENT(StillMap, Component, light, kept)

namespace {
using Corner = MapFaces::Corner;
using Levels = std::array<MapFaces, Model::LevelCount>;
constexpr float shadeSide = 2;  // of the cells in which what moves asks for its light

// Cuts flat faces where the light between their corners is not what the corners say.
void CutByLight(MapFaces& faces, KnownLight& known, float least, float tolerance) {
  struct Edges {
    uint32_t middle[3];  // where an edge may be cut
    bool may[3];
  };
  std::vector<Edges> edges;
  for (int round = 0; round < 2; ++round) {
    edges.assign(faces.Count(), {});
    for (size_t i = 0; i < edges.size(); ++i) {
      Corner* c = &faces.corners[i * 3];
      const bool isFlat = IsFlat(c);
      for (size_t k = 0; k < 3; ++k) {
        const Corner& next = c[(k + 1) % 3];
        if (c[k].light == MapFaces::unknown) c[k].light = known.Ask(c[k].at, c[k].normal);
        edges[i].may[k] = isFlat && glm::distance(c[k].at, next.at) > least;
        if (edges[i].may[k]) edges[i].middle[k] = known.Ask((c[k].at + next.at) * .5f, c[0].normal);
      }
    }
    known.Answer();
    std::vector<Corner>& out = faces.Next();
    for (size_t i = 0; i < edges.size(); ++i) {
      const Corner* c = &faces.corners[i * 3];
      bool cut[3] = {};
      Corner middle[3];
      for (size_t k = 0; k < 3; ++k) {
        if (!edges[i].may[k]) continue;
        const Corner& next = c[(k + 1) % 3];
        const MapLight::Place& between = known.Of(edges[i].middle[k]);
        const glm::vec3 d = between.light - (known.Of(c[k].light).light + known.Of(next.light).light) * .5f;
        const bool isOneSeen = known.Of(c[k].light).isSeen != known.Of(next.light).isSeen;
        cut[k] = isOneSeen || (between.isSeen && std::abs(d.x + d.y + d.z) > tolerance * 3);
        middle[k] = {(c[k].at + next.at) * .5f, c[k].normal, c[k].surface, edges[i].middle[k], c[k].cell};
      }
      PutCut(out, c, cut, middle);
    }
    faces.UseNext();
  }
}

// In place of its number, each corner gets the light itself: a byte for each colour.
void TakeLight(MapFaces& faces, KnownLight& known) {
  auto behind = [&](const Corner& c) { return known.Ask(c.at - c.normal * .12f, -c.normal); };
  for (Corner& c : faces.corners) {
    if (c.light == MapFaces::unknown) c.light = known.Ask(c.at, c.normal);
    if (faces.Of(c).translucent) behind(c);
  }
  known.Answer();
  for (Corner& c : faces.corners) {
    const MapFaces::Surface& surface = faces.Of(c);
    const auto& [found, isSeen] = known.Of(c.light);
    glm::vec3 light = surface.glows ? glm::vec3(.8f) : found;
    if (surface.translucent && !surface.glows) light = glm::max(light, known.Of(behind(c)).light);
    const glm::uvec3 bytes = glm::uvec3(light * 63.f + .5f) * 4u;  // finer is not seen, and takes room in the file
    c.light = uint32_t(!isSeen) << 24 | bytes.r << 16 | bytes.g << 8 | bytes.b;
  }
}

// ---- the model

// Plain rounding, without a call for each number.
int Whole(float x) { return int(x + (x < 0 ? -.5f : .5f)); }
enum class Looks { None, Painted, Lit };  // nobody sees what only throws shadows
ModelVertex Pack(const MapFaces& faces, const Corner& c, float unit, Looks looks) {
  const MapFaces::Surface& surface = faces.Of(c);
  const float patch = GroundPatch(c);
  ModelVertex v{};
  for (int i = 0; i < 3; ++i) v.at[i] = int16_t(Whole(c.at[i] / unit));
  if (looks == Looks::None) return v;
  for (int i = 0; i < 3; ++i) {
    v.normal[i] = int8_t(Whole(c.normal[i] * 127));
    v.colour[i] = uint8_t(Whole(std::clamp(surface.colour[i] * patch, 0.f, 1.f) * 255));
  }
  v.colour[3] = uint8_t(Whole(std::clamp(surface.gloss, 0.f, 1.f) * 255));
  if (looks == Looks::Painted) return v;
  v.bone = uint8_t(c.light >> 16);
  v.team = uint8_t(c.light >> 8);
  v.normal[3] = int8_t(Whole(float(c.light & 255) / 255 * 127));
  return v;
}

// Half of a map looks away from the player, or from the sun. Most faces look along an axis: those that do lie together
// in each cell. Smaller pieces of them can be left out when something hides them.
constexpr glm::vec3 pieceSide(4, 3, 4);
constexpr glm::vec3 facings[] = {{0, -1, 0}, {1, 0, 0}, {0, 0, 1}, {-1, 0, 0}, {0, 0, -1}, {0, 1, 0}, {0, 0, 0}};
int FacingOf(const Corner* c) {
  const glm::vec3 normal = glm::normalize(glm::cross(c[1].at - c[0].at, c[2].at - c[0].at));
  int i = 0;
  while (i < 6 && !(glm::dot(normal, facings[i]) > .9999f)) ++i;
  const bool isRound = std::any_of(c, c + 3, [&](const Corner& k) { return glm::dot(k.normal, facings[i]) < .9999f; });
  return isRound ? 6 : i;
}

ModelMesh Join(const MapFaces& faces, float unit, Looks looks) {
  ModelMesh mesh;
  std::map<std::array<int, 6>, std::vector<uint32_t>> cells;  // which way their faces look, and pieces
  auto last = cells.end();                                    // neighbours come together
  for (size_t i = 0; i < faces.corners.size(); i += 3) {
    const Corner* t = &faces.corners[i];
    const glm::vec3 middle = (t[0].at + t[1].at + t[2].at) / 3.f;
    const glm::ivec3 piece = glm::floor(middle / pieceSide);
    const glm::ivec2 c = CellOf(t);
    const std::array cell{c.x, c.y, FacingOf(t), piece.x, piece.y, piece.z};
    if (last == cells.end() || last->first != cell) last = cells.try_emplace(cell).first;
    last->second.push_back(uint32_t(i));
  }
  Numbering<ModelVertex> corners;
  corners.Expect(faces.corners.size() / 2);
  mesh.indices.reserve(faces.corners.size());
  for (auto& [cell, inCell] : cells) {
    mesh.chunks.push_back({.cell = (glm::vec3(cell[0], 0, cell[1]) + .5f) * mapCellSide,
                           .count = uint32_t(inCell.size() * 3),
                           .normal = facings[cell[2]]});
    for (uint32_t triangle : inCell)
      for (size_t i = triangle; i < triangle + 3; ++i)
        mesh.indices.push_back(corners.Of(Pack(faces, faces.corners[i], unit, looks)));
  }
  mesh.vertices = corners.Take();
  mesh.vertices.shrink_to_fit();
  return mesh;
}

// What of the chunks follows from their faces. False: it can't be.
bool Measure(ModelMesh& mesh, float unit) {
  uint32_t first = 0;
  for (ModelMesh::Chunk& chunk : mesh.chunks) {
    if (chunk.count > mesh.indices.size() - first) return false;
    glm::vec3 least(1e9f), most(-1e9f);
    for (uint32_t i = first; i < first + chunk.count; ++i) {
      const int16_t(&at)[3] = mesh.Corner(i).at;
      const glm::vec3 p = glm::vec3(at[0], at[1], at[2]) * unit;
      least = glm::min(least, p);
      most = glm::max(most, p);
    }
    chunk.first = std::exchange(first, first + chunk.count);
    chunk.bounds = Bounds::Between(least, most);
    chunk.plane = glm::dot(chunk.normal, chunk.normal.x + chunk.normal.y + chunk.normal.z > 0 ? least : most);
  }
  return first == mesh.indices.size();
}

std::vector<glm::vec3> LargeFaces(const MapFaces& faces) {
  constexpr float least = 2;  // square metres
  std::vector<glm::vec3> out;
  for (size_t i = 0; i < faces.corners.size(); i += 3) {
    const Corner* c = &faces.corners[i];
    if (glm::length(glm::cross(c[1].at - c[0].at, c[2].at - c[0].at)) > least * 2)
      out.insert(out.end(), {c[0].at, c[1].at, c[2].at});
  }
  return out;
}

// What moves asks here: how much darker than in the open each place is.
struct Shades {
  glm::vec3 least{0};
  glm::ivec3 size{0};
  std::vector<float> lost;

  float At(glm::ivec3 c) const {
    c = glm::clamp(c, glm::ivec3(0), size - 1);
    return lost[size_t((c.y * size.z + c.z) * size.x + c.x)];
  }
  void Find(glm::vec3 from, glm::vec3 to, KnownLight& known) {
    least = {from.x, .2f, from.z};
    size = glm::ivec3(glm::ceil((to - least) / shadeSide));
    size.y = std::min(size.y, 4);
    lost.assign(size_t(size.x * size.y * size.z), 0);
    std::vector<uint32_t> points;
    for (int i = 0; i < int(lost.size()); ++i)
      for (float up : {1.f, -1.f}) {
        const glm::vec3 cell(i % size.x, i / size.x / size.z, i / size.x % size.z);
        points.push_back(known.Ask(least + (cell + .5f) * shadeSide, {0, up, 0}));
      }
    known.Answer();
    for (size_t i = 0; i < points.size(); ++i) {
      const glm::vec3 light = known.Of(points[i]).light;
      lost[i / 2] += glm::dot(light * light, glm::vec3(MapLight::brightest / 2));
    }
    const float open = *std::max_element(lost.begin(), lost.end()) * .6f;
    for (float& l : lost) l = std::clamp(1 - l / open, 0.f, .25f);
  }
} shades;  // of the shown map
}  // namespace

// ---- all of it

static bool CanBeJoined(const ModelRenderer& r) {
  return r.IsEnabled() && r.still && r.model && r.model->bones.size() == 1 && !r.material && r.colour.a == 1;
}

struct StillMap::Making {
  bool isLit;
  std::string kept, file;  // where the finished map is, and what it held
  std::string sight;       // what is known of what is seen from where
  std::vector<MapPart> parts;
  std::vector<MapPart> others;  // that throw shadows and stay what they are
  MapLamps lamps;
  std::string lampsPrint;

  std::shared_ptr<Model> model = std::make_shared<Model>();
  Shades shades;
  double took = 0;
  std::future<void> done;  // ends first

  void TakeLamps(const Object& scene);
  void TakeOthers(const Object& scene);
  void Work();

 private:
  std::string Print() const;
  bool Read(const std::string& print);
  void Keep(const std::string& print);
  void Make();
  void Light(Levels& levels, glm::vec3 least, glm::vec3 most);
};

void StillMap::Making::TakeLamps(const Object& scene) {
  static const Air clearDay;
  const Air* first = nullptr;
  auto print = [&](const auto& v) { lampsPrint.append(reinterpret_cast<const char*>(&v), sizeof v); };
  auto isOn = [](const Component& c) { return c.IsEnabled(); };
  scene.Each<Air>(
      [&](const Air& a) {
        if (isOn(a)) {
          first = first ? first : &a;
          print(a.Light().sky);
          print(a.Light().soil);
        }
      },
      false);
  const PassLight air = (first ? first : &clearDay)->Light();
  lamps.sky = air.sky;
  lamps.soil = air.soil;
  scene.Each<engine::Light>(
      [&](const engine::Light& l) {
        if (!isOn(l) || l.kind != engine::Light::Kind::Sun) return;
        lamps.sun = -l.object().Forward();
        lamps.sunColour = glm::vec3(l.colour) * (1.9f * l.intensity);
        print(l.object().Forward());
        print(l.colour);
        print(l.intensity);
      },
      false);
  scene.Each<StillLamp>(
      [&](const StillLamp& l) {
        if (!isOn(l)) return;
        lamps.lamps.push_back({l.object().Position(), glm::vec3(l.colour) * l.intensity, l.range});
        print(l.object().Position());
        print(l.colour);
        print(l.intensity);
        print(l.range);
      },
      false);
}

void StillMap::Making::TakeOthers(const Object& scene) {
  scene.Each<ModelRenderer>(
      [&](const ModelRenderer& r) {
        if (!r.IsEnabled() || !r.still || !r.ThrowsShadow() || CanBeJoined(r)) return;
        others.push_back({r.model, r.object().Matrix(), glm::vec3(0), glm::vec3(0)});
      },
      false);
}

// Differs when the map or its lights do. What is authored in centimetres never lies where rounding may go either way.
std::string StillMap::Making::Print() const {
  uint64_t print = 1469598103934665603ull + 7;  // add one when the map is made differently
  auto add = [&](auto value) { print = (print ^ uint64_t(int64_t(value))) * 1099511628211ull; };
  auto whole = [](float x, float each) { return int64_t(std::floor(x / each + .3f)); };
  std::map<const Model*, uint64_t> known;
  for (const MapPart& part : parts) {
    const auto [model, isNew] = known.try_emplace(part.model.get(), known.size());
    add(model->second);
    if (isNew)
      for (const ModelMesh& mesh : part.model->levels) {
        add(mesh.indices.size());
        for (const ModelVertex& v : mesh.vertices) {
          for (int16_t at : v.at) add(whole(float(at) * part.model->unit, .005f));
          for (uint8_t c : v.colour) add(c);
          add(v.team);
        }
      }
    for (int column = 0; column < 4; ++column)
      for (int row = 0; row < 3; ++row) add(whole(part.transform[column][row], .001f));
    for (int i = 0; i < 3; ++i) add(whole(part.colour[i], .01f)), add(whole(part.team[i], .01f));
  }
  for (char c : lampsPrint) add(c);
  return std::string(reinterpret_cast<const char*>(&print), sizeof print);
}

// A finished map as it lies in its file. What is the same in several levels is there once.
struct Kept {
  std::vector<float> sizes;
  std::vector<ModelVertex> corners;
  std::array<std::vector<uint32_t>, Model::LevelCount> used;  // corners of each level
  template <class F>
  void EachList(F& f, Model& model, Shades& shades) {
    f(sizes);
    f(corners);
    for (size_t level = 0; level < used.size(); ++level) {
      f(used[level]);
      f(model.levels[level].indices);
      f(model.levels[level].chunks);
    }
    f(model.large);
    f(shades.lost);
  }
};
static std::vector<ModelVertex> ReadCorners(const std::string& kept, const std::string& print, size_t count) {
  Kept k;
  if (const auto file = Content::Read(kept, {".light"}); file && file->bytes.starts_with(print)) {
    ListReader reader(std::string_view(file->bytes).substr(print.size()));
    reader(k.sizes);
    reader(k.corners);
  }
  k.corners.resize(count);  // with another file the map isn't seen
  return k.corners;
}
bool StillMap::Making::Read(const std::string& print) {
  if (!file.starts_with(print)) return false;
  ListReader reader(std::string_view(file).substr(print.size()));
  Kept k;
  k.EachList(reader, *model, shades);
  if (!reader.IsWhole() || k.sizes.size() != 11) return false;
  const size_t count = k.corners.size();
  const auto common = std::make_shared<ModelMesh>();
  common->vertices = std::move(k.corners);
  common->readAgain = [kept = kept, print, count] { return ReadCorners(kept, print, count); };
  for (size_t level = 0; level < k.used.size(); ++level) {
    const std::vector<uint32_t>& used = k.used[level];
    model->levels[level].common = common;
    for (uint32_t& i : model->levels[level].indices) {
      if (i >= used.size() || used[i] >= count) return false;
      i = used[i];
    }
  }
  const float* s = k.sizes.data();
  model->centre = {s[0], s[1], s[2]};
  model->radius = s[3];
  model->unit = s[4];
  shades.least = {s[5], s[6], s[7]};
  shades.size = {s[8], s[9], s[10]};
  return true;
}
void StillMap::Making::Keep(const std::string& print) {
  Kept k;
  const glm::vec3 &c = model->centre, &l = shades.least, n(shades.size);
  k.sizes = {c.x, c.y, c.z, model->radius, model->unit, l.x, l.y, l.z, n.x, n.y, n.z};
  Numbering<ModelVertex> corners;
  for (size_t level = 0; level < k.used.size(); ++level)
    for (const ModelVertex& v : model->levels[level].vertices) k.used[level].push_back(corners.Of(v));
  k.corners = corners.Take();
  ListWriter writer;
  k.EachList(writer, *model, shades);
  const std::filesystem::path to(Content::Folder() + "/" + kept + ".light");
  std::error_code cannot;  // then it is made again next time
  std::filesystem::create_directories(to.parent_path(), cannot);
  std::ofstream(to, std::ios::binary) << print << writer.Packed();
}

void StillMap::Making::Light(Levels& levels, glm::vec3 least, glm::vec3 most) {
  MapFaces solids = levels[Model::Shadow];
  CutEvenly(solids);
  const MapLight light(solids, lamps);
  KnownLight known(light);
  struct Fineness {
    float longest, least, tolerance, longestAfter;  // edges, in metres
  };
  constexpr Fineness fineness[] = {{2.1f, .8f, .028f, 6}, {4.1f, 1.5f, .05f, 8}, {8.1f, 3, .08f, 12}};
  for (size_t level = 0; level < Model::Shadow; ++level) {
    Remove(levels[level], light.FindBuried(levels[level]));
    if (level == Model::Near) model->large = LargeFaces(levels[level]);
    CutAtCells(levels[level]);
    CutLongEdges(levels[level], fineness[level].longest);
    CutByLight(levels[level], known, fineness[level].least, fineness[level].tolerance);
    TakeLight(levels[level], known);
  }
  InParallel(Model::Shadow, [&](size_t level) {
    UseFewerFaces(levels[level], fineness[level].tolerance, fineness[level].longestAfter);
  });
  shades.Find(least, most, known);
}

void StillMap::Making::Make() {
  Levels levels;
  InParallel(levels.size(), [&](size_t level) { levels[level] = FacesOf(parts, Model::Level(level)); });
  glm::vec3 least(1e9f), most(-1e9f);
  for (const MapFaces& faces : levels)  // a simpler solid may reach a little further
    for (const Corner& c : faces.corners) {
      least = glm::min(least, c.at);
      most = glm::max(most, c.at);
    }
  model->centre = (least + most) * .5f;
  model->radius = glm::length(most - least) * .5f;
  const glm::vec3 reach = glm::max(glm::abs(least), glm::abs(most)) + .1f;
  model->unit = std::max({reach.x, reach.y, reach.z}) / 32767;
  if (isLit) Light(levels, least, most);
  else
    InParallel(Model::Shadow, [&](size_t level) {
      if (level == Model::Near) model->large = LargeFaces(levels[level]);
      CutAtCells(levels[level]);
    });
  InParallel(levels.size(), [&](size_t level) {
    const Looks looks = level == Model::Shadow ? Looks::None : isLit ? Looks::Lit : Looks::Painted;
    model->levels[level] = Join(levels[level], model->unit, looks);
  });
}

void StillMap::Making::Work() {
  const auto begun = std::chrono::steady_clock::now();
  model->bones.push_back({"", -1, glm::mat4(1)});
  model->worn.push_back(0);
  model->thick.push_back(0);
  model->detailRadius = 4.5f;
  model->isLit = isLit;
  const std::string print = kept.empty() ? "" : Print();
  auto measured = [&] {
    return std::all_of(model->levels.begin(), model->levels.end(),
                       [&](auto& mesh) { return Measure(mesh, model->unit); });
  };
  if (!Read(print) || !measured()) {
    Make();
    if (!print.empty()) Keep(print);
    measured();
  }
  if (!sight.empty()) {
    auto read = std::async(std::launch::async, [&] { return MapSight::Read(*model, sight); });
    if (lamps.sun != glm::vec3(0)) FindSunlight(*model, lamps.sun, others);
    model->sight = read.get();
  }
  took = std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count();
}

StillMap::StillMap() = default;
StillMap::~StillMap() = default;

// Those of its parts that can be joined; all the same before and after the scene is shown.
template <class F>
static void EachPart(const StillMap& map, F f) {
  map.object().Each<ModelRenderer>(
      [&](ModelRenderer& r) {
        if (CanBeJoined(r)) f(r);
      },
      false);
}

bool StillMap::Prepare(double seconds) {
  if (isShown) return true;
  if (!making) {
    making = std::make_unique<Making>();
    making->isLit = light;
    making->kept = kept;
    EachPart(*this, [&](const ModelRenderer& r) {
      making->parts.push_back({r.model, r.object().Matrix(), glm::vec3(r.colour), glm::vec3(r.team)});
    });
    const Object* scene = &object();
    while (scene->Parent() && scene->Parent() != &World::Root()) scene = scene->Parent();
    making->TakeLamps(*scene);
    making->TakeOthers(*scene);
    if (!kept.empty()) {
      if (auto found = Content::Read(kept, {".light"})) making->file = std::move(found->bytes);
      if (auto found = Content::Read(kept, {".sight"})) making->sight = std::move(found->bytes);
    }
    making->done = std::async(std::launch::async, [m = making.get()] {
      if (!m->parts.empty()) m->Work();
    });
  }
  return making->done.wait_for(std::chrono::duration<double>(seconds)) == std::future_status::ready;
}

void StillMap::Show() {
  if (isShown) return;
  Prepare(0);
  isShown = true;
  const std::unique_ptr<Making> made = std::move(making);
  made->done.get();
  if (made->parts.empty()) return;
  EachPart(*this, [](ModelRenderer& r) { r.Enable(false); });
  Object* joined = World::Make("Still", &object());
  joined->SetPosition(glm::vec3(0));  // its corners are where they are, wherever the map lies
  joined->SetAngles(glm::vec3(0));
  auto* shown = joined->Add<ModelRenderer>();
  shown->still = true;
  shown->SetModel(made->model);
  shades = std::move(made->shades);
  Log::Detail(fmt::format("{} parts made one map of {} triangles in {:.2f} s", made->parts.size(),
                          made->model->levels[0].indices.size() / 3, made->took));
}

void StillMap::Destroyed() { shades = {}; }

float StillMap::ShadeAt(glm::vec3 point) {
  if (shades.lost.empty()) return 0;
  const glm::vec3 p = (point - shades.least) / shadeSide - .5f, f = p - glm::floor(p);
  const glm::ivec3 c = glm::floor(p);
  auto row = [&](int y, int z) {
    return glm::mix(shades.At(c + glm::ivec3(0, y, z)), shades.At(c + glm::ivec3(1, y, z)), f.x);
  };
  return glm::mix(glm::mix(row(0, 0), row(0, 1), f.z), glm::mix(row(1, 0), row(1, 1), f.z), f.y);
}
}  // namespace engine
