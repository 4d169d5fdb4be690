// Repeated flashes must not brighten much of the picture, as they could trigger epileptic seizures.
#include <gtest/gtest.h>

#include "engine/app/scenes.h"
#include "engine/input/devices.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/scene/drawing.h"
#include "game/match/characters/character.h"
#include "game/match/controls/input_manager.h"
#include "offline_game.h"

namespace {
void Go(double seconds) {
  for (double end = Time::now + seconds; Time::now < end;) {
    Devices::Frame();
    World::Frame(1 / 60.);
  }
}
std::vector<float> Lights() {  // relative luminance of each pixel
  Drawing::Frame();
  std::vector<float> out;
  for (const glm::u8vec4 p : Graphics::Get().Read())
    out.push_back(glm::dot(glm::pow(glm::vec3(p) / 255.f, glm::vec3(2.2f)), glm::vec3(.2126f, .7152f, .0722f)));
  return out;
}
}  // namespace

TEST(Flashes, OfShotsDoNotBrightenADarkRoom) {
  const OfflineGame game("ffa_Desert", {.size = {320, 180}});
  if (!Window::Open("test", false)) GTEST_SKIP() << "no graphics here";
  Scenes::Show("ffa_Desert");
  for (int i = 0; i < 20 && (!Character::MyPlayer || InputBlock::All || InputBlock::Fire); ++i) Go(.5);
  Character::MyPlayer->SetPosition({22.9f, .1f, 12.6f}, {0, 307, 0});
  Go(1);
  Devices::Press(Key::MouseLeft, true);
  constexpr float flash = .1f;  // fraction of white that counts as a flash if it covers a quarter of the picture
  size_t shots = 0;
  std::vector<float> before = Lights();
  for (int frame = 0; frame < 24; ++frame) {
    Go(1 / 60.);
    const std::vector<float> now = Lights();
    size_t brighter = 0;
    for (size_t i = 0; i < now.size(); ++i) brighter += now[i] - before[i] > flash;
    EXPECT_LT(brighter * 4, now.size()) << "frame " << frame;
    shots += brighter * 200 > now.size();  // the muzzle flash itself
    before = now;
  }
  Devices::Press(Key::MouseLeft, false);
  EXPECT_GT(shots, 1u);
}
