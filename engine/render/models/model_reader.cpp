#include <algorithm>
#include <cmath>
#include <cstring>
#include <glm/gtc/matrix_transform.hpp>
#include <map>

#include "engine/assets/markup.h"
#include "engine/core/type.h"
#include "model_mesh.h"

namespace engine {
namespace {
constexpr float maxDetailRadius = 5;  // metres; larger models use the levels of detail of this size
constexpr float bodyRadius = .95f;
constexpr size_t maxTriangles = 400000;
constexpr float maxDistance = 1e6f;  // centimetres; farther than any map reaches

// What a level of detail keeps; by default everything. Sizes are fractions of the model's radius.
struct Detail {
  float minSolid = 0, minBevel = 0;
  float sideFactor = 1;  // for the number of sides of round solids
  int minSides = 3;
  float minBend = 0;      // min distance of an outline's vertex from the line between its neighbours
  bool isShadow = false;  // only what casts a shadow
};
constexpr float noBevels = 1e9f;
constexpr Detail nearDetail{}, middleDetail{.minSolid = .05f, .minBevel = .021f, .sideFactor = .6f, .minSides = 5};
constexpr Detail details[Model::LevelCount] = {  // by Model::Level
    nearDetail,
    middleDetail,
    {.minSolid = .11f, .minBevel = noBevels, .sideFactor = .4f, .minSides = 5},
    {.minSolid = .15f, .minBevel = .05f, .sideFactor = .3f, .minSides = 4, .isShadow = true}};
// There are many characters and weapons at once. The distant ones have simpler solids, but keep everything that tells
// them apart.
constexpr Detail bodyDetails[Model::LevelCount] = {
    nearDetail,
    middleDetail,
    {.minSolid = .11f, .minBevel = noBevels, .sideFactor = .3f, .minSides = 4, .minBend = .01f},
    {.minSolid = .2f, .minBevel = noBevels, .sideFactor = .3f, .minBend = .02f, .isShadow = true}};
constexpr Detail tinyBody{.minSolid = .15f, .minBevel = noBevels, .sideFactor = .3f, .minBend = .02f};
constexpr Detail weaponDetails[Model::LevelCount] = {
    nearDetail,
    middleDetail,
    {.minSolid = .11f, .minBevel = noBevels, .sideFactor = .4f, .minSides = 4, .minBend = .014f},
    {.minSolid = .3f, .minBevel = noBevels, .sideFactor = .3f, .minBend = .04f, .isShadow = true}};
constexpr Detail tinyWeapon{.minSolid = .16f, .minBevel = noBevels, .sideFactor = .3f, .minBend = .025f};

struct Materials {
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Materials> Read(const File& file) {
    auto out = std::make_shared<Materials>();
    for (const Element& e : Markup::Read(file).children) out->Add(e);
    return out;
  }
  void Add(const Element& e) {
    Colour colour;
    if (e.name != "Material" || !Colour::Read(e.Text("colour"), colour))
      return e.Complain("a Material needs a name and a colour");
    all[std::string(e.Text("name"))] = {glm::vec3(colour), e.Number("gloss", .2f), e.Flag("team"),
                                        e.Flag("soft"),    e.Flag("glows"),        e.Flag("translucent")};
  }
  std::map<std::string, SolidMaterial, std::less<>> all;
};

glm::mat4 TransformOf(const Element& e) {
  return glm::translate(glm::mat4(1), e.Triple("at")) * glm::mat4_cast(RotationFromAngles(e.Triple("turn")));
}
std::vector<glm::vec2> ReadPairs(const Element& e, std::string_view attribute) {
  const std::vector<float> numbers = e.Numbers(attribute);
  if (numbers.size() < 4 || numbers.size() % 2)
    e.Fail(std::string(attribute) + " must be at least two pairs of numbers");
  std::vector<glm::vec2> out;
  for (size_t i = 0; i < numbers.size(); i += 2) out.emplace_back(numbers[i], numbers[i + 1]);
  return out;
}
// Removes the vertices of an outline or a profile that hardly stand out, because they aren't visible from afar.
std::vector<glm::vec2> WithoutSlightBends(std::vector<glm::vec2> line, float minBend, bool isRing) {
  glm::vec2 min = line[0], max = min;
  for (glm::vec2 p : line) min = glm::min(min, p), max = glm::max(max, p);
  minBend = std::min({minBend, (max.x - min.x) / 4, (max.y - min.y) / 4});  // thin shapes keep their ends
  auto bend = [&](size_t i) {  // distance from the line between the neighbours
    const glm::vec2 before = line[(i + line.size() - 1) % line.size()], toNext = line[(i + 1) % line.size()] - before,
                    toVertex = line[i] - before;
    const float part = glm::dot(toVertex, toNext) / std::max(glm::dot(toNext, toNext), 1e-6f);
    return glm::distance(toVertex, toNext * glm::clamp(part, 0.f, 1.f));
  };
  const size_t ends = isRing ? 0 : 1;  // the ends of a profile stay
  while (line.size() > 3) {
    size_t flattest = ends;
    for (size_t i = ends; i + ends < line.size(); ++i)
      if (bend(i) < bend(flattest)) flattest = i;
    if (bend(flattest) >= minBend) break;
    line.erase(line.begin() + long(flattest));
  }
  return line;
}
// Solids of revolution lie along z, unless the element names another axis.
glm::mat4 RotationFromZ(const Element& e) {
  const std::string_view axis = e.Text("along", "z");
  if (axis == "x") return glm::rotate(glm::mat4(1), glm::radians(90.f), {0, 1, 0});
  if (axis == "y") return glm::rotate(glm::mat4(1), glm::radians(-90.f), {1, 0, 0});
  return glm::mat4(1);
}

// Goes through the elements once for each level of detail.
struct ModelBuilder {
  Model& model;
  std::vector<SolidVertex>& triangles;  // of the current level
  std::shared_ptr<Materials> shared = AssetCache::Load<Materials>("models/materials");
  Materials own;
  std::string part = "";  // the requested part; empty = the whole model
  bool isBody = false;    // has a skeleton
  size_t skeletonBones = 1;
  Detail detail;
  float radius = 0;  // in centimetres
  float reach = 0;   // greatest coordinate at any level

