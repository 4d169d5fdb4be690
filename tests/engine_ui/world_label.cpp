#include "engine/ui/world_label.h"

#include <algorithm>

#include "engine/render/gl/graphics.h"
#include "engine/render/scene/camera.h"
#include "engine/render/scene/drawing.h"
#include "ui_test.h"

using namespace engine;

namespace {
struct VertexCounter : Graphics {
  size_t vertices = 0;
  std::vector<size_t> all;
  std::shared_ptr<GraphicsMesh> MakeFlatMesh(std::span<const FlatVertex> v, std::span<const uint32_t> i,
                                             std::shared_ptr<GraphicsMesh> instead) override {
    all.push_back(vertices = v.size());
    return instead ? instead : Graphics::MakeFlatMesh(v, i, nullptr);
  }
};

// Nine characters, each with a name label.
struct NameLabels : UiTest {
  VertexCounter* graphics = nullptr;
  std::vector<Object*> people;

  void SetUp() override {
    auto counter = std::make_unique<VertexCounter>();
    graphics = counter.get();
    Graphics::Use(std::move(counter));
    UiTest::SetUp();
    World::Make("eye")->Add<Camera>();
    for (int i = 0; i < 9; ++i) {
      people.push_back(World::Make("somebody"));
      people[size_t(i)]->Add<WorldLabel>()->text = "Ann";
    }
  }
  void TearDown() override {
    UiTest::TearDown();
    Graphics::Use(nullptr);
  }
  size_t DrawnVertices(float seconds = .5f) {
    for (int i = 0; i < int(seconds * 60); ++i) {
      Frames();
      Ui::Draw();
      Drawing::Frame();
    }
    return graphics->vertices;
  }
};
}  // namespace

TEST_F(NameLabels, BehindNearerOnesAreHidden) {
  for (size_t i = 1; i < people.size(); ++i) people[i]->SetPosition({0, 0, -5});
  people[0]->SetPosition({0, 0, 8});
  const size_t one = DrawnVertices();
  ASSERT_GT(one, 0u);
  for (size_t i = 1; i < people.size(); ++i) people[i]->SetPosition({0, 0, 8 + .1f * float(i)});
  EXPECT_EQ(DrawnVertices(), one) << "they stand behind each other";
  people[8]->SetPosition({2, 0, 8});
  EXPECT_EQ(DrawnVertices(), 2 * one) << "one has stepped aside";
  for (size_t i = 0; i < people.size(); ++i) people[i]->SetPosition({1.2f * (float(i) - 4), 0, 8});
  EXPECT_EQ(DrawnVertices(), people.size() * one) << "no label covers another";
}

TEST_F(NameLabels, BehindMarksAreHidden) {
  for (size_t i = 2; i < people.size(); ++i) people[i]->SetPosition({0, 0, -5});
  people[0]->SetPosition({0, 0, 8});
  people[1]->SetPosition({3, 0, 8});
  const size_t both = DrawnVertices();
  Make(R"(<Panel size="60 60"><with.CoversLabels/></Panel>)");
  EXPECT_EQ(DrawnVertices(), both / 2) << "the mark is in the middle";
}

TEST_F(NameLabels, AreVisibleThroughAScope) {
  for (size_t i = 1; i < people.size(); ++i) people[i]->SetPosition({0, 0, -5});
  people[0]->SetPosition({0, 0, 40});
  const size_t one = DrawnVertices();
  graphics->all.clear();
  const auto scope = World::Make("scope")->Add<Camera>();
  scope->fieldOfView = 10;
  scope->target = AssetCache::Load<Picture>("Images/Ingame/Scope");
  Make(R"(<Image size="100 100" sprite="Images/Ingame/Scope"/>)");
  DrawnVertices();
  EXPECT_GT(std::count(graphics->all.begin(), graphics->all.end(), one), 0);
}
