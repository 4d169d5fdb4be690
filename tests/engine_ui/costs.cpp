/*
 * Measures what the interface costs by counting memory allocations, mesh uploads, texture updates
 * and redrawn frames. The fixture installs a Graphics that counts instead of drawing, and Draw
 * runs whole frames through the interface and the renderer. Each test first draws until caches are
 * filled, then resets or notes a counter, makes one change and checks the difference. Skipping the
 * first frames would count their one-time work too.
 */
#include "allocations.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/scene/camera.h"
#include "engine/render/scene/drawing.h"
#include "ui_test.h"

using namespace engine;
using PointerPhase = PointerEvent::Phase;

namespace {
struct CountingTexture : Texture {
  static inline int updates = 0;
  explicit CountingTexture(glm::ivec2 size) : Texture(size) {}
  void Update(glm::ivec2, glm::ivec2, const void*) override { ++updates; }
};
struct CountingGraphics : Graphics {
  int uploads = 0;
  std::shared_ptr<Texture> MakeTexture(glm::ivec2 size, Texture::Format, const void*) override {
    return std::make_shared<CountingTexture>(size);
  }
  std::shared_ptr<GraphicsMesh> MakeFlatMesh(std::span<const FlatVertex> v, std::span<const uint32_t> i,
                                             std::shared_ptr<GraphicsMesh> instead) override {
    ++uploads;
    // Handing back the old mesh keeps repeated uploads from allocating, which would disturb the
    // allocation counts.
    return instead ? instead : Graphics::MakeFlatMesh(v, i, nullptr);
  }
};
}  // namespace

struct Costs : UiTest {
  CountingGraphics* graphics = nullptr;
  void SetUp() override {
    auto counting = std::make_unique<CountingGraphics>();
    // The pointer is borrowed: Graphics::Use takes ownership, so it is valid only until TearDown
    // installs nullptr.
    graphics = counting.get();
    // This comes before UiTest::SetUp, so that whatever is created there already uses the counting
    // graphics. TearDown goes in the opposite order.
    Graphics::Use(std::move(counting));
    UiTest::SetUp();
  }
  void TearDown() override {
    UiTest::TearDown();
    Graphics::Use(nullptr);
  }
  void Draw(int frames) {
    while (frames--) {
      Frames();
      Ui::Draw();
      Drawing::Frame();
    }
  }
};

TEST_F(Costs, AnUnchangedScreenCostsNothing) {
  Make(
      R"xml(<Panel size="1920 1080"><with.FadeIn/><Button times="200" text="button {i}"/><InputField/><ScrollView><Column id="content" style="rows"/></ScrollView>
    <Panel name="hidden" shown="false"><Label text="a"/></Panel></Panel>)xml");
  Draw(30);  // warm-up, also for the graphics
  const size_t before = Allocations();
  graphics->uploads = 0;
  Draw(20);
  // Equality is strict: a single temporary string or vector in any of the 20 frames fails the
  // test.
  EXPECT_EQ(Allocations(), before);
  canvas->object().Find("hidden")->GetInDescendants<Label>()->SetText("b");
  Draw(1);
  EXPECT_EQ(graphics->uploads, 0) << "the change is hidden";
  canvas->object().GetInDescendants<Button>()->SetInteractable(false);
  Draw(1);
  // Disabling one of the 200 buttons changes its look, and a single upload has to be enough for
  // it.
  EXPECT_EQ(graphics->uploads, 1);
}

TEST_F(Costs, FirstUsesPreloadHiddenElements) {
  Make(R"xml(<Panel><Panel name="later" shown="false"><Image sprite="Images/UI/star" size="40 40" colour="#ffffff00"/>
    <Label text="0" at="0 60"/></Panel></Panel>)xml");
  Draw(2);
  // The warm-up has to prepare hidden elements as well, since neither the image nor the label has
  // been visible yet.
  for (auto& step : Ui::WarmUpSteps()) step();
  Draw(1);
  const Ref<Object> later = canvas->object().Find("later");
  // Reads the updates made so far and restarts the count at 0, so the later check sees only those
  // after the warm-up.
  const int before = std::exchange(CountingTexture::updates, 0);
  EXPECT_GT(before, 0);
  later->SetActive(true);
  later->GetInDescendants<Image>()->SetColour(Colour());
  later->GetInDescendants<Label>()->SetText("30 / 1298");
  Draw(2);
  // The label held only "0" before, so 1, 2, 3, 8 and 9 must have been prepared by the warm-up
  // too.
  EXPECT_EQ(CountingTexture::updates, 1) << "only the slash is a new glyph";
}

TEST_F(Costs, ALongListDrawsOnlyTheRowsInView) {
  Make(R"xml(<ScrollView size="800 800"><Column id="content" style="rows">
    <Button style="row" times="500"><Label text="row {i}"/><Image sprite="Images/UI/star" at="300 0" size="40 40"/></Button></Column></ScrollView>)xml");
  Draw(2);
  // The 500 rows have a button, a label and an image each, 1500 elements in all, so the limit of
  // 60 fails if rows out of view are included.
  EXPECT_LT(canvas->Elements().size(), 60u);
  Ref<ScrollView> list = canvas->object().GetInDescendants<ScrollView>();
  const auto scrollThrough = [&] {
    for (int i = 0; i < 100; ++i) {
      // Position 1 is the top of the list and 0 the end, so this scrolls down by a hundredth of
      // the range per frame.
      list->SetNormalizedPosition({0, 1 - float(i) / 100});
      Draw(1);
    }
  };
  scrollThrough();  // all glyphs are cached now
  const size_t before = Allocations();
  scrollThrough();
  EXPECT_EQ(Allocations(), before);
}

TEST_F(Costs, OnlyVisibleChangesAreRedrawn) {
  Object* screen = Make(R"xml(<Panel anchor="fill" size="0 0"><Label name="below" text="a"/>
    <Image name="ground" anchor="fill" size="0 0" colour="#102030"/><Label name="above" text="a"/></Panel>)xml");
  Object* eye = World::Make("Camera");
  eye->Add<Camera>();
  auto isDrawn = [] {
    World::Frame(1. / 60);
    Ui::Draw();
    // Tells whether anything had to be drawn; with onlyIfChanged, a frame that would look the same
    // is skipped.
    return Drawing::Frame({.onlyIfChanged = true});
  };
  auto say = [&](const char* label, const char* text) { screen->Find(label)->Get<Label>()->SetText(text); };
  EXPECT_TRUE(isDrawn());
  EXPECT_FALSE(isDrawn()) << "the background hides the scene";
  say("below", "b");
  EXPECT_FALSE(isDrawn()) << "and the elements below it";
  say("above", "b");
  EXPECT_TRUE(isDrawn());
  // Without the opaque ground, the scene and the lower label come into view, so this frame must be
  // drawn.
  screen->Find("ground")->SetActive(false);
  EXPECT_TRUE(isDrawn());
  EXPECT_FALSE(isDrawn()) << "nothing moves in the scene either";
  eye->SetLocalAngles({0, 1, 0});
  EXPECT_TRUE(isDrawn());
}