  struct Context {
    int bone = 0;
    glm::mat4 transform{1};  // relative to the bone; may be mirrored
    bool mirrored = false;
    char side = 'R';
    SolidMaterial material;
  };

  const std::vector<SolidVertex>& SolidsFor(const Detail& wanted, const Element& root) {
    detail = wanted;
    do {
      triangles.clear();
      own.all.clear();                    // materials of the last level must not colour the first solids
      model.bones.resize(skeletonBones);  // the same ones are added again
      Read(root, {});
      detail.minSolid *= .7f;  // keeps at least the palm of a hand
    } while (isBody && wanted.minSolid > 0 && triangles.empty() && detail.minSolid > .01f);
    for (const SolidVertex& v : triangles)  // simpler solids may reach a little further
      reach = std::max({reach, std::abs(v.position.x), std::abs(v.position.y), std::abs(v.position.z)});
    return triangles;
  }

  int FindBone(std::string_view name) const {
    for (size_t i = 0; i < model.bones.size(); ++i)
      if (model.bones[i].name == name) return int(i);
    return -1;
  }

  // The objects of a template serve as bones, the same ones that animations move. Their positions are in metres.
  void AddSkeleton(const Element& e, int parent) {
    for (const Element& c : e.children) {
      if (c.name.starts_with("with.")) continue;
      glm::mat4 transform = TransformOf(c);
      transform[3] = glm::vec4(glm::vec3(transform[3]) / centimetre, 1);
      const std::string name(c.Text("name", c.Text("id", c.name)));
      model.bones.push_back({name, parent, model.bones[size_t(parent)].rest * transform});
      AddSkeleton(c, int(model.bones.size()) - 1);
    }
  }

