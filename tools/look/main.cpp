// Renders a model, template or image of the content to a file, as a preview for artists and developers:
//   saltyard_look cast/sas out.png --yaw 30 --pitch 10
#include <algorithm>
#include <cstdio>
#include <glm/gtc/matrix_transform.hpp>
#include <map>

#include "bench/frame_costs.h"
#include "characters.h"
#include "engine/animation/animator.h"
#include "engine/assets/template.h"
#include "engine/core/world.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/models/renderer.h"
#include "engine/render/scene/camera.h"
#include "engine/render/scene/drawing.h"
#include "engine/render/scene/light.h"
#include "film.h"
#include "game/match/characters/equip_manager.h"
#include "sheet.h"

using namespace engine;

namespace {
constexpr char usage[] =
    "saltyard_look MODEL, TEMPLATE or IMAGE OUT.png [--yaw 30] [--pitch 10] [--distance METRES] [--angle 30] [--at \"0 1 0\"]\n"
    "              [--size \"960 540\"] [--content FOLDER] [--time SECONDS] [--plain true]: without a floor\n"
    "              [--film \"0 .2 .4\"]: a template at several times, side by side; [--fall true]: as a ragdoll\n"
    "              [--holds A0110]: with that weapon\n"
    "              [--set \"Move=9; Trigger\"]: parameters of its state machines; those after the ; are set when the film starts\n"
    "saltyard_look maps/repair OUT.png --views \"Red; Blue; Alone; Cameras; Top; 0 1.6 -8 0 30\": a map from several positions\n"
    "              [--soldiers \"x y z yaw speed; ...\"]: with armed characters; [--bench FRAMES]: measures each view\n"
    "saltyard_look weapons/ OUT.png [--columns 5] [--fill true]: all models of a folder, at the same scale or each as large as possible\n"
    "saltyard_look \"SAS B2001 A0110; SDU\" OUT.png [--columns 8] [--side red]: characters with clothes and weapons\n"
    "Model names are relative to content/models, all others to content.\n"
    "If a template contains a camera, that one is used.\n";

struct Options {
  std::map<std::string, std::string> given;
  template <class T>
  T Get(const char* name, T otherwise) const {
    if (auto i = given.find(name); i != given.end() && !FieldTypeOf<T>()->Set(&otherwise, i->second))
      std::fprintf(stderr, "invalid value for --%s: \"%s\"\n", name, i->second.c_str());
    return otherwise;
  }
};

bool IsPicture(const std::string& name) {
  if (Content::Has(name, {".svg", ".png", ".jpg"})) return true;
  const auto file = Content::Read(name, {".xml"});
  return file && Markup::Read(*file).name == "Portrait";
}
void ShowPicture(const std::string& name) {
  static FlatMesh mesh;
  const auto picture = AssetCache::Load<Picture>(name);
  const glm::vec2 whole = Screen::Size(),
                  size = picture->Size() * std::min(whole.x / picture->Size().x, whole.y / picture->Size().y);
  const AtlasRegion place = picture->RegionFor(size);
  const glm::vec2 half = size / whole;
  const glm::u8vec4 grey(60, 66, 78, 255), white(255);
  for (glm::vec2 at : {glm::vec2(-1, 1), glm::vec2(1, 1), glm::vec2(1, -1), glm::vec2(-1, -1)})
    mesh.vertices.push_back({{at, 0}, {}, grey});
  for (glm::vec2 at : {glm::vec2(-1, 1), glm::vec2(1, 1), glm::vec2(1, -1), glm::vec2(-1, -1)})
    mesh.vertices.push_back(
        {{at * half, 0}, {at.x < 0 ? place.uv.x : place.uv.z, at.y > 0 ? place.uv.y : place.uv.w}, white});
  mesh.indices = {0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7};
  mesh.ranges = {{.first = 0, .count = 6}, {.texture = place.texture, .first = 6, .count = 6}};
  Flat::AddOverlay(mesh, glm::mat4(1));
}

// Returns the centre and the radius; radius 0 if nothing has this name.
glm::vec4 Show(const std::string& name, const Options& options) {
  Asset<Model> model = AssetCache::Load<Model>("models/" + name);
  Object* object = nullptr;
  if (model) {
    object = World::Make(name);
    object->Add<ModelRenderer>()->SetModel(model);
  } else if (auto made = Template::Load(name)) {
    object = CreateFilm(*made, options.Get<std::string>("film", "0"), options.Get<std::string>("set", ""),
                        glm::radians(options.Get("yaw", 30.f)), options.Get("fall", false),
                        options.Get<std::string>("holds", ""));
  }
  if (!object) return glm::vec4(0);
  glm::vec3 least(1e9f), most(-1e9f);
  object->Each<ModelRenderer>([&](ModelRenderer& r) {
    if (!r.model) return;
    const glm::vec3 middle = r.object().Matrix() * glm::vec4(r.model->centre, 1);
    least = glm::min(least, middle - r.model->radius);
    most = glm::max(most, middle + r.model->radius);
  });
  return least.x > most.x ? glm::vec4(0, 1, 0, 2) : glm::vec4((least + most) * .5f, glm::length(most - least) * .29f);
}

glm::vec4 ShowFolder(const std::string& name, const Options& options) {
  const glm::vec2 size = CreateModelSheet(
      name.substr(0, name.size() - 1), size_t(std::max(1, options.Get("columns", 5))),
      glm::radians(options.Get("yaw", 100.f)), glm::radians(options.Get("pitch", 10.f)), options.Get("fill", false));
  return {0, 0, 0, std::max(size.y, size.x * Screen::Size().y / Screen::Size().x) * .5f};
}

glm::vec4 ShowPeople(const std::string& who, const Options& options) {
  const glm::vec2 size = CreateCharacters(who, size_t(std::max(1, options.Get("columns", 8))), options.Get("yaw", 30.f),
                                          options.Get<std::string>("side", ""));
  return {0, size.y * .5f - .05f, 0, std::max(size.y, size.x * Screen::Size().y / Screen::Size().x) * .5f};
}

// A studio: light from the side, a dark background, and a floor for the shadow.
void Studio(bool floor) {
  Object* sun = World::Make("sun");
  sun->SetForward({-.55f, -.85f, -.62f});
  sun->Add<Light>();
  auto* air = sun->Add<Air>();
  air->fog = 0;
  air->horizon = {.045f, .065f, .10f};
  air->zenith = {.012f, .016f, .028f};
  if (!floor) return;
  Object* ground = World::Make("floor");
  ground->Add<ModelRenderer>()->SetModel(AssetCache::Load<Model>("models/floor"));
}
}  // namespace

