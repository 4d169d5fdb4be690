#include "engine/render/gl/graphics.h"
#include "engine/render/scene/drawing.h"
#include "ui_test.h"

using namespace engine;

namespace {
// Records the last quad: an image, or the single letter of a label.
struct SeeingGraphics : Graphics {
  glm::vec2 size{0}, texels{0}, texture{0};
  std::array<glm::vec2, 4> corners{};
  std::shared_ptr<Texture> MakeTexture(glm::ivec2 s, Texture::Format format, const void* pixels) override {
    return Graphics::MakeTexture(glm::ivec2(texture = s), format, pixels);
  }
  std::shared_ptr<GraphicsMesh> MakeFlatMesh(std::span<const FlatVertex> v, std::span<const uint32_t> i,
                                             std::shared_ptr<GraphicsMesh> instead) override {
    if (v.size() < 4) return Graphics::MakeFlatMesh(v, i, instead);
    const FlatVertex &first = v[v.size() - 4], &opposite = v[v.size() - 2];
    size = glm::abs(glm::vec2(opposite.position) - glm::vec2(first.position));
    texels = glm::abs(opposite.uv - first.uv) * texture;
    for (size_t i = 0; i < 4; ++i) corners[i] = v[v.size() - 4 + i].position;
    return Graphics::MakeFlatMesh(v, i, instead);
  }
};
}  // namespace

struct Shapes : UiTest {
  void TearDown() override {
    UiTest::TearDown();
    Screen::SetDevice({0, 0});
    Graphics::Use(nullptr);
  }
};

TEST_F(Shapes, LettersAreNotStretchedAndUseAllDevicePixels) {
  auto seeing = std::make_unique<SeeingGraphics>();
  SeeingGraphics& seen = *seeing;
  Graphics::Use(std::move(seeing));
  Object* screen = Make(R"(<Panel size="1920 1080"><Label text="O" fontSize="100" size="400 200"/></Panel>)");
  auto draw = [&](glm::vec2 stretched, int density) {
    Screen::SetDevice(Screen::Size() * density);
    screen->SetLocalScale({stretched, 1});
    for (int i = 0; i < 3; ++i) {
      Frames();
      Ui::Draw();
      Drawing::Frame();
    }
    return seen.size;
  };
  const glm::vec2 plain = draw({1, 1}, 1), texels = seen.texels;
  EXPECT_GT(plain.x, 20);
  for (const glm::vec2 stretched : {glm::vec2(1.25f, 1), glm::vec2(1, 1.33f), glm::vec2(.75f, 1)}) {
    const glm::vec2 now = draw(stretched, 1) / std::min(stretched.x, stretched.y);
    EXPECT_NEAR(now.x / now.y, plain.x / plain.y, .03f) << stretched.x << " " << stretched.y;
    EXPECT_NEAR(now.y, plain.y, 3) << stretched.x << " " << stretched.y;
  }
  draw({1, 1}, 2);
  EXPECT_NEAR(seen.size.y, plain.y, 2) << "the same size";
  EXPECT_NEAR(seen.texels.y, texels.y * 2, 3) << "with twice as many pixels";
}

TEST_F(Shapes, ACoveringPictureIsCroppedNotStretched) {
  auto seeing = std::make_unique<SeeingGraphics>();
  SeeingGraphics& seen = *seeing;
  Graphics::Use(std::move(seeing));
  Screen::SetDevice(Screen::Size());
  Object* screen = Make(R"(<Panel size="1920 1080"><Image covers="true" size="100 100"/></Panel>)");
  screen->GetInDescendants<Image>()->SetSprite(Picture::Read(
      {"wide.svg",
       R"(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="100"><rect width="200" height="100"/></svg>)"}));
  Frames();
  Ui::Draw();
  Drawing::Frame();
  EXPECT_GT(seen.texels.y, 40);
  EXPECT_NEAR(seen.texels.x, seen.texels.y, 2);
}

TEST_F(Shapes, RotatedPicturesKeepTheirProportionsOnAStretchedScreen) {
  auto seeing = std::make_unique<SeeingGraphics>();
  SeeingGraphics& seen = *seeing;
  Graphics::Use(std::move(seeing));
  Screen::SetDevice(Screen::Size());
  Object* screen = Make(R"(<Panel size="1920 1080"><Image proportions="true" size="100 100"/></Panel>)");
  screen->GetInDescendants<Image>()->SetSprite(Picture::Read(
      {"ring.svg",
       R"(<svg xmlns="http://www.w3.org/2000/svg" width="100" height="100"><circle cx="50" cy="50" r="50"/></svg>)"}));
  screen->SetLocalScale({1.25f, 1, 1});
  const auto& [a, b, c, d] = seen.corners;
  for (const float angle : {0, 20, 45, 90, 130}) {
    for (const float side : {0, 180}) {
      screen->GetInDescendants<Image>()->object().SetLocalAngles({0, side, angle});
      Frames();
      Ui::Draw();
      Drawing::Frame();
      for (const float edge : {glm::distance(a, b), glm::distance(b, c)}) EXPECT_NEAR(edge, 100, 1) << angle;
      EXPECT_NEAR(glm::distance(a, c), glm::distance(b, d), 1) << angle;
    }
  }
}

TEST_F(Shapes, AGradientMayBeginTransparent) {
  auto seeing = std::make_unique<SeeingGraphics>();
  SeeingGraphics& seen = *seeing;
  Graphics::Use(std::move(seeing));
  Screen::SetDevice(Screen::Size());
  Make(R"(<Panel size="1920 1080"><Image size="100 100" colour="#00000000" colourBelow="#000000"/></Panel>)");
  Frames();
  Ui::Draw();
  Drawing::Frame();
  EXPECT_NEAR(seen.size.y, 100, 1);
}
