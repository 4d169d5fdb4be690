#include <gtest/gtest.h>

#include "engine/app/showroom.h"
#include "engine/input/devices.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/scene/drawing.h"
#include "engine/ui/ui.h"
#include "game/match/characters/character.h"
#include "game/match/characters/player_camera.h"
#include "offline_game.h"

namespace {
int made = 0;  // number of large texture uploads, which are slow
void Count(glm::ivec2 size) { made += size.x * size.y > 200 * 200; }

struct CountedTexture : Texture {
  explicit CountedTexture(glm::ivec2 s) : Texture(s) {}
  void Update(glm::ivec2, glm::ivec2 part, const void*) override { Count(part); }
};
struct CountingGraphics : Graphics {
  std::shared_ptr<Texture> MakeTexture(glm::ivec2 size, Texture::Format, const void*) override {
    Count(size);
    return std::make_shared<CountedTexture>(size);
  }
};
void Play(int frames) {
  for (int i = 0; i < frames; ++i) {
    Devices::Frame();
    World::Frame(1. / 60);
    Ui::Draw();
    Drawing::Frame();
  }
}
}  // namespace

TEST(Scopes, FirstUseDoesNotStallTheGame) {
  OfflineGame game("ffa_RepairCenter", {.set = {"loadout=210 220 240 250 252 253"}});
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  Graphics::Use(std::make_unique<CountingGraphics>());
  Showroom::Open("ffa_RepairCenter");
  Play(120);
  made = 0;
  Devices::Press(Key::MouseRight, true);
  Play(30);
  EXPECT_TRUE(Character::MyPlayer->_PlayerCamera->isZoom);
  EXPECT_EQ(made, 0);
}
