// Files generated from the maps, which have to be generated again when a map changes.
#include <gtest/gtest.h>

#include <random>

#include "engine/app/scenes.h"
#include "engine/assets/content.h"
#include "engine/assets/template.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/physics/physics.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/models/renderer.h"
#include "engine/render/models/still_map.h"
#include "engine/render/scene/camera.h"
#include "engine/render/scene/drawing.h"
#include "engine/render/scene/effects.h"
#include "engine/render/scene/light.h"
#include "game/common/data/game_optione.h"
#include "game/engine.h"
#include "game/match/characters/character.h"
#include "game/match/effects/map_behaviours.h"
#include "messages/maps.h"
#include "offline_game.h"
#include "servers/match/navigation_graph.h"

using servers::NavigationGraph;

// The servers know some of the walls that stop shots, and no others.
static void ExpectWallsOf(const NavigationGraph& navigation) {
  std::minstd_rand random;
  const auto place = [&] {
    return navigation.At(int(random() % unsigned(navigation.Count()))) +
           glm::vec3(0, .3f + float(random() % 14) / 10, 0);
  };
  int stopped = 0, known = 0;
  for (int i = 0; i < 20000; ++i) {
    const glm::vec3 from = place(), way = place() - from;
    const float far = glm::length(way);
    if (far < 1 || far > 60) continue;
    const bool isFree = !Physics::Raycast(from, way / far, far, PersonModel::AttackLayer);
    const bool isWall = navigation.IsWallBetween(from, from + way);
    if (isFree) ASSERT_FALSE(isWall) << "run saltyard_navigation";
    stopped += !isFree;
    known += isWall;
  }
  EXPECT_GT(known, stopped / 20);
}

TEST(Maps, HaveUpToDateLightMapsAndNavigation) {
  Log::Quiet(true);
  Content::Open(CONTENT_FOLDER);
  for (const GameMap& one : gameMaps) {
    SCOPED_TRACE(one.name);
    const std::string map = one.name;
    for (const std::string& picture :
         {"Images/Loading/" + map, fmt::format("UI/Lobby/Image/MapImage/MapImage{}", one.number)})
      EXPECT_TRUE(Content::Has(picture, {".jpg", ".png"})) << "no " << picture << ": run tools/take_postcards";
    auto light = [&] {
      const auto file = Content::Read("light/" + map, {".light"});
      return file ? file->bytes : "";
    };
    const std::string kept = light();
    World::ChangeScene([&] {
      Object* scene = Template::Load("maps/" + map)->MakeDetached();
      EXPECT_TRUE(scene->GetInDescendants<StillMap>()->Prepare(60));  // as during loading
      return scene;
    });
    for (int i = 0; i < 3; ++i) World::Frame(1. / 60);
    World::Scene()->GetInDescendants<StillMap>()->Show();
    EXPECT_TRUE(light() == kept) << "run tools/light_maps";
    const auto& shown = ModelRenderer::All();
    EXPECT_TRUE(std::any_of(shown.begin(), shown.end(), [](auto* r) { return r->model && r->model->visibility; }))
        << "without visibility data: run tools/light_maps";

    const Ref<Object> cameras = World::Scene()->Find("CameraPosition");
    EXPECT_TRUE(cameras->Child("Top") && cameras->Child("Cameras")) << "no camera positions for observers";

    const NavigationGraph navigation(CONTENT_FOLDER, one.number);
    if (!navigation.Count()) {
      ADD_FAILURE() << "no navigation: run saltyard_navigation";
      continue;
    }
    const std::pair<NavigationGraph::SpawnKind, const char*> kinds[] = {
        {NavigationGraph::Alone, "IndividualSpawnPosition"},
        {NavigationGraph::Red, "RedTeamSpawnPosition"},
        {NavigationGraph::Blue, "BlueTeamSpawnPosition"}};
    for (auto [kind, mark] : kinds)
      for (const Object* one : World::Scene()->Find(mark)->Children())
        EXPECT_LT(glm::distance(navigation.SpawnPoint(kind, one->SiblingIndex()), one->Position()), .02f)
            << "run saltyard_navigation";
    for (size_t red = 0; red < 8; ++red)
      for (size_t blue = 0; blue < 8; ++blue)
        EXPECT_FALSE(navigation.Sees(navigation.Nearest(navigation.SpawnPoint(NavigationGraph::Red, red)),
                                     navigation.Nearest(navigation.SpawnPoint(NavigationGraph::Blue, blue))))
            << red << " sees " << blue;
    constexpr size_t mostAtFirst = 8;
    constexpr float near = 20;  // metres
    for (size_t one = 0; one < mostAtFirst; ++one)
      for (size_t other = 0; other < one; ++other) {
        const glm::vec3 his = navigation.SpawnPoint(NavigationGraph::Alone, one),
                        hers = navigation.SpawnPoint(NavigationGraph::Alone, other);
        EXPECT_FALSE(glm::distance(his, hers) < near &&
                     navigation.Sees(navigation.Nearest(his), navigation.Nearest(hers)))
            << "alone, " << one << " spawns in sight of " << other;
      }
    ExpectWallsOf(navigation);
  }
}

