#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/assets/template.h"
#include "engine/audio/audio.h"
#include "engine/core/world.h"

using namespace engine;
namespace fs = std::filesystem;

struct Sounds : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("sounds-" + std::to_string(getpid()));
  void SetUp() override { Audio::Open(Audio::Clock::Game); }
  void TearDown() override {
    EXPECT_TRUE(Faults::All().empty()) << Faults::All()[0];
    fs::remove_all(folder);
  }
  Asset<Sound> Write(const std::string& name, const std::string& text) {
    fs::create_directories(folder / "Sound");
    std::ofstream(folder / "Sound" / (name + ".xml")) << text;
    Content::Open(folder);
    return AssetCache::Load<Sound>("Sound/" + name);
  }
  static void Pass(double seconds) {
    for (double t = 0; t < seconds - 1e-9; t += 1. / 60) World::Frame(1. / 60);
  }
  // How loud the last frame was on each side.
  static glm::vec2 Loudness() {
    const auto heard = Audio::Heard();
    glm::vec2 sum(0);
    for (size_t i = 0; i < heard.size(); ++i) sum[int(i % 2)] += heard[i] * heard[i];
    return glm::sqrt(sum / float(heard.size() / 2));
  }
  static float Loudest(const std::vector<int16_t>& samples, double from, double to) {
    int most = 0;
    for (size_t i = size_t(from * Sound::rate); i < size_t(to * Sound::rate) && i < samples.size(); ++i)
      most = std::max(most, std::abs(int(samples[i])));
    return float(most) / 32768;
  }
};

TEST_F(Sounds, AreMadeFromTheirRecipes) {
  auto tone = Write("Tone", R"(<Sound length="1" loudness="-20"><Sine at=".25" length=".5" pitch="1000"/></Sound>)");
  ASSERT_TRUE(tone);
  EXPECT_EQ(tone->Name(), "Tone");
  EXPECT_EQ(tone->Length(), 1);
  const auto& samples = tone->Samples();
  ASSERT_EQ(samples.size(), size_t(Sound::rate));
  EXPECT_EQ(Loudest(samples, 0, .25), 0);
  EXPECT_NEAR(Loudest(samples, .3, .7), .1f * std::sqrt(2.f), .005f) << "its loudness is what the recipe says";
  EXPECT_EQ(Loudest(samples, .76, 1), 0);
  int rising = 0;
  for (size_t i = size_t(.3 * Sound::rate); i < size_t(.7 * Sound::rate); ++i)
    rising += samples[i - 1] < 0 && samples[i] >= 0;
  EXPECT_NEAR(rising, 400, 1);

  const auto& tune =
      Write("Tune", R"(<Sound length="1"><Notes beat=".25" play="A4 - A5*2"><Square decay=".2"/></Notes></Sound>)")
          ->Samples();
  EXPECT_GT(Loudest(tune, 0, .2), .05f);
  EXPECT_EQ(Loudest(tune, .26, .49), 0);
  EXPECT_GT(Loudest(tune, .5, .7), .05f);
}

TEST_F(Sounds, SayWhatIsWrongWithARecipe) {
  const std::pair<const char*, const char*> cases[] = {
      {"<Sound><Sine/></Sound>", "needs a length"},
      {"<Sound length=\"1\"><Sinus/></Sound>", "no layer \"Sinus\""},
      {"<Sound length=\"1\"><Notes play=\"A4 H2\"/></Sound>", "no note: H2"},
      {"<Sound length=\"1\"><Sine pich=\"2\"/></Sound>", "no \"pich\""},
      {"<Sound length=\"1e9\"/>", "too long"}};
  int number = 0;
  for (auto& [text, error] : cases) {
    ContentErrors::Clear();
    Write("Wrong" + std::to_string(++number), text);
    ASSERT_EQ(ContentErrors::All().size(), 1u) << text;
    EXPECT_NE(ContentErrors::All()[0].find(error), std::string::npos) << ContentErrors::All()[0];
  }
  ContentErrors::Clear();
}

