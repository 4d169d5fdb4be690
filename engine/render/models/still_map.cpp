/*
 * Joins the still models of a map into one, with baked light, on a separate thread. TakeParts
 * copies the parts, lamps and other shadow casters into a Baking; Prepare reads the stored files
 * and starts Run; Show waits for the result, disables the original renderers and adds one for the
 * joined model. Run takes the stored map if its hash matches, otherwise Make builds it and Store
 * saves it. Once the thread has started, the calling thread touches just `done` until the work is
 * finished.
 */
#include "still_map.h"

#include <algorithm>
#include <chrono>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <future>
#include <map>

#include "baked_light.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/scene/light.h"
#include "map_ambient_occlusion.h"
#include "map_mesh.h"
#include "map_sunlight.h"
#include "map_visibility.h"
#include "packed_lists.h"
#include "simplify_triangles.h"

namespace engine {
COMPONENT(StillLamp, Component, colour, intensity, range)
COMPONENT(StillMap, Component, light, kept)

using Levels = std::array<MapTriangles, Model::LevelCount>;
// Filled by Show and read by AmbientOcclusionAt, so there is room for one map at a time.
static MapAmbientOcclusion ambientOcclusion;  // of the map that is shown

// TakeParts and Show select the parts with this test, and AddOthers excludes them with it, so no
// renderer is in both lists.
static bool CanBeJoined(const ModelRenderer& r) {
  return r.IsEnabled() && r.still && r.model && r.model->bones.size() == 1 && !r.material && r.colour.a == 1;
}

struct StillMap::Baking {
  bool isLit;
  std::string kept, file;  // path of the stored map, and the contents of its file
  std::string visibility;  // contents of the visibility file
  std::vector<MapPart> parts;
  std::vector<MapPart> others;  // cast shadows, but aren't joined
  MapLamps lamps;

  std::shared_ptr<Model> model = std::make_shared<Model>();
  MapAmbientOcclusion ambientOcclusion;
  double duration = 0;
  std::future<void> done;  // destroyed first, which waits for the thread

  void AddLamps(const Object& scene);
  void AddOthers(const Object& scene);
  void Run();