// Adds armed characters in costume, running or standing: "x y z yaw speed; ..."
static void AddSoldiers(std::string_view places) {
  static const std::vector<std::string> clothes[] = {
      {"B2004", "B2016", "B2021"}, {"B2001", "B2014"}, {"B2005", "B2017", "B2028"}, {"B2018"},
      {"B2009", "B2027", "B2029"}, {"B2019"},          {"B2002", "B2015", "B2035"}, {}};
  static const char* who[] = {"SAS", "DELTA",      "SSD",  "ROKMC", "SPETSNAZ", "GIGN", "PSU",  "SWAT",
                              "KSF", "FORCERECON", "GSG9", "SASR",  "SDU",      "SRG",  "SIAM", "EID"};
  for (int i = 0; !places.empty(); ++i) {
    const auto p = ReadNumbers(std::string(NextPart(places, ";"))).value_or(std::vector<float>{});
    if (p.size() < 5) continue;
    const Ref<Object> body = EquipManager::Create(who[i % 16]);
    body->SetPosition({p[0], p[1], p[2]});
    body->SetAngles({0, p[3], 0});
    const Ref<Equip3> looks = body->Get<Equip3>();
    EquipManager::SetCloth(*looks, clothes[i % 8]);
    EquipManager::SetWeapon(*looks, i % 3 ? "A0110" : "A0220");
    EquipManager::SetTeam(*looks, i % 2 ? Colour(.18f, .5f, .84f) : Colour(.85f, .25f, .2f));
    const Ref<Animator> animator = body->GetInDescendants<Animator>();
    animator->machine = AssetCache::Load<StateMachine>("animations/Body");
    animator->SetAll("MoveSpeed=" + std::to_string(p[4]));
  }
}

// Moves the camera to "x y z pitch yaw", optionally followed by a field of view, or to an object by its name: a camera,
// or eye height above a spawn point.
static bool MoveCamera(std::string_view place) {
  place.remove_prefix(std::min(place.find_first_not_of(' '), place.size()));
  Camera& camera = *Camera::Main();
  camera.nearClip = .05f;
  camera.farClip = 500;
  const auto v = ReadNumbers(std::string(place)).value_or(std::vector<float>{});
  camera.fieldOfView = v.size() > 5 ? v[5] : 64;
  if (v.size() >= 5) {
    camera.object().SetPosition({v[0], v[1], v[2]});
    camera.object().SetAngles({v[3], v[4], 0});
    return true;
  }
  const Ref<Object> mark = World::Root().Find(place);
  if (!mark) {
    std::fprintf(stderr, "there is no object called %s\n", std::string(place).c_str());
    return false;
  }
  const bool isCamera = mark->Parent() && mark->Parent()->name == "CameraPosition";
  camera.object().SetPosition(mark->Position() + glm::vec3(0, isCamera ? 0 : 1.6f, 0));
  camera.object().SetRotation(mark->Rotation());
  return true;
}

// Splits the arguments into names and "--option value" pairs.
static std::vector<std::string> Read(int argc, char** argv, Options& options) {
  std::vector<std::string> names;
  for (int i = 1; i < argc; ++i)
    if (std::string word = argv[i]; word.starts_with("--") && i + 1 < argc) options.given[word.substr(2)] = argv[++i];
    else names.push_back(word);
  return names;
}