  SolidMaterial MaterialNamed(const Element& e, std::string_view name) const {
    for (const Materials* m : {&own, static_cast<const Materials*>(shared.get())})
      if (m)
        if (auto i = m->all.find(name); i != m->all.end()) return i->second;
    e.Complain("there is no material \"" + std::string(name) + "\"");
    return {};
  }

  void Read(const Element& e, Context context) {
    if (e.name == "Material") return own.Add(e);
    if (detail.isShadow && !e.Flag("shadow", true)) return;
    if (e.Has("mat")) context.material = MaterialNamed(e, e.Text("mat"));
    const std::string_view mirror = e.Text("mirror");
    if (mirror.size() > 1 || mirror.find_first_not_of("xyz") != mirror.npos) e.Fail("mirror must be x, y or z");
    if (IsWanted(e, "right")) ReadOne(e, context);
    if (mirror.empty() || !IsWanted(e, "left")) return;
    glm::vec3 flip(1);
    flip[mirror[0] - 'x'] = -1;
    context.transform = glm::scale(context.transform, flip);
    context.mirrored = !context.mirrored;
    context.side = 'L';
    ReadOne(e, context);
  }
  // Whether the element belongs to the requested part. "leftarm" is one side of a mirrored "arm".
  bool IsWanted(const Element& e, std::string_view side) const {
    const std::string_view own = e.Text("part");
    return part.empty() || own.empty() || part == own || (part.starts_with(side) && part.substr(side.size()) == own);
  }

  void ReadOne(const Element& e, Context context) {
    context.transform *= TransformOf(e);
    const glm::vec3 scale = e.Triple("scale", glm::vec3(1));
    if (e.name == "Bone") EnterBone(e, context);
    context.transform = glm::scale(context.transform, scale);
    if (scale.x * scale.y * scale.z < 0) context.mirrored = !context.mirrored;
    if (scale.x < 0) context.side = context.side == 'R' ? 'L' : 'R';
    if (e.name != "Model" && e.name != "Group" && e.name != "Bone") AddSolid(e, context);
    for (const Element& c : e.children) Read(c, context);
  }

  static std::string NameOf(const Element& e, char side) {  // a * in the name of something mirrored becomes L or R
    std::string name(e.Text("name"));
    if (const size_t star = name.find('*'); star != name.npos) name[star] = side;
    return name;
  }
  static glm::mat4 InMetres(glm::mat4 m) {
    m[3] = glm::vec4(glm::vec3(m[3]) * centimetre, 1);
    return m;
  }

  // Everything that follows is attached to the bone. If it exists already, in the skeleton or an earlier part, it is
  // used again. A bone has no scale and is never mirrored, but what is attached to it may be.
  void EnterBone(const Element& e, Context& context) {
    const glm::mat4 flip = glm::scale(glm::mat4(1), {context.mirrored ? -1 : 1, 1, 1});
    const std::string name = NameOf(e, context.side);
    if (const int known = FindBone(name); known >= 0) {
      if (e.Has("at") || e.Has("turn")) e.Complain("the bone already exists, so it can't be moved or turned");
      context.bone = known;
      context.transform = flip;
      return;
    }
    glm::mat4 rest = model.bones[size_t(context.bone)].rest * context.transform * flip;
    glm::vec3 size;
    for (int i = 0; i < 3; ++i) {
      size[i] = glm::length(glm::vec3(rest[i]));
      rest[i] /= size[i];
    }
    model.bones.push_back({name, context.bone, rest});
    context.bone = int(model.bones.size()) - 1;
    context.transform = glm::scale(glm::mat4(1), size) * flip;
  }

  void AddSolid(const Element& e, const Context& context) {
    const size_t before = triangles.size();
    SolidMaker make{triangles, context.transform, context.mirrored, context.bone, context.material};
    MakeTriangles(e, make);
    if (triangles.size() > maxTriangles * 3) e.Fail("too many triangles");
    Extent extent;
    for (size_t i = before; i < triangles.size(); ++i) extent.Add(triangles[i].position);
    if (glm::any(glm::greaterThan(glm::max(extent.max, -extent.min), glm::vec3(maxDistance))))
      e.Fail("the solid reaches too far");
    const glm::vec3 size = extent.max - extent.min;
    const float visibleSize = std::sqrt(std::max({size.x * size.y, size.y * size.z, size.z * size.x}));
    if (visibleSize * e.Number("weight", 1) < detail.minSolid * radius) triangles.resize(before);
  }