 private:
  std::string Hash() const;
  bool Read(const std::string& hash);
  void Store(const std::string& hash);
  void Make();
  void Light(Levels& levels, const Extent& extent);
};

// The first enabled Air wins, or a default one if there is none. Of several enabled suns the last
// wins, because it overwrites the others.
void StillMap::Baking::AddLamps(const Object& scene) {
  static const Air clearDay;
  const Air* first = nullptr;
  auto isOn = [](const Component& c) { return c.IsEnabled(); };
  scene.Each<Air>(
      [&](const Air& a) {
        if (isOn(a) && !first) first = &a;
      },
      false);
  const PassLight air = (first ? first : &clearDay)->Light();
  lamps.sky = air.sky;
  lamps.soil = air.soil;
  scene.Each<engine::Light>(
      [&](const engine::Light& l) {
        if (!isOn(l) || l.kind != engine::Light::Kind::Sun) return;
        // Opposite to the way the light faces, so it points towards the sun. Run takes a zero
        // vector to mean that there is no sun.
        lamps.sun = -l.object().Forward();
        lamps.sunColour = glm::vec3(l.colour) * (1.9f * l.intensity);
      },
      false);
  scene.Each<StillLamp>(
      [&](const StillLamp& l) {
        if (isOn(l)) lamps.lamps.push_back({l.object().Position(), glm::vec3(l.colour) * l.intensity, l.range});
      },
      false);
}

void StillMap::Baking::AddOthers(const Object& scene) {
  scene.Each<ModelRenderer>(
      [&](const ModelRenderer& r) {
        if (!r.IsEnabled() || !r.still || !r.CastsShadow() || CanBeJoined(r)) return;
        // The colours don't matter, since these go to FindSunlight and nowhere else. Its result
        // isn't stored but found again after loading, so Hash can leave them out.
        others.push_back({r.model, r.object().Matrix(), glm::vec3(0), glm::vec3(0)});
      },
      false);
}

// A hash of the map and its lights. Everything is rounded, because the results of math libraries differ in the last
// digits. Sizes authored in centimetres are never at a limit where rounding could go either way.
std::string StillMap::Baking::Hash() const {
  constexpr uint64_t version = 10;                   // increase it when maps are built differently
  uint64_t hash = 1469598103934665603ull + version;  // FNV-1a, but over 64-bit values
  auto add = [&](auto value) { hash = (hash ^ uint64_t(int64_t(value))) * 1099511628211ull; };
  // Adding .3 moves the limit to .7 of a unit, away from whole numbers: 1.25 in units of .001 is
  // 1250, and if an error makes that 1249.9999, floor(1250.2999) is still 1250.
  auto whole = [](float x, float unit) { return int64_t(std::floor(x / unit + .3f)); };
  auto addVector = [&](glm::vec3 v) {
    for (int i = 0; i < 3; ++i) add(whole(v[i], .001f));
  };
  std::map<const Model*, uint64_t> known;
  for (const MapPart& part : parts) {
    // Models are numbered in order of appearance, because their addresses differ between runs:
    // parts with the models A, B, A add 0, 1, 0. The vertices of a model are added the first time
    // only.
    const auto [model, isNew] = known.try_emplace(part.model.get(), known.size());
    add(model->second);
    if (isNew)
      for (const ModelMesh& mesh : part.model->levels) {
        add(mesh.indices.size());
        for (const ModelVertex& v : mesh.vertices) {
          for (int16_t x : v.position) add(whole(float(x) * part.model->unit, .005f));
          for (uint8_t c : v.colour) add(c);
          add(v.flags);
        }
      }
    for (int column = 0; column < 4; ++column) addVector(part.transform[column]);
    for (int i = 0; i < 3; ++i) add(whole(part.colour[i], .01f)), add(whole(part.team[i], .01f));
  }
  for (glm::vec3 v : {lamps.sun, lamps.sunColour, lamps.sky, lamps.soil}) addVector(v);
  for (const MapLamps::Lamp& lamp : lamps.lamps) {
    addVector(lamp.position);
    addVector(lamp.colour);
    add(whole(lamp.range, .001f));
  }
  // These eight bytes are the start of the file, where Read and ReadVertices compare them.
  return std::string(reinterpret_cast<const char*>(&hash), sizeof hash);
}

// The file of a finished map. What several levels have in common is stored once.
struct StoredMap {
  // Has to consist of floats alone, because it is copied to and from `measures` as one block.
  // There are 11, and Read refuses a file with another number.
  struct Measures {
    glm::vec3 centre;
    float radius, unit;
    glm::vec3 ambientOrigin, ambientSize;
  };
  static constexpr size_t measureCount = sizeof(Measures) / sizeof(float);
  std::vector<float> measures;
  std::vector<ModelVertex> vertices;
  std::array<std::vector<uint32_t>, Model::LevelCount> used;  // indices of the vertices of each level
  template <class F>
  void EachList(F& f, Model& model, MapAmbientOcclusion& ambientOcclusion) {
    // Read and Store share this function, so their order can't differ. `measures` and `vertices`
    // have to stay in front, because ReadVertices stops after them. A change here alters the file
    // format, so `version` in Hash has to be increased as well.
    f(measures);
    f(vertices);
    for (size_t level = 0; level < used.size(); ++level) {
      f(used[level]);
      f(model.levels[level].indices);
      f(model.levels[level].chunks);
    }
    f(model.occluders);
    f(ambientOcclusion.darkness);
  }
};
// Loads the vertices again for the `reload` function that Read sets. `count` is the number that
// the indices were checked against, so the result has to have that size even if the file can't be
// read.
static std::vector<ModelVertex> ReadVertices(const std::string& kept, const std::string& hash, size_t count) {
  StoredMap stored;
  if (const auto file = Content::Read(kept, {".light"}); file && file->bytes.starts_with(hash)) {
    ListReader reader(std::string_view(file->bytes).substr(hash.size()));
    reader(stored.measures);
    reader(stored.vertices);
  }
  stored.vertices.resize(count);  // if the file has changed since, the map is invisible
  return stored.vertices;
}
// When this returns false, the model may already be partly filled. Run then calls Make, which sets
// the levels and measures anew.
bool StillMap::Baking::Read(const std::string& hash) {
  if (!file.starts_with(hash)) return false;
  ListReader reader(std::string_view(file).substr(hash.size()));
  StoredMap stored;
  stored.EachList(reader, *model, ambientOcclusion);
  if (!reader.IsWhole() || stored.measures.size() != StoredMap::measureCount) return false;
  const size_t count = stored.vertices.size();
  const auto shared = std::make_shared<ModelMesh>();
  shared->vertices = std::move(stored.vertices);
  // Captures copies, because the mesh outlives this Baking.
  shared->reload = [kept = kept, hash, count] { return ReadVertices(kept, hash, count); };
  for (size_t level = 0; level < stored.used.size(); ++level) {
    const std::vector<uint32_t>& used = stored.used[level];
    model->levels[level].shared = shared;
    // Turns an index within the level into one of the shared vertices: if `used` is {4, 9}, index
    // 1 becomes 9. Both steps are checked, as a damaged file could point past the end of either
    // list.
    for (uint32_t& index : model->levels[level].indices) {
      if (index >= used.size() || used[index] >= count) return false;
      index = used[index];
    }
  }
  StoredMap::Measures measures;
  std::memcpy(&measures, stored.measures.data(), sizeof measures);
  model->centre = measures.centre;
  model->radius = measures.radius;
  model->unit = measures.unit;
  ambientOcclusion.origin = measures.ambientOrigin;
  ambientOcclusion.size = measures.ambientSize;
  return true;
}
void StillMap::Baking::Store(const std::string& hash) {
  StoredMap stored;
  const StoredMap::Measures measures{model->centre, model->radius, model->unit, ambientOcclusion.origin,
                                     ambientOcclusion.size};
  stored.measures.resize(StoredMap::measureCount);
  std::memcpy(stored.measures.data(), &measures, sizeof measures);
  // Gives equal vertices one number across the levels. `used` follows the order of each level's
  // own vertices, so the level's indices can be stored unchanged.
  Numbering<ModelVertex> vertices;
  for (size_t level = 0; level < stored.used.size(); ++level)
    for (const ModelVertex& v : model->levels[level].vertices) stored.used[level].push_back(vertices.Of(v));
  stored.vertices = vertices.Take();
  ListWriter writer;
  stored.EachList(writer, *model, ambientOcclusion);
  const std::filesystem::path to(Content::Folder() + "/" + kept + ".light");
  std::error_code cannot;  // then the map is built again next time
  std::filesystem::create_directories(to.parent_path(), cannot);
  std::ofstream(to, std::ios::binary) << hash << writer.Packed();
}

void StillMap::Baking::Light(Levels& levels, const Extent& extent) {
  // A copy, because Make still needs the unsplit shadow level for its mesh. This is what the light
  // is calculated against, for the other levels too.
  MapTriangles solids = levels[Model::Shadow];
  SplitLongTriangles(solids);
  const MapLight light(solids, lamps);
  LightCache cache(light);
  struct Fineness {
    float maxEdge, minEdge;           // when triangles are split; in metres
    float splitTolerance, tolerance;  // for errors of the colour on the screen, before and after simplification
    float maxEdgeAfter;               // after simplification
  };
  // One entry for each level below Model::Shadow, so a further level needs a further entry.
  constexpr Fineness fineness[] = {
      {1.05f, .4f, .1f, .1f, 6}, {2.1f, 1.05f, .06f, .14f, 8}, {4.2f, 2.1f, .06f, .17f, 12}};
  // Invisible triangles go first, so that no occluders or light are calculated for them. Occluders
  // are taken before the splitting multiplies the triangles, and light is baked when the splits
  // have put all vertices in place.
  for (size_t level = 0; level < Model::Shadow; ++level) {
    RemoveMarked(levels[level], light.FindInvisible(levels[level]));
    if (level == Model::Near) model->occluders = OccludersOf(levels[level]);
    SplitAtCells(levels[level]);
    SplitLongEdges(levels[level], fineness[level].maxEdge);
    SplitByLight(levels[level], cache, fineness[level].minEdge, fineness[level].splitTolerance);
    BakeLight(levels[level], cache);
  }
  std::array<std::vector<std::vector<LightSample>>, Model::Shadow> samples;
  // Each level has its own triangles and samples, so they can be simplified in parallel. The
  // fitting below shares `fitted`, so it goes level by level.
  InParallel(samples.size(), [&](size_t level) {
    samples[level] = SimplifyTriangles(levels[level], fineness[level].tolerance, fineness[level].maxEdgeAfter);
  });
  FittedLight fitted;
  for (size_t level = 0; level < samples.size(); ++level) fitted.Fit(levels[level], samples[level]);
  ambientOcclusion.Find(extent, cache);
}

void StillMap::Baking::Make() {
  Levels levels;
  InParallel(levels.size(), [&](size_t level) { levels[level] = TrianglesOf(parts, Model::Level(level)); });
  Extent extent;
  for (const MapTriangles& triangles : levels)  // simpler solids may reach a little further
    for (const MapTriangles::Vertex& vertex : triangles.vertices) extent.Add(vertex.position);
  model->centre = extent.ToBounds().centre;
  // Half the diagonal of the box: 40 x 20 x 40 m gives 30 m.
  model->radius = glm::length(extent.max - extent.min) * .5f;
  // Positions are 16-bit integers, counted from the origin of the world and not from the centre of
  // the map. The furthest coordinate plus .1 becomes 32767, so a map that reaches 65.434 m gets a
  // unit of 2 mm.
  const glm::vec3 reach = glm::max(glm::abs(extent.min), glm::abs(extent.max)) + .1f;
  model->unit = std::max({reach.x, reach.y, reach.z}) / 32767;
  if (isLit) Light(levels, extent);
  else
    InParallel(Model::Shadow, [&](size_t level) {
      if (level == Model::Near) model->occluders = OccludersOf(levels[level]);
      SplitAtCells(levels[level]);
    });
  InParallel(levels.size(), [&](size_t level) {
    const Shading shading = level == Model::Shadow ? Shading::None : isLit ? Shading::Baked : Shading::Dynamic;
    model->levels[level] = MeshOf(levels[level], model->unit, shading);
  });
}

void StillMap::Baking::Run() {
  const auto start = std::chrono::steady_clock::now();
  // One bone with an identity matrix is enough, since the vertices are in world coordinates.
  model->bones.push_back({"", -1, glm::mat4(1)});
  model->usedBones.push_back(0);
  model->boneRadii.push_back(0);
  model->detailRadius = 4.5f;
  model->hasBakedLight = isLit;
  // Without a path, the hash stays empty and the map isn't stored.
  const std::string hash = kept.empty() ? "" : Hash();
  // After Read this is also a check: if MeasureChunks refuses a level, the map is built again.
  // After Make it is called for its effect on the new meshes, and the result is ignored.
  auto measured = [&] {
    return std::all_of(model->levels.begin(), model->levels.end(),
                       [&](auto& mesh) { return MeasureChunks(mesh, model->unit); });
  };
  if (!Read(hash) || !measured()) {
    if (!file.empty()) Log::Line("{}.light is damaged or of another version of the map; baking it again", kept);
    Make();
    if (!hash.empty()) Store(hash);
    measured();
  }
  if (!visibility.empty()) {
    // Runs beside FindSunlight, which uses the same model. The result is assigned after get(),
    // when this thread has finished. Without a visibility file, both are skipped.
    auto read = std::async(std::launch::async, [&] { return MapVisibility::Read(*model, visibility); });
    if (lamps.sun != glm::vec3(0)) FindSunlight(*model, lamps.sun, others);
    model->visibility = read.get();
    if (!model->visibility)
      Log::Line("{}.visibility is damaged or of another version of the map; drawing all of it", kept);
  }
  duration = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// Defined here because unique_ptr needs the complete Baking to delete it. Destroying a StillMap
// during the work waits for the thread, through the future in Baking.
StillMap::StillMap() = default;
StillMap::~StillMap() = default;

// Calls f for the parts that can be joined. They are the same before and after the scene is shown.
template <class F>
static void EachPart(const StillMap& map, F f) {
  map.object().Each<ModelRenderer>(
      [&](ModelRenderer& r) {
        if (CanBeJoined(r)) f(r);
      },
      false);
}

void StillMap::TakeParts() {
  // The first call decides; later ones, such as the one in Prepare, keep its copy.
  if (baking || isShown) return;
  baking = std::make_unique<Baking>();
  baking->isLit = light;
  baking->kept = kept;
  EachPart(*this, [&](const ModelRenderer& r) {
    baking->parts.push_back({r.model, r.object().Matrix(), glm::vec3(r.colour), glm::vec3(r.team)});
  });
  // Parts come from below this object, but lamps and other shadow casters from the whole scene, so
  // this climbs to the last ancestor below the root.
  const Object* scene = &object();
  while (scene->Parent() && scene->Parent() != &World::Root()) scene = scene->Parent();
  baking->AddLamps(*scene);
  baking->AddOthers(*scene);
}
bool StillMap::Prepare(double seconds) {
  if (isShown) return true;
  TakeParts();
  // The future is valid once the thread has started, so later calls just wait, and Prepare(0) asks
  // without waiting.
  if (!baking->done.valid()) {
    if (!kept.empty()) {
      if (auto found = Content::Read(kept, {".light"})) baking->file = std::move(found->bytes);
      if (auto found = Content::Read(kept, {".visibility"})) baking->visibility = std::move(found->bytes);
    }
    // The plain pointer stays valid when Show moves the unique_ptr, because the Baking itself
    // stays where it is.
    baking->done = std::async(std::launch::async, [m = baking.get()] {
      if (!m->parts.empty()) m->Run();
    });
  }
  return baking->done.wait_for(std::chrono::duration<double>(seconds)) == std::future_status::ready;
}

void StillMap::Show() {
  if (isShown) return;
  // Starts the work if that hasn't happened yet. It has to come before isShown is set, since
  // Prepare returns at once after that. The real wait is get() below, which also rethrows an
  // exception from the thread.
  Prepare(0);
  isShown = true;
  const std::unique_ptr<Baking> made = std::move(baking);
  made->done.get();
  if (made->parts.empty()) return;
  // Comes before the joined renderer is added, because that is still, too, and could be disabled
  // along with the parts.
  EachPart(*this, [](ModelRenderer& r) { r.Enable(false); });
  Object* joined = World::Make("Still", &object());
  joined->SetPosition(glm::vec3(0));  // its vertices are in world coordinates
  joined->SetAngles(glm::vec3(0));
  auto* shown = joined->Add<ModelRenderer>();
  shown->still = true;
  shown->SetModel(made->model);
  ambientOcclusion = std::move(made->ambientOcclusion);
  Log::Detail(fmt::format("joined {} models into a map of {} triangles in {:.2f} s", made->parts.size(),
                          made->model->levels[0].indices.size() / 3, made->duration));
}

// Empties it even if this map was never shown, so the next map has to be shown after the old one
// is destroyed, or its values are lost.
void StillMap::Destroyed() { ambientOcclusion = {}; }

float StillMap::AmbientOcclusionAt(glm::vec3 point) { return ambientOcclusion.At(point); }
}  // namespace engine
