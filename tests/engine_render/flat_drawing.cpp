/*
 * Checks the packing of rectangles, flat meshes, pictures, the shared atlas and screenshots from
 * the outside, through what they return and the pixels they leave. A mesh is built on the CPU,
 * submitted as an overlay for one frame and drawn by the next call of Drawing::Frame, after which
 * the counters or the picture can be read. Tests that need real pixels open a window first and are
 * skipped where that fails.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <glm/gtc/matrix_transform.hpp>
#include <sstream>
#include <thread>

#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/pictures/atlas.h"
#include "engine/render/pictures/packer.h"
#include "engine/render/pictures/picture.h"
#include "engine/render/scene/drawing.h"

using namespace engine;

namespace {
// Adds a square with the given centre, half size and colour.
void AddSquare(FlatMesh& mesh, glm::vec2 at, float half, glm::u8vec4 colour, AtlasRegion picture = {}) {
  // Taken before the corners are added, so that the indices below refer to this square even if the
  // mesh already holds others.
  const auto first = uint32_t(mesh.vertices.size());
  const glm::vec4 uv = picture.uv;
  mesh.vertices.push_back({{at.x - half, at.y + half, 0}, {uv.x, uv.y}, colour});
  mesh.vertices.push_back({{at.x + half, at.y + half, 0}, {uv.z, uv.y}, colour});
  mesh.vertices.push_back({{at.x + half, at.y - half, 0}, {uv.z, uv.w}, colour});
  mesh.vertices.push_back({{at.x - half, at.y - half, 0}, {uv.x, uv.w}, colour});
  // The range must be added before its six indices, because it starts at the current end of the
  // index list.
  mesh.ranges.push_back({picture.texture, uint32_t(mesh.indices.size()), 6});
  for (uint32_t i : {0, 1, 2, 0, 2, 3}) mesh.indices.push_back(first + i);
}
// One unit is one pixel of the 64 x 64 screen, with y pointing up.
const glm::mat4 inPixels = glm::ortho(0.f, 64.f, 0.f, 64.f);
}  // namespace

TEST(Packer, MergesFreedRowsForATallerRectangle) {
  Packer packer(100);
  glm::ivec2 at[4], high, low;
  for (glm::ivec2& one : at) ASSERT_TRUE(packer.Allocate({100, 25}, one));
  EXPECT_FALSE(packer.Allocate({10, 10}, low));
  // The middle row is freed last, so it has to join free space on both sides.
  for (int i : {0, 2, 1}) packer.Free(at[i]);
  ASSERT_TRUE(packer.Allocate({60, 50}, high));
  EXPECT_EQ(high, at[0]);
  ASSERT_TRUE(packer.Allocate({100, 25}, low)) << "below it";
  EXPECT_EQ(low, at[2]);
  // The 60 wide rectangle leaves 100 - 60 = 40 beside it, one less than is asked for here.
  EXPECT_FALSE(packer.Allocate({41, 25}, low));
}

TEST(FlatDrawing, CountsDrawCallsWithoutGraphics) {
  FlatMesh mesh;
  AddSquare(mesh, {10, 10}, 5, {255, 0, 0, 255});
  Flat::AddOverlay(mesh, inPixels);
  Graphics::Get().calls = 0;
  Drawing::Frame();
  Drawing::Frame();  // nothing was submitted for this frame
  EXPECT_EQ(Graphics::Get().calls, 1);
}

TEST(FlatDrawing, ShowsPicturesColoursAndOrder) {
  Screen::SetSize({64, 64});
  World::Frame(0);
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  auto shapes = Picture::Read(
      {"a.svg",
       R"(<svg width="8" height="4"><rect width="8" height="2" fill="#00f"/><rect y="2" width="8" height="2" fill="#fff"/></svg>)"});
  FlatMesh low, high;
  AddSquare(low, {32, 32}, 32, {255, 255, 255, 128});
  AddSquare(high, {16, 48}, 16, {255, 0, 0, 255}, shapes->RegionFor({32, 32}));
  AddSquare(high, {56, 56}, 8, {0, 255, 0, 255});
  Flat::AddOverlay(high, inPixels, 1);
  // Submitted last but with the lower order, so it has to end up below the other mesh.
  Flat::AddOverlay(low, inPixels, 0);
  Drawing::Frame();

  const auto pixels = Graphics::Get().Read();
  // Rows are read from the top while y points up in the mesh: the green square around y = 56 is
  // found in row 64 - 56 = 8.
  auto at = [&](int x, int y) { return glm::ivec3(pixels[size_t(y * 64 + x)]); };
  EXPECT_EQ(at(16, 8), glm::ivec3(0)) << "the picture's blue multiplied by red";
  EXPECT_EQ(at(16, 28), glm::ivec3(255, 0, 0));
  EXPECT_EQ(at(56, 8), glm::ivec3(0, 255, 0));
  EXPECT_EQ(at(40, 8), glm::ivec3(128)) << "half-transparent white";
  Window::Close();
}

TEST(Pictures, CoverTheirWholeAreaAtAnySize) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  auto ground =
      Picture::Read({"ground.svg", R"(<svg width="1920" height="1080"><rect width="1920" height="1080"/></svg>)"});
  // Fractional sizes and proportions far from 16:9 need rounding and stretching. A border pixel
  // that the rectangle covers only partly would make the region transparent.
  for (glm::vec2 size : {glm::vec2(201.6f, 114.4f), {256, 200}, {61, 512}, {3, 700}})
    EXPECT_TRUE(ground->RegionFor(size).isOpaque) << size.x << " x " << size.y;
  Window::Close();
}

TEST(Pictures, LargeOnesAreDrawnInTheBackground) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  auto ground =
      Picture::Read({"ground.svg", R"(<svg width="1920" height="1080"><rect width="1920" height="1080"/></svg>)"});
  Picture::isSynchronous = false;
  EXPECT_TRUE(ground->RegionFor({64, 36}).texture) << "a small picture is drawn immediately";
  EXPECT_FALSE(ground->RegionFor({960, 540}).texture);
  AtlasRegion large;
  // Waits for about five seconds at least before giving up, and asks again each time because the
  // finished picture is only handed out by a later call.
  for (int i = 0; i < 5000 && !large.texture; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    large = ground->RegionFor({960, 540});
  }
  EXPECT_TRUE(large.texture && large.isOpaque);
  // The setting is static, so it would also apply to the tests that run after this one.
  Picture::isSynchronous = true;
  Window::Close();
}

TEST(Pictures, ReuseFreedAtlasSpace) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  const std::vector<glm::u8vec4> pixels(200 * 200);
  const AtlasRegion stays = AddToAtlas({200, 200}, pixels.data());
  // Each region is dropped before the next one is added, so the same place can serve every time,
  // while the first region stays in use.
  for (int i = 0; i < 9; ++i) EXPECT_EQ(AddToAtlas({200, 200}, pixels.data()).texture, stays.texture) << i;
  const AtlasRegion other = AddToAtlas({200, 200}, pixels.data());
  EXPECT_NE(other.uv, stays.uv);
  Window::Close();
}

TEST(Screenshots, CanBeReadAndFailOnAFullDisk) {
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  Drawing::Frame();
  for (const char* ending : {"png", "jpg"}) {
    // The process number keeps test runs at the same time from overwriting each other's files.
    const auto picture = std::filesystem::temp_directory_path() / fmt::format("saltyard-{}.{}", getpid(), ending);
    EXPECT_TRUE(Window::SavePicture(picture.string()));
    std::stringstream bytes;
    bytes << std::ifstream(picture, std::ios::binary).rdbuf();
    EXPECT_EQ(Picture::Read({picture.string(), bytes.str()})->Size(), glm::vec2(Screen::Pixels())) << ending;
    std::filesystem::remove(picture);
  }
  // On Linux the first can be opened but every write to it fails, while the second is in a folder
  // that does not exist.
  for (const char* file : {"/dev/full", "/nowhere/picture.png"}) EXPECT_FALSE(Window::SavePicture(file)) << file;
  Window::Close();
}
