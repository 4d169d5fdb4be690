/*
 * Runs whole scenes through the engine: objects and components are created, a frame is drawn, and
 * the test looks at the number of triangles, the pixels or the reported errors. Counting works
 * without a window, so those tests run everywhere, while tests of pixels open one or are skipped.
 * The fixture gives each test a small screen and a camera, and empties the world afterwards.
 * Settings that are static outlast it, so tests that change the number of samples or how pictures
 * are read set them back themselves.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <functional>
#include <numeric>
#include <thread>

#include "engine/assets/template.h"
#include "engine/core/layers.h"
#include "engine/core/world.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/models/renderer.h"
#include "engine/render/models/still_map.h"
#include "engine/render/scene/camera.h"
#include "engine/render/scene/drawing.h"
#include "engine/render/scene/effects.h"
#include "engine/render/scene/light.h"

using namespace engine;

namespace {
// A camera at the origin that looks along z, and cubes of one metre.
struct Scene : testing::Test {
  Camera* camera = nullptr;
  std::shared_ptr<Model> cube = Model::Read(
      {"cube.xml", R"(<Model><Material name="m" colour="#ffffff"/><Box mat="m" size="100 100 100"/></Model>)"});

  void SetUp() override {
    Screen::SetSize({64, 64});
    World::Frame(0);
    camera = World::Make("camera")->Add<Camera>();
    // The default draws a sky, which would add a triangle to each count.
    camera->clear = Camera::Clear::Colour;
  }
  void TearDown() override {
    // Checked before the world is reset. This also runs after skipped tests and those without a
    // window.
    EXPECT_TRUE(Faults::All().empty());
    World::Reset();
    Window::Close();
  }
  ModelRenderer* Cube(glm::vec3 at, Colour colour = {}) {
    Object* o = World::Make("cube");
    o->SetPosition(at);
    auto* r = o->Add<ModelRenderer>();
    r->SetModel(cube);
    r->colour = colour;
    return r;
  }
  // Draws one frame with fresh counters. They keep their values afterwards, so a test can still
  // look at the number of calls.
  static uint32_t Triangles() {
    Graphics::Get().calls = Graphics::Get().triangles = 0;
    Drawing::Frame();
    return Graphics::Get().triangles;
  }
  // Draws a new frame each time, so flat meshes have to be submitted again before each call. The
  // offset is in pixels with y pointing up, while the rows are stored from the top.
  static glm::ivec3 Centre(glm::ivec2 from = {0, 0}) {
    Drawing::Frame();
    const auto pixels = Graphics::Get().Read();
    return pixels[size_t((32 - from.y) * 64 + 32 + from.x)];
  }
  // Compares red with green only, as blue is not needed to tell the cubes apart. The lower limit
  // keeps dark pixels from counting.
  static bool IsRed(glm::ivec3 c) { return c.r > 40 && c.g < c.r / 4; }
};
}  // namespace

TEST_F(Scene, BatchesCopiesAndCullsInvisibleOnes) {
  for (int i = 0; i < 50; ++i) Cube({i % 5 - 2, 0, 6 + i / 5});
  EXPECT_EQ(Triangles(), 50 * 12u);
  // All copies share a model, so they fit into one call in spite of their different positions.
  EXPECT_EQ(Graphics::Get().calls, 1u);

  ModelRenderer* one = Cube({0, 0, -5});
  EXPECT_EQ(Triangles(), 50 * 12u) << "behind the camera";
  one->object().SetPosition({0, 0, 5});
  EXPECT_EQ(Triangles(), 51 * 12u);
  one->object().SetLayer(3);
  camera->layers = ~(1u << 3);
  EXPECT_EQ(Triangles(), 50 * 12u) << "a layer that the camera does not see";
  one->object().SetLayer(0);
  one->Enable(false);
  EXPECT_EQ(Triangles(), 50 * 12u);
}

TEST_F(Scene, ObjectsBehindTheMapAreNotDrawn) {
  Object* map = World::Make("map");
  map->Add<StillMap>()->light = false;
  Object* wall = World::Make("wall", map);
  wall->SetPosition({0, 0, 5});
  wall->SetLocalScale({4, 4, 1});
  auto* r = wall->Add<ModelRenderer>();
  r->still = true;
  r->SetModel(cube);
  // Only the difference to this count matters below, whatever the map itself adds.
  const uint32_t alone = Triangles();
  ModelRenderer* other = Cube({0, 0, 12});
  // The wall's front is at z = 4.5 and reaches to x = 2, so at z = 11.5 it hides everything up to
  // about x = 5.1. The cube at 5.2 reaches to 5.7 and is seen. The one at z = 4.2 is partly inside
  // the wall, but its front is at 3.7.
  const std::pair<glm::vec3, uint32_t> cases[] = {
      {{0, 0, 12}, 0}, {{2, -2, 12}, 0}, {{5.2f, 0, 12}, 12}, {{0, 0, 3}, 12}, {{0, 0, 4.2f}, 12}};
  for (auto [at, seen] : cases) {
    other->object().SetPosition(at);
    EXPECT_EQ(Triangles(), alone + seen) << at.x << " " << at.z;
  }
  other->object().SetPosition({0, 0, 12});
  auto marked = std::make_shared<Material>();
  // Hidden objects of this kind still have to be drawn, so they must not be left out like the
  // others.
  marked->look = Material::Look::ThroughWalls;
  other->material = marked;
  EXPECT_EQ(Triangles(), alone + 12) << "marked objects show through the wall";
}

// Math libraries differ in the last digits, and baking takes half a minute.
TEST_F(Scene, AStoredMapIsOnlyBakedAgainIfItHasChanged) {
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("maps-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  Content::Open(folder);
  // Builds the same map under the given sun, shows it and returns the stored bytes. The file stays
  // in the folder, so each call finds what the previous one left.
  const auto storedFor = [&](glm::vec3 sunAngles) {
    Object* scene = World::Make("scene");
    World::Make("sun", scene)->Add<Light>()->object().SetAngles(sunAngles);
    auto* map = World::Make("map", scene)->Add<StillMap>();
    map->kept = "yard";
    auto* ground = World::Make("ground", &map->object())->Add<ModelRenderer>();
    ground->still = true;
    ground->SetModel(cube);
    map->Show();
    World::Destroy(scene);
    World::Frame(0);
    Content::Open(folder);  // finds the new file
    return Content::Read("yard", {".light"})->bytes;
  };
  const std::string stored = storedFor({50, 120, 0});
  // Compared inside EXPECT_TRUE, because EXPECT_EQ would print the binary content when it fails.
  EXPECT_TRUE(storedFor({50.0001f, 120.0001f, 0}) == stored);
  // One degree is a real change and must replace the stored light, unlike the tiny difference
  // above.
  EXPECT_FALSE(storedFor({51, 120, 0}) == stored);
  std::filesystem::remove_all(folder);
}

TEST_F(Scene, PiecesOfALargeModelAreDrawnOnce) {
  auto lake = Model::Read(
      {"lake.xml", R"(<Model><Material name="m" colour="#ffffff"/><Box mat="m" size="1700 4 7200"/></Model>)"});
  Screen::SetSize({960, 540});
  World::Frame(0);
  Object* o = World::Make("lake");
  o->SetPosition({0, -2, 38});
  o->Add<ModelRenderer>()->SetModel(lake);
  // The lake reaches from z = 2 to 74. A piece drawn twice, for instance for two ranges of
  // distance, could push the count above that of the model.
  EXPECT_LE(Triangles(), lake->levels[Model::Near].indices.size() / 3);
}

TEST_F(Scene, AModelIsVisibleWhileAnyOfItsBonesIs) {
  auto model = Model::Read({"arm.xml", R"(<Model><Material name="m" colour="#ffffff"/>
    <Bone name="Hip"><Box mat="m" size="10 10 10"/><Bone name="Hand" at="0 50 0"><Box mat="m" size="10 10 10"/></Bone></Bone></Model>)"});
  Object* body = World::Make("body");
  Object* hand = World::Make("Hand", World::Make("Hip", body));
  auto* r = body->Add<ModelRenderer>();
  r->SetModel(Model::Joined({model}));
  body->SetPosition({-9, 0, 3});
  // Set after the body, because moving a parent moves its children too.
  hand->SetPosition({-9, 1, 3});
  EXPECT_EQ(Triangles(), 0u);
  hand->SetPosition({0, 0, 3});
  // Both boxes are drawn although the hip is still out of view, as the model is drawn or left out
  // as a whole.
  EXPECT_EQ(Triangles(), 24u);
}

TEST_F(Scene, AParticleBurstStartsAtTheLatestPositionOfItsObject) {
  Object* o = World::Make("burst");
  o->SetActive(false);
  auto* burst = o->Add<ParticleSystem>();
  burst->burst = 3;
  o->SetActive(true);
  // Moved after the burst has begun but before any particle was asked for. They must appear here
  // and not at the origin.
  o->SetPosition({0, 5, 0});
  ASSERT_EQ(burst->Alive().size(), 3u);
  EXPECT_EQ(burst->Alive()[0].at.y, 5);
}

TEST_F(Scene, AnExcessiveParticleRateIsReported) {
  const auto smoke = Template::Read({"smoke.xml", R"(<ParticleSystem loop="true" rate="1e30"/>)"});
  const auto particles = smoke->Make()->Get<ParticleSystem>();
  EXPECT_EQ(ContentErrors::All().size(), 1u);
  ContentErrors::Clear();
  // A whole second passes, in which such a rate would otherwise have to create more particles than
  // fit into memory.
  World::Frame(1);
  EXPECT_TRUE(particles->Alive().empty());
}

TEST_F(Scene, ADamagedPictureIsReportedWhenItIsDrawn) {
  std::string bytes(24, 0);
  bytes.replace(1, 3, "PNG");
  // In a PNG the width and height are stored from byte 16 and 20 with the highest byte first, so a
  // 4 in the third byte means 4 * 256. The remaining zeros are no picture.
  bytes[18] = bytes[22] = 4;  // 1024 x 1024 pixels, so it is decoded on another thread
  const auto picture = Picture::Read({"damaged.png", bytes});
  Picture::isSynchronous = false;
  EXPECT_FALSE(picture->RegionFor({1024, 1024}).texture);
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  // Decoding in the background reports nothing by itself. The error appears when the picture is
  // asked for again.
  EXPECT_TRUE(ContentErrors::All().empty());
  while (!picture->RegionFor({1024, 1024}).texture) std::this_thread::yield();
  // A texture is returned in spite of the damage, which ends the loop, and asking repeatedly has
  // added just one error.
  EXPECT_EQ(ContentErrors::All().size(), 1u);
  ContentErrors::Clear();
  Picture::isSynchronous = true;
}

TEST_F(Scene, BonesFollowObjectsOfTheSameName) {
  auto model = Model::Read(
      {"arm.xml",
       R"(<Model><Material name="m" colour="#ffffff"/><Bone name="Arm" at="0 100 0"><Box mat="m" size="10 10 10"/></Bone></Model>)"});
  Object* body = World::Make("body");
  auto* r = body->Add<ModelRenderer>();
  r->SetModel(model);
  EXPECT_EQ(glm::vec3(r->BoneMatrix(0)[3]), glm::vec3(0, 1, 0)) << "without such an object, the model's own position";
  // The object is not a direct child of the body, so it has to be searched for at any depth.
  Object* arm = World::Make("Arm", World::Make("shoulder", body));
  r->SetSkeleton(body);
  arm->SetPosition({3, 4, 5});
  EXPECT_EQ(glm::vec3(r->BoneMatrix(0)[3]), glm::vec3(3, 4, 5));
}

TEST_F(Scene, LayerMasksAreParsedByName) {
  // Names without a number continue from the one before, so Wood is 9 and Mine is 10. The table is
  // static because the pointer to it remains after the test.
  static const EnumTable names("Ground = 8, Wood, Mine, FirstPerson = 23");
  Layers::names = &names;
  const std::pair<const char*, uint32_t> cases[] = {{"all", ~0u},
                                                    {"FirstPerson", 1u << 23},
                                                    {"all -FirstPerson -Mine", ~(1u << 23 | 1u << 10)},
                                                    {"Ground Wood", 1u << 8 | 1u << 9}};
  for (auto [text, bits] : cases) {
    // Starts with other bits set, which must be replaced and not added to.
    LayerMask mask(7);
    EXPECT_TRUE(LayerMask::Read(text, mask)) << text;
    EXPECT_EQ(mask.bits, bits) << text;
  }
  LayerMask mask;
  EXPECT_FALSE(LayerMask::Read("Grund", mask));
}

TEST_F(Scene, ANarrowScreenKeepsTheHorizontalFieldOfView) {
  camera->fieldOfView = 36;
  camera->minHorizontalFieldOfView = 60;
  for (glm::ivec2 size : {glm::ivec2(200, 90), {160, 90}, {120, 90}}) {
    Screen::SetSize(size);
    World::Frame(0);
    // The point is 29.7 degrees to the side, just inside half of the 60 degrees that must remain
    // visible.
    const glm::vec4 edge = camera->Projection() * glm::vec4(5.7f, 0, 10, 1);
    EXPECT_LT(edge.x / edge.w, 1) << size.x;
    // At 160 x 90 a vertical angle of 36 degrees gives almost exactly 60 horizontally, so nothing
    // changes. At 120 x 90 it would give about 47, so the vertical angle has to grow to about 47.
    EXPECT_EQ(camera->Angle() > glm::radians(36.5f), size.x == 120) << size.x;
  }
}

TEST_F(Scene, CamerasWithATargetOnlyDrawWhileItIsShown) {
  Object* o = World::Make("scope");
  auto* scope = o->Add<Camera>();
  // Nothing shows this picture yet, so the first count has the main camera's cube alone.
  scope->target = Picture::Read({"view.xml", "<View size=\"32 32\"/>"});
  Cube({0, 0, 5});
  EXPECT_EQ(Triangles(), 12u);
  FlatMesh screen;
  screen.vertices.resize(3);
  screen.indices = {0, 1, 2};
  // Using the texture in a submitted mesh is what makes the picture count as shown.
  screen.ranges = {{.texture = scope->target->RegionFor({32, 32}).texture, .first = 0, .count = 3}};
  Flat::AddOverlay(screen, glm::mat4(1));
  EXPECT_EQ(Triangles(), 12u + 12 + 1 + 1) << "both views, the scope's sky, the screen";
}

TEST_F(Scene, ACalmViewIsDrawnInEverySecondFrame) {
  camera->object().Add<CalmView>();
  ModelRenderer* moving = Cube({0, 0, 5});
  FlatMesh screen;
  // Counts in how many of ten frames something was drawn. The cube moves in each of them, so a
  // view that is not calm would be drawn every time.
  auto drawnOfTen = [&](const std::function<void()>& alsoMove) {
    int drawn = 0;
    for (int i = 0; i < 10; ++i) {
      World::Frame(1. / 60);
      moving->object().SetPosition(moving->object().Position() + glm::vec3(.01f, 0, 0));
      alsoMove();
      // Overlays last for one frame, so even an unchanged one is submitted each time.
      Flat::AddOverlay(screen, glm::mat4(1));
      drawn += Drawing::Frame({.onlyIfChanged = true});
    }
    return drawn;
  };
  EXPECT_EQ(drawnOfTen([] {}), 5);
  // A moving camera makes skipped frames noticeable, so none may be skipped.
  EXPECT_EQ(drawnOfTen([&] { camera->object().SetPosition(camera->object().Position() + glm::vec3(0, .01f, 0)); }), 10);
  Graphics::Get().triangles = 0;
  // A changed overlay needs a new picture each time, but the scene below it can still be drawn in
  // every second frame.
  EXPECT_EQ(drawnOfTen([&] { ++screen.version; }), 10);
  EXPECT_EQ(Graphics::Get().triangles, 5 * 12u) << "the other frames reuse the last picture of the scene";
}

TEST_F(Scene, ACalmViewIsReusedBelowMovingScreens) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  World::Make("air")->Add<Air>()->fog = 0;
  camera->object().Add<CalmView>();
  Cube({0, 0, 2}, Colour(1, 0, 0));
  EXPECT_TRUE(IsRed(Centre()));
  FlatMesh screen;
  // With the identity matrix these are screen coordinates from -1 to 1. The triangle fills the
  // lower left, so the centre of the screen stays free.
  screen.vertices = {
      {{-1, -1, 0}, {}, {0, 0, 255, 255}}, {{-1, 1, 0}, {}, {0, 0, 255, 255}}, {{0, -1, 0}, {}, {0, 0, 255, 255}}};
  screen.indices = {0, 1, 2};
  screen.ranges = {{.first = 0, .count = 3}};
  World::Frame(0);
  Flat::AddOverlay(screen, glm::mat4(1));
  Graphics::Get().triangles = 0;
  EXPECT_TRUE(Drawing::Frame({.onlyIfChanged = true}));
  // Only the overlay's own triangle: the cube comes from the frame that was drawn above.
  EXPECT_EQ(Graphics::Get().triangles, 1u);
  const auto pixels = Graphics::Get().Read();
  EXPECT_TRUE(IsRed(pixels[32 * 64 + 32]));
  EXPECT_EQ(glm::ivec3(pixels[60 * 64 + 2]), glm::ivec3(0, 0, 255));
}

TEST_F(Scene, DrawsTheExpectedPixels) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  const Colour red(1, 0, 0), green(0, 1, 0);
  World::Make("air")->Add<Air>()->fog = 0;
  ModelRenderer* near = Cube({0, 0, 3}, red);
  Cube({0, 0, 6}, green);
  EXPECT_TRUE(IsRed(Centre()));
  auto marked = std::make_shared<Material>();
  marked->look = Material::Look::ThroughWalls;
  // This colour is for the parts that something else covers. The cube looks as usual when it is in
  // front.
  marked->colour = Colour(0, 0, 1);
  ModelRenderer* behind = Cube({0, 0, 9});
  behind->material = marked;
  EXPECT_GT(Centre().b, 200) << "marked objects show through others";
  behind->object().SetPosition({0, 0, 2});
  EXPECT_GT(Centre().r, 100) << "looks normal when visible";
  behind->Enable(false);
  // A negative scale reverses the winding of the triangles, so without a correction the outer
  // sides would be the ones left out.
  near->object().SetLocalScale({-1, 1, 1});
  EXPECT_TRUE(IsRed(Centre())) << "mirrored, but still visible from outside";

  // Lit by the sun, then in the shadow of something above.
  Light* sun = World::Make("sun")->Add<Light>();
  sun->object().SetForward({0, -1, .6f});
  const glm::ivec3 bright = Centre();
  // Follow the light back from the cube's front at z = 2.5: three metres higher it passes z = 2.5
  // - 1.8 = .7, which is inside this block. The block itself is too high to cover the centre of
  // the picture.
  ModelRenderer* above = Cube({0, 3, 1.2f});
  above->object().SetLocalScale({6, 1, 2});
  EXPECT_LT(Centre().r * 10, bright.r * 8);
  above->shadow = false;
  // Exactly as before, because without its shadow the block must have no influence on this pixel.
  EXPECT_EQ(Centre(), bright);
  above->shadow = true;
  sun->shadows = Light::Shadows::None;
  EXPECT_EQ(Centre(), bright);

  // A flat mesh in the world is hidden by objects in front of it.
  FlatMesh sign;
  sign.vertices = {
      {{-1, -1, 0}, {}, {0, 0, 255, 255}}, {{1, -1, 0}, {}, {0, 0, 255, 255}}, {{0, 2, 0}, {}, {0, 0, 255, 255}}};
  sign.indices = {0, 1, 2};
  sign.ranges = {{.first = 0, .count = 3}};
  // Behind the cube, whose front is at z = 2.5.
  Flat::AddToScene(sign, glm::translate(glm::mat4(1), {0, 0, 5}), *camera);
  EXPECT_EQ(Centre(), bright);
  Flat::AddToScene(sign, glm::translate(glm::mat4(1), {0, 0, 1}), *camera);
  EXPECT_EQ(Centre(), glm::ivec3(0, 0, 255));
}

TEST_F(Scene, AnOutlineCoversNeitherItsObjectNorThoseInFront) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  constexpr int side = 640;  // large enough for an outline of several pixels
  Screen::SetSize({side, side});
  World::Make("air")->Add<Air>()->fog = 0;
  ModelRenderer* marked = Cube({0, 0, 4}, Colour(0, 1, 0));
  const auto redOnes = [] {
    Drawing::Frame();
    const auto pixels = Graphics::Get().Read();
    // The start of the middle row, which crosses the cube's left and right edges.
    const auto row = pixels.begin() + side * side / 2;
    return std::count_if(row, row + side, [](glm::ivec3 c) { return IsRed(c); });
  };
  EXPECT_EQ(redOnes(), 0);
  marked->edge = Colour(1, 0, 0);
  EXPECT_GE(redOnes(), 2) << "on both sides";
  // Few enough that the outline cannot lie on the cube itself, which is much wider.
  EXPECT_LT(redOnes(), 10);
  Cube({0, 0, 2}, Colour(0, 0, 1));
  // The nearer cube looks larger and hides the other one together with its outline.
  EXPECT_EQ(redOnes(), 0);
}

TEST_F(Scene, UpscaledEdgesAreSmooth) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  constexpr int side = 256;
  // The scene is drawn at half the size of the device in each direction and then enlarged.
  Screen::SetSize({side / 2, side / 2});
  Screen::SetDevice({side, side});
  Drawing::samples = 2;
  Graphics::Get().isSoftwareRenderer = false;  // pretends that there is a graphics chip
  World::Make("air")->Add<Air>()->fog = 0;
  Cube({0, 0, 3}, Colour(1, 0, 0))->object().SetLocalRotation(glm::angleAxis(glm::radians(8.f), glm::vec3(0, 0, 1)));
  Drawing::Frame();
  const auto pixels = Graphics::Get().Read();
  // Set back before the checks, as both outlast this test.
  Drawing::samples = 0;
  Screen::SetDevice({0, 0});
  const auto end = [&](int y) {  // where the red part of that row ends
    const auto row = pixels.begin() + y * side;
    // Partly red pixels count as fractions, so 40 red ones and a half red one give 40.5. This
    // shows movements smaller than a pixel.
    return std::accumulate(row + side / 2, row + side, 0.f,
                           [](float sum, glm::ivec3 c) { return sum + float(c.r) / 255; });
  };
  for (int y = side / 2 - 30; y < side / 2 + 30; ++y)
    EXPECT_GT(end(y + 3), end(y) + .1f) << "the edge must move in each row " << y;
}

TEST_F(Scene, ViewsThroughScopesHaveSmoothEdges) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  Graphics::Get().isSoftwareRenderer = false;  // pretends that there is a graphics chip
  Drawing::samples = 4;
  World::Make("air")->Add<Air>()->fog = 0;
  Cube({0, 0, 3}, Colour(1, 0, 0))->object().SetLocalRotation(glm::angleAxis(glm::radians(8.f), glm::vec3(0, 0, 1)));
  auto* scope = World::Make("scope")->Add<Camera>();
  scope->target = Picture::Read({"view.xml", "<View size=\"64 64\"/>"});
  scope->clear = Camera::Clear::Colour;
  FlatMesh shown;
  // The mesh has no triangles. The range alone tells that the scope's picture is in use.
  shown.ranges = {{.texture = scope->target->RegionFor({}).texture}};
  Flat::AddOverlay(shown, glm::mat4(1));
  Drawing::Frame();
  Drawing::samples = 0;
  const auto pixels = Graphics::Get().Read(shown.ranges[0].texture.get());
  const int brightest = std::max_element(pixels.begin(), pixels.end(), [](auto a, auto b) { return a.r < b.r; })->r;
  EXPECT_TRUE(IsRed(pixels[32 * 64 + 32]));
  // Without smoothing, pixels would be either the cube or the background. Those in between show
  // that the edge is blended.
  EXPECT_GT(std::count_if(pixels.begin(), pixels.end(), [&](auto p) { return p.r > 20 && p.r < brightest * .6f; }), 20);
}

TEST_F(Scene, TheHeldWeaponCoversTheSceneAndItsMarkers) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  World::Make("air")->Add<Air>()->fog = 0;
  auto* near = World::Make("near", &camera->object())->Add<Camera>();
  near->order = 1;
  // Keeps the colours of the scene but forgets its depth, so the weapon cannot be hidden by
  // anything nearer. The higher order is needed for this, as the scene has to be finished first.
  near->clear = Camera::Clear::Depth;
  near->layers = 1u << 3;
  // The two cameras share no layer, so nothing is drawn by both.
  camera->layers = ~near->layers;
  ModelRenderer* held = Cube({0, 0, 30}, {1, 0, 0});  // farther away than the scene, but drawn in front of it
  held->object().SetLocalScale(glm::vec3(10));
  held->object().SetLayer(3);
  ModelRenderer* other = Cube({0, 0, 3}, {0, 1, 0});
  FlatMesh sign;
  sign.vertices = {
      {{-9, -9, 0}, {}, {0, 0, 255, 255}}, {{9, -9, 0}, {}, {0, 0, 255, 255}}, {{0, 9, 0}, {}, {0, 0, 255, 255}}};
  sign.indices = {0, 1, 2};
  sign.ranges = {{.first = 0, .count = 3}};
  for (bool isMarked : {false, true}) {
    if (isMarked) {
      other->material = std::make_shared<Material>();
      other->material->look = Material::Look::ThroughWalls;
    }
    // Submitted for the main camera, so it belongs to the scene and must stay below the weapon
    // even though it is nearer.
    Flat::AddToScene(sign, glm::translate(glm::mat4(1), {0, 0, 2}), *camera);
    EXPECT_TRUE(IsRed(Centre())) << isMarked;
  }
  other->material = nullptr;
  camera->background = {0, 1, 0, 1};
  // The red weapon is still in the centre, so any green that is added later comes from the glow
  // around it.
  const int dark = Centre().g;
  auto* bloom = World::Make("bloom")->Add<Bloom>();
  bloom->threshold = .1f;
  EXPECT_GT(Centre().g, dark + 10) << "but the glow of bright areas covers it";
  bloom->Enable(false);
  held->Enable(false);
  // Confirms that something green was behind the weapon all the time.
  EXPECT_GT(Centre().g, 40);
}

TEST_F(Scene, AModelFirstDrawnWithoutGraphicsAppearsLater) {
  Cube({0, 0, 5}, {1, 0, 0});
  // The model is used before there is anything to upload it to. This must not be remembered as
  // done once a window is open.
  Drawing::Frame();
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  EXPECT_TRUE(IsRed(Centre()));
}

TEST_F(Scene, RenderingAPortraitDoesNotDisturbTheFrame) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  Content::Open(CONTENT_FOLDER);
  Cube({0, 0, 5}, {1, 0, 0});
  Object* sign = World::Make("sign");
  sign->SetPosition({2, 0, 5});
  sign->Add<PictureRenderer>()->picture =
      Picture::Read({"rifle.xml", R"(<Portrait model="models/rifle" size="32 18"/>)"});
  EXPECT_TRUE(IsRed(Centre()));
}

TEST_F(Scene, SmokeOnlyHidesObjectsBehindIt) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  Object* o = World::Make("smoke");
  o->SetPosition({0, 0, 10});
  auto* smoke = o->Add<ParticleSystem>();
  // Keeps all particles at the same place, so that their distance is that of the object.
  smoke->speed = smoke->vary = 0;
  smoke->size = {9, 9};
  smoke->endColour = {};
  smoke->Play();
  ModelRenderer* red = Cube({0, 0, 0}, {1, 0, 0});
  for (int samples : {0, 4})
    for (int count : {1, 40}) {  // 40 particles are drawn at a lower resolution
      Drawing::samples = samples;
      smoke->burst = count;
      // The burst is started anew, because its size has changed since the last one.
      smoke->Clear();
      smoke->Play();
      red->object().SetPosition({0, 0, 5});
      EXPECT_TRUE(IsRed(Centre())) << count << " " << samples;
      red->object().SetPosition({0, 0, 15});
      // The smoke is white, so a high green value means that it covers the red cube.
      EXPECT_GT(Centre().g, 200) << count << " " << samples;
    }
  Drawing::samples = 0;
}

TEST_F(Scene, DistantSceneryDoesNotAffectNearbyShadows) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  auto still = [&](glm::vec3 at, float size) {
    ModelRenderer* r = Cube(at);
    r->still = true;
    r->object().SetLocalScale(glm::vec3(size));
    // The model was set before the object was marked as still and scaled, so it is removed and set
    // again with both in place.
    r->SetModel(nullptr);
    r->SetModel(cube);
  };
  camera->object().SetAngles({90, 0, 0});
  World::Make("sun")->Add<Light>()->object().SetForward({-1, -1, 0});
  still({0, -20, 0}, 20);
  const int lit = Centre().g;
  // The ground's top is at y = -10. Light along (-1, -1, 0) reaches the point below the camera
  // through (5, -5, 0), the middle of this block.
  still({5, -5, 0}, 2);
  const int shaded = Centre().g;
  EXPECT_LT(shaded, lit - 30);
  // Shadows that were stretched to include this far cube would become too coarse for the near one.
  still({400, 0, 400}, 1);
  EXPECT_NEAR(Centre().g, shaded, 2);
}

TEST_F(Scene, NoLightLeaksInAtTheEdgeOfFineShadows) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  Screen::SetSize({128, 128});
  // The roof covers the ground completely and the sun shines straight down, so the whole picture
  // should be equally dark.
  for (float y : {-4, 4}) {  // ground and roof of a long hall
    ModelRenderer* r = Cube({0, y, 0});
    r->still = true;
    r->object().SetLocalScale({40, 1, 160});
  }
  World::Make("sun")->Add<Light>()->object().SetForward({0, -1, 0});
  camera->object().SetAngles({90, 5, 0});
  // A wide view shows about six metres of ground to each side, still far from the ends of the
  // hall.
  camera->fieldOfView = 120;
  Drawing::Frame();
  const auto pixels = Graphics::Get().Read();
  const auto [darkest, brightest] =
      std::minmax_element(pixels.begin(), pixels.end(), [](auto& a, auto& b) { return a.g < b.g; });
  // A lit seam would be much brighter than its surroundings.
  EXPECT_LT(int(brightest->g), int(darkest->g) + 15);
}

TEST_F(Scene, ModelsWithoutGlossAreLitEvenIfTheFirstOneWasInTheShade) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  // Prepares this paint for shade before the cube uses it, so that the lit case does not come
  // first.
  Graphics::Get().WarmUpPaint(Paint::Solid, Shadows::Shade, true);
  camera->object().SetAngles({90, 0, 0});
  auto* sun = World::Make("sun")->Add<Light>();
  sun->object().SetForward({0, -1, 0});
  Cube({0, -5, 0})->plain = true;
  const int lit = Centre().g;
  sun->intensity = 0;
  // Without the sun the cube must be clearly darker, which shows that it was really lit before.
  EXPECT_LT(Centre().g, lit - 30);
}