  void MakeTriangles(const Element& e, SolidMaker& make) const {
    float bevel = e.Number("bevel");
    if (bevel < detail.minBevel * radius) bevel = 0;
    const int sides = std::clamp(int(std::lround(e.Number("sides", 10) * detail.sideFactor)), detail.minSides, 64);
    const float flat = e.Number("flat", 1), bend = detail.minBend * radius;
    if (e.name == "Box") {
      const glm::vec2 top = e.Pair("top", glm::vec2(1));
      make.Box(e.Triple("size", glm::vec3(1)), bevel, top, e.Triple("lean"));
    } else if (e.name == "Plate") {
      make.Plate(WithoutSlightBends(ReadPairs(e, "outline"), bend, true), e.Number("width", 1), bevel);
    } else if (e.name == "Turned") {
      make.transform *= RotationFromZ(e);
      make.Turned(WithoutSlightBends(ReadPairs(e, "profile"), bend, false), sides, flat, e.Flag("facets"));
    } else if (e.name == "Tube") {
      make.transform *= RotationFromZ(e);
      make.Turned(WithoutSlightBends(TubeProfile(e, bevel), bend, false), sides, flat, e.Flag("facets"));
    } else if (e.name == "Ball") {
      make.transform = glm::scale(make.transform, e.Triple("size", glm::vec3(1)) * .5f) *
                       glm::rotate(glm::mat4(1), glm::radians(-90.f), {1, 0, 0});
      make.Turned(BallProfile(e.Number("cut"), std::max(3, sides / 2)), sides, 1, e.Flag("facets"));
    } else if (e.name == "Limb") {
      const glm::vec2 r = e.Pair("r", glm::vec2(1));
      const glm::vec3 from = e.Triple("from"), axis = e.Triple("to", {0, 1, 0}) - from;
      const float length = glm::length(axis);
      if (length < 1e-3f) e.Fail("a Limb needs different positions for from and to");
      make.transform *= TransformWithZ(from, axis / length);
      make.Turned(LimbProfile(r, length), sides, flat, e.Flag("facets"));
    } else {
      e.Fail("there is no solid \"" + e.name + "\"");
    }
  }
  // Returns a transform that moves the origin to `origin` and turns the z axis to `z`.
  static glm::mat4 TransformWithZ(glm::vec3 origin, glm::vec3 z) {
    const glm::vec3 up = std::abs(z.y) > .9f ? glm::vec3(0, 0, 1) : glm::vec3(0, 1, 0);
    const glm::vec3 x = glm::normalize(glm::cross(up, z));
    return {glm::vec4(x, 0), glm::vec4(glm::cross(z, x), 0), glm::vec4(z, 0), glm::vec4(origin, 1)};
  }
  std::vector<glm::vec2> LimbProfile(glm::vec2 r, float length) const {
    if (detail.minSolid > 0) return {{-r.x * .6f, 0}, {0, r.x}, {length, r.y}, {length + r.y * .6f, 0}};
    return {{-r.x * .75f, 0}, {-r.x * .45f, r.x * .7f},         {0, r.x},
            {length, r.y},    {length + r.y * .45f, r.y * .7f}, {length + r.y * .75f, 0}};
  }
  static std::vector<glm::vec2> TubeProfile(const Element& e, float bevel) {
    const glm::vec2 r = e.Pair("r", glm::vec2(1));
    const float length = e.Number("length", 1), hole = e.Number("hole");
    const bool open = e.Flag("open");  // a ring around something: its ends are never visible
    std::vector<glm::vec2> out = {{0, r.x - bevel}};
    if (!open) out.insert(out.begin(), {0, 0});
    if (bevel > 0) out.insert(out.end(), {{bevel, r.x}, {length - bevel, r.y}});
    out.emplace_back(length, r.y - bevel);
    if (hole > 0) out.insert(out.end(), {{length, hole}, {length - hole * 2, hole}, {length - hole * 2, 0}});
    else if (!open) out.emplace_back(length, 0);
    return out;
  }
  static std::vector<glm::vec2> BallProfile(float cut, int rings) {  // cut: fraction that is missing at the bottom
    std::vector<glm::vec2> out;
    for (int i = 0; i <= rings; ++i) {
      const float a = glm::radians(180.f) * (cut + (1 - cut) * float(i) / float(rings));
      out.emplace_back(-std::cos(a), std::sin(a));
    }
    if (cut > 0) out.insert(out.begin(), {out[0].x, 0});
    return out;
  }
};
}  // namespace

static void FindSize(Model& model, const std::vector<SolidVertex>& solids) {
  Extent extent;
  for (const SolidVertex& v : solids) {
    extent.Add(model.bones[size_t(v.bone)].rest * glm::vec4(v.position, 1));
    if (std::find(model.usedBones.begin(), model.usedBones.end(), v.bone) == model.usedBones.end())
      model.usedBones.push_back(v.bone);
  }
  model.centre = extent.ToBounds().centre * centimetre;
  model.radius = glm::length(extent.max - extent.min) * .5f * centimetre;
  for (int bone : model.usedBones) {
    float& reach = model.boneRadii.emplace_back(0);
    for (const SolidVertex& v : solids)
      if (v.bone == bone) reach = std::max(reach, glm::length(v.position) * centimetre);
  }
}

std::shared_ptr<Model> Model::Read(const File& file) {
  const Element root = Markup::Read(file);
  if (root.name != "Model") root.Fail("the root must be a Model");
  auto model = std::make_shared<Model>();
  model->bones.push_back({"", -1, glm::mat4(1)});
  // Shared by all models: with new memory each time, loading would take nearly twice as long.
  static thread_local std::vector<SolidVertex> solidBuffer;
  static thread_local std::array<std::vector<SolidVertex>, LevelCount> triangles;
  const bool isBody = root.Has("skeleton");
  ModelBuilder builder{.model = *model, .triangles = solidBuffer, .part = LowerCase(file.part), .isBody = isBody};
  if (isBody) {
    const auto skeleton = Content::Read(root.Text("skeleton"), {".xml"});
    if (!skeleton) root.Fail("there is no skeleton \"" + std::string(root.Text("skeleton")) + "\"");
    builder.AddSkeleton(Markup::Read(*skeleton), 0);
  }
  builder.skeletonBones = model->bones.size();

  triangles[Near] = builder.SolidsFor(details[Near], root);
  if (triangles[Near].empty()) root.Fail("the model has no solids");
  FindSize(*model, triangles[Near]);
  model->detailRadius = isBody ? bodyRadius : std::min(model->radius, maxDetailRadius);
  builder.radius = model->detailRadius / centimetre;
  const bool isWeapon = !isBody && model->bones.size() > 1;  // or anything else with moving parts
  const Detail(&levelDetails)[LevelCount] = isBody ? bodyDetails : isWeapon ? weaponDetails : details;
  for (size_t level = Middle; level < LevelCount; ++level) {
    triangles[level] = builder.SolidsFor(levelDetails[level], root);
    if (triangles[level].empty()) triangles[level] = triangles[level - 1];
  }
  std::vector<SolidVertex> tiny;
  if (isBody || isWeapon) {
    tiny = builder.SolidsFor(isBody ? tinyBody : tinyWeapon, root);
    for (SolidVertex& v : triangles[Shadow]) v = {.position = v.position, .bone = v.bone};  // so that more are shared
  }
  model->unit = builder.reach * centimetre / 32767;
  for (size_t level = 0; level < LevelCount; ++level) model->levels[level] = MeshOf(triangles[level], *model);
  if (!tiny.empty()) model->tiny = MeshOf(tiny, *model);
  for (Bone& bone : model->bones) bone.rest = ModelBuilder::InMetres(bone.rest);
  return model;
}
}  // namespace engine