TEST(Maps, OnlyShowDustNearby) {
  const OfflineGame game("ffa_RepairCenter");
  Scenes::Show("ffa_RepairCenter");
  const auto pass = [] {
    for (int i = 0; i < 130; ++i) World::Frame(1. / 60);
  };
  pass();
  const Ref<MapEffectManager> dust = World::Scene()->GetInDescendants<MapEffectManager>();
  for (const auto& [away, isShown] : {std::pair(40.f, false), {5.f, true}}) {
    Character::MyPlayer->SetPosition(dust->object().Position() + glm::vec3(0, 0, away));
    pass();
    EXPECT_EQ(dust->object().Get<ParticleSystem>()->IsEnabled(), isShown) << away;
  }
}

TEST(Maps, AreDrawnAgainAfterTheGraphicsWereLost) {
  const OfflineGame game("ffa_RepairCenter");
  const auto open = [] { return Window::Open("test", false); };
  if (!open()) GTEST_SKIP() << "no graphics here";
  World::ChangeScene([] { return Template::Load("maps/repair")->MakeDetached(); });
  World::Frame(0);
  World::Make("eyes")->Add<Camera>()->object().SetPosition({0, 12, -20});
  const auto picture = [] {
    Drawing::Frame();
    return Graphics::Get().Read();
  };
  const auto before = picture();
  EXPECT_GT(Graphics::Get().triangles, 1000u);
  for (const ModelRenderer* r : ModelRenderer::All())
    if (r->still && r->model && r->model->levels[Model::Near].shared)
      EXPECT_EQ(r->model->levels[Model::Near].shared->vertices.capacity(), 0u) << "only the graphics keep the vertices";
  Window::Close();
  ASSERT_TRUE(open());
  EXPECT_TRUE(picture() == before);
  Window::Close();
}

TEST(Maps, UseBloomIfEnabled) {
  const OfflineGame game("ffa_RepairCenter");
  for (const bool wanted : {true, false}) {
    Game_Optione::BloomEffectValue = wanted;
    Scenes::Show("ffa_RepairCenter");
    World::Frame(1. / 60);
    EXPECT_EQ(World::FindComponent<Bloom>()->IsEnabled(), wanted);
  }
}

TEST(Maps, HaveBlinkingLights) {
  const OfflineGame game("ffa_RepairCenter");
  World::ChangeScene([] { return Template::Load("maps/missle")->MakeDetached(); });
  World::Frame(1. / 60);
  const Ref<SimpleBillboard> beacon = World::Scene()->GetInDescendants<SimpleBillboard>();
  int changes = 0;
  bool wasOn = true;
  for (int i = 0; i < 240; ++i) {
    World::Frame(1. / 60);
    changes += std::exchange(wasOn, beacon->object().Get<ModelRenderer>()->IsEnabled()) != wasOn;
  }
  EXPECT_EQ(changes, 4) << "in four seconds";
}

TEST(Maps, HaveBillboardsDelaysAndFadingLights) {
  const OfflineGame game("ffa_RepairCenter");
  World::ChangeScene([] { return new Object("scene"); });
  World::Frame(1. / 60);
  const auto make = [](const char* name, Object* parent = nullptr) {
    auto* made = new Object(name);
    made->SetParent(parent);
    return made;
  };
  const auto pass = [](double seconds) {
    for (int i = 0; i < int(seconds * 60 + .5); ++i) World::Frame(1. / 60);
  };
  make("eyes")->Add<Camera>()->object().SetPosition({6, 8, 0});

  using Billboard = SimpleBillboard::EBillboardType;
  const std::pair<Billboard, glm::vec3> ways[] = {{Billboard::NONE, {0, 0, 1}},
                                                  {Billboard::X_AXIS, {0, 1, 0}},
                                                  {Billboard::Y_AXIS, {1, 0, 0}},
                                                  {Billboard::LOOKAT, {.6f, .8f, 0}}};
  for (const auto& [type, way] : ways) {
    Object* sign = make("sign");
    sign->Add<SimpleBillboard>()->eBillBoardType = type;
    pass(.1);
    EXPECT_LT(glm::distance(sign->Forward(), way), .01f) << int(type);
  }
  Object* picture = make("picture");
  picture->Add<PictureRenderer>();
  picture->Add<SimpleBillboard>()->eBillBoardType = Billboard::LOOKAT;
  pass(.1);
  EXPECT_LT(glm::distance(picture->Forward(), -glm::vec3(.6f, .8f, 0)), .01f) << "pictures show their back";

  Object* label = make("label");
  label->Add<TargetPosition>()->TargetDistanceText = label->Add<WorldLabel>();
  for (const auto& [height, text] : {std::pair(8.f, "4M"), {-3.f, "10M"}, {8.f, "4M"}}) {
    label->SetPosition({0, height, 0});
    pass(.1);
    EXPECT_EQ(label->Get<WorldLabel>()->text, text);
  }

  Object* flash = make("flash");
  Object* late = make("late", flash);
  make("never", flash)->SetActive(false);
  Light* light = flash->Add<Light>();
  light->intensity = 2;
  flash->Add<LightManage>();
  flash->Add<DelayTimer>()->delayTime = .5f;
  for (const double shown : {.25, 1., .25}) {  // the first time it is hidden before its delay is over
    flash->SetActive(false);
    flash->SetActive(true);
    EXPECT_FALSE(late->IsShown());
    EXPECT_EQ(light->intensity, 2);
    pass(shown);
    EXPECT_EQ(late->IsShown(), shown > .5) << shown;
    EXPECT_NEAR(light->intensity, std::max(0., 2 - 5 * shown), .1);
    EXPECT_FALSE(flash->Child("never")->IsShown());
  }
}