TEST_F(Sounds, PlaySeekAndEndOnGameTime) {
  Object* o = World::Make("o");
  auto* source = o->Add<AudioSource>();
  source->clip = Write("Long", R"(<Sound length="1"><Sine/></Sound>)");
  source->Seek(.4f);
  source->Play();
  Pass(.3);
  EXPECT_TRUE(source->IsPlaying());
  EXPECT_NEAR(source->At(), .7f, .03f);
  source->Seek(.2f);
  source->Play();
  Pass(.7);
  EXPECT_TRUE(source->IsPlaying());
  Pass(.2);
  EXPECT_FALSE(source->IsPlaying());
  source->pitch = 2;
  source->Play();
  Pass(.6);
  EXPECT_FALSE(source->IsPlaying());
  source->loop = true;
  source->Play();
  Pass(3);
  EXPECT_TRUE(source->IsPlaying());
  o->SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(Sounds, ComeFromWhereTheyAre) {
  Object* ear = World::Make("ear");
  ear->Add<AudioListener>();
  Object* o = World::Make("o");
  auto* source = o->Add<AudioSource>();
  source->clip = Write("Hum", R"(<Sound length="2" loops="true"><Sine pitch="600"/></Sound>)");
  source->clip->Samples();
  source->loop = source->positional = source->linear = true;
  source->farthest = 20;
  source->Play();
  auto at = [&](glm::vec3 place) {
    o->SetPosition(place);
    Pass(.1);
    return Loudness();
  };
  const glm::vec2 right = at({5, 0, 0});
  EXPECT_GT(right.y, right.x * 1.5f);
  EXPECT_GT(at({0, 0, 2}).x, at({0, 0, 15}).x * 2);
  EXPECT_LT(at({0, 0, 20.5f}).x, 1e-5f) << "nothing at the greatest distance";
  ear->SetAngles({0, 90, 0});
  const glm::vec2 left = at({0, 0, 5});
  EXPECT_GT(left.x, left.y * 1.5f) << "turned to the right, what was ahead is on the left";
  Audio::SetVolume(0);
  EXPECT_LT(at({0, 0, 2}).x, 1e-5f);
  Audio::SetVolume(1);
}

TEST(SoundContent, HasEverySoundOfTheWeaponTableAndNoErrors) {
  Content::Open(CONTENT_FOLDER);
  for (const std::string& path : Content::List("Sound", {".xml"})) EXPECT_TRUE(AssetCache::Load<Sound>(path)) << path;
  EXPECT_TRUE(ContentErrors::All().empty()) << ContentErrors::All()[0];
  const auto table = AssetCache::Load<TextAsset>("CSV/Weapon");
  ASSERT_TRUE(table);
  std::istringstream lines(table->text);
  std::string line;
  std::getline(lines, line);
  while (std::getline(lines, line)) {
    if (!line.empty() && line.back() == '\r') line.pop_back();
    std::vector<std::string> cells;
    std::istringstream row(line);
    for (std::string cell; std::getline(row, cell, ',');) cells.push_back(cell);
    for (size_t i = 21; i < cells.size(); ++i)
      if (!cells[i].empty()) {
        EXPECT_TRUE(Content::Has("Sound/" + cells[i], {".xml"})) << cells[3] << ": " << cells[i];
      }
  }
}

TEST(SoundContent, MusicAndClicksAreThere) {
  Audio::Open(Audio::Clock::Game);
  Content::Open(CONTENT_FOLDER);
  for (auto [name, plays] :
       {std::pair("NoBundle/BGMTitle", true), {"NoBundle/BGMLobby", true}, {"Effect/ButtonSound", false}}) {
    const auto made = Template::Load(name);
    ASSERT_TRUE(made) << name;
    EXPECT_EQ(made->Make<AudioSource>()->IsPlaying(), plays) << name;
  }
  EXPECT_TRUE(ContentErrors::All().empty()) << ContentErrors::All()[0];
}