// Places the camera so that the subject (its centre and radius) fills the image.
static void PlaceCamera(const glm::vec4& seen, bool isSheet, const Options& options) {
  const glm::vec3 middle = options.Get("at", glm::vec3(seen));
  const float angle = isSheet ? 4 : options.Get("angle", 30.f),
              yaw = isSheet ? 0 : glm::radians(options.Get("yaw", 30.f)),
              pitch = isSheet ? 0 : glm::radians(options.Get("pitch", 10.f));
  const float distance = options.Get("distance", seen.w / std::sin(glm::radians(angle) / 2) * 1.05f);
  Object* eye = World::Make("camera");
  eye->SetPosition(
      middle + distance * glm::vec3(std::sin(yaw) * std::cos(pitch), std::sin(pitch), std::cos(yaw) * std::cos(pitch)));
  eye->LookAt(middle);
  auto* camera = eye->Add<Camera>();
  camera->fieldOfView = angle;
  camera->nearClip = distance * .02f;
  camera->farClip = distance * 50;
}

static void ResetCounters() { Graphics::Get().calls = Graphics::Get().triangles = 0; }
static bool Save(const std::string& file) {
  const bool isSaved = Window::SavePicture(file);
  std::printf("%s: %u draw calls, %u triangles\n", file.c_str(), Graphics::Get().calls, Graphics::Get().triangles);
  return isSaved;
}

static void Measure(int view, int frames) {
  Drawing::samples = 0;
  FrameCosts own(CLOCK_THREAD_CPUTIME_ID), all(CLOCK_PROCESS_CPUTIME_ID);
  for (int i = 0; i < frames; ++i) {
    for (FrameCosts* c : {&own, &all}) c->Begin();
    Drawing::Frame();
    Window::Present();
    for (FrameCosts* c : {&own, &all}) c->End();
  }
  std::printf("view %d: min %.1f ms, median %.1f ms CPU time in this thread; %.1f and %.1f ms in all threads\n", view,
              own.Percentile(0), own.Percentile(.5), all.Percentile(0), all.Percentile(.5));
}

// Renders a scene from several positions into OUT1.png, OUT2.png and so on.
static bool RenderViews(std::string_view places, const std::string& out, int framesToMeasure) {
  bool areSaved = true;
  for (int number = 1; !places.empty();) {
    if (!MoveCamera(NextPart(places, ";"))) continue;
    World::Frame(0);
    if (framesToMeasure) {
      Drawing::Frame();
      Measure(number, framesToMeasure);
    }
    ResetCounters();
    Drawing::Frame();
    areSaved &= Save(out.substr(0, out.size() - 4) + std::to_string(number++) + ".png");
  }
  return areSaved;
}

int main(int argc, char** argv) {
  Options options;
  const std::vector<std::string> names = Read(argc, argv, options);
  if (names.size() != 2) {
    std::fputs(usage, stderr);
    return 2;
  }
  const std::string &name = names[0], &out = names[1];

  Content::Open(options.Get<std::string>("content", "content"));
  Screen::SetSize(options.Get("size", glm::vec2(960, 540)));
  World::Frame(0);
  if (!Window::Open("look", false)) return 1;
  Drawing::samples = 4;
  if (!options.Get("bench", 0)) Graphics::Get().isSoftwareRenderer = false;  // soft shadows, although they are slow

  if (IsPicture(name)) {
    ShowPicture(name);
    Drawing::Frame();
    return Window::SavePicture(out) ? 0 : 1;
  }
  glm::vec4 seen = name.ends_with('/') ? ShowFolder(name, options) : ShowPeople(name, options);
  const bool isSheet = seen.w > 0;
  if (!isSheet) seen = Show(name, options);
  if (seen.w <= 0) {
    std::fprintf(stderr, "there is nothing called %s\n", name.c_str());
    return 1;
  }
  if (!Camera::Main()) PlaceCamera(seen, isSheet, options);
  if (std::none_of(Light::All().begin(), Light::All().end(), [](Light* l) { return l->kind == Light::Kind::Sun; }))
    Studio(seen.w > .5f && !isSheet && !options.Get("plain", false));
  AddSoldiers(options.Get<std::string>("soldiers", ""));
  for (double left = options.Get("time", 0.f); left > 0; left -= 1. / 60) World::Frame(1. / 60);
  World::Frame(0);
  Drawing::Frame();
  bool areSaved = Window::SavePicture(out);
  areSaved &= RenderViews(options.Get<std::string>("views", ""), out, options.Get("bench", 0));
  std::printf("%s: %u draw calls, %u triangles\n", out.c_str(), Graphics::Get().calls, Graphics::Get().triangles);
  World::Reset();
  Window::Close();
  return areSaved ? 0 : 1;
}
