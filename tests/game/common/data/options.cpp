#include <gtest/gtest.h>

#include <filesystem>

#include "engine/app/data_folder.h"
#include "engine/render/gl/graphics.h"
#include "engine/render/gl/window.h"
#include "engine/render/scene/drawing.h"
#include "engine/render/scene/light.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/game_optione.h"
#include "game/common/data/language.h"

struct Options : testing::Test {
  static constexpr const char* file = "Option/GameOption.csv";
  const std::string folder = std::filesystem::temp_directory_path() / ("saltyard-options-" + std::to_string(getpid()));

  void SetUp() override {
    Log::Quiet(true);
    Content::Open(CONTENT_FOLDER);
    DataFolder::Open(folder);
  }
  void TearDown() override {
    DataFolder::Wait();
    std::filesystem::remove_all(folder);
  }
};

// Whatever happened to the file, the game can be played, and the file's valid values are kept.
TEST_F(Options, FileMayBeMissingOldOrBroken) {
  const struct {
    const char* text;
    int language, autoFire;
    float sound;
  } cases[] = {
      {"", 1, 0, .4f},
      {"Language,AutoFire", 1, 0, .4f},
      {"Language,AutoFire\n2,1", 2, 1, .4f},
      {"gameSound,Language,AutoFire\n7,2,x", 2, 0, 1},
      {"gameSound,Language,AutoFire\nnan,99999999999,-", 1, 0, .4f},
      {"gameSound,Language,AutoFire\n0.7, ,1", 1, 0, .4f},
      {"AutoFire,AutoFire,\"\n1,0,0", 1, 1, .4f},
  };
  // All except the two whose defaults depend on the GPU.
  const size_t savedCount = CSVManager::Instance().Table(CSVList::GameOption)->Columns().size() - 2;
  for (auto& c : cases) {
    DataFolder::Write(file, c.text);
    Game_Optione::Load();
    EXPECT_EQ(Game_Optione::LanguageValue, c.language) << c.text;
    EXPECT_EQ(Game_Optione::AutoFireValue, c.autoFire) << c.text;
    EXPECT_EQ(Game_Optione::gameSoundValue, c.sound) << c.text;
    EXPECT_EQ(CsvTable(*DataFolder::Read(file)).Columns().size(), savedCount) << c.text;
  }
  EXPECT_EQ(DataFolder::Read("Option/GameOption.csv.broken"), cases[5].text);  // the last damaged one
}

TEST_F(Options, ExpensiveEffectsAreOffByDefaultWithoutAGraphicsChip) {
  struct NoChip : Graphics {
    NoChip() { isSoftwareRenderer = true; }
  };
  Game_Optione::Load();  // in a headless game, which doesn't know that there is no chip
  Graphics::Use(std::make_unique<NoChip>());
  for (Choice* dear : {&Game_Optione::TexturefillterValue, &Game_Optione::BloomEffectValue}) {
    Game_Optione::Load();
    EXPECT_EQ(*dear, 0);
    *dear = 1;
    Game_Optione::Load();
    EXPECT_EQ(*dear, 1);
  }
  Graphics::Use(nullptr);
}

// A headless game opens a hidden window for screenshots, and then draws as if there was a GPU.
TEST_F(Options, AreAllSavedOnceThereIsAVisibleWindow) {
  Game_Optione::Load();
  for (const bool isVisible : {false, true}) {
    if (!Window::Open("test", isVisible)) GTEST_SKIP() << "no graphics here";
    Game_Optione::AutoFireValue = !isVisible;
    const CsvTable saved(*DataFolder::Read(file));
    EXPECT_EQ(saved.Has("BloomEffect"), isVisible);
    if (isVisible) EXPECT_EQ(saved.At(0).Float("BloomEffect"), Game_Optione::BloomEffectValue.Default());
    Window::Close();
  }
}

TEST_F(Options, AreClampedAndSaved) {
  Game_Optione::gameSoundValue = 1.7f;
  Game_Optione::lobbySoundValue = -1;
  Game_Optione::RadioSundValue = .25f;
  Game_Optione::JoystickModeValue = 2;
  Game_Optione::Load();
  EXPECT_EQ(Game_Optione::gameSoundValue, 1);
  EXPECT_EQ(Game_Optione::lobbySoundValue, 0);
  EXPECT_EQ(Game_Optione::RadioSundValue, .25f);
  EXPECT_EQ(Game_Optione::JoystickModeValue, 2);
  EXPECT_EQ(Game_Optione::CameraSensitivifyValue, .15f);
}

TEST_F(Options, KeepWhatAnotherGameHasChanged) {
  Game_Optione::Load();
  Game_Optione::LanguageValue = 0;
  DataFolder::Write(file, "Language,AutoFire\n2,1");
  Game_Optione::AutoFireValue = 1;
  Game_Optione::AutoFireValue = 0;
  Game_Optione::Load();
  EXPECT_EQ(Game_Optione::LanguageValue, 2);
  EXPECT_EQ(Game_Optione::AutoFireValue, 0);
}

TEST_F(Options, ApplyToDrawing) {
  Light* sun = World::Make("Directional Light")->Add<Light>();
  Bloom* glow = World::Make("Camera")->Add<Bloom>();
  Game_Optione::ShdowEffectValue = 0;
  Game_Optione::BloomEffectValue = 0;
  Game_Optione::TextureQullityValue = 1;
  Game_Optione::TexturefillterValue = 0;
  Game_Optione::DoTexture_Filter_Quilty();
  EXPECT_FALSE(Drawing::shadows || glow->IsEnabled() || Drawing::samples);
  EXPECT_EQ(sun->shadows, Light::Shadows::None);
  EXPECT_EQ(Drawing::textureLimit, 2);
  Game_Optione::ShdowEffectValue = 1;
  Game_Optione::TextureQullityValue = 7;  // invalid, as in a file edited by hand; nothing changes
  Game_Optione::DoTexture_Filter_Quilty();
  EXPECT_EQ(sun->shadows, Light::Shadows::Soft);
  EXPECT_EQ(Drawing::textureLimit, 2);

  const Air* air = World::Make("air")->Add<Air>();
  for (int on : {0, 1}) {
    Game_Optione::fogEffectValue = on;
    Game_Optione::DoFogEffect();
    EXPECT_EQ(air->hasFog, on);
  }
}
