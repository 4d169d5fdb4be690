#include "tools/sounds/recipe.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

static std::vector<float> Render(const std::string& text) {
  return Recipe::Read({"content/Sound/Test.xml", text})->Render();
}
static float Loudest(const std::vector<float>& samples, double from, double to) {
  float loudest = 0;
  for (size_t i = size_t(from * Recipe::rate); i < size_t(to * Recipe::rate) && i < samples.size(); ++i)
    loudest = std::max(loudest, std::abs(samples[i]));
  return loudest;
}

TEST(Recipes, ProduceTheDescribedSound) {
  const auto tone = Render(R"(<Sound length="1" loudness="-20"><Sine at=".25" length=".5" pitch="1000"/></Sound>)");
  ASSERT_EQ(tone.size(), size_t(Recipe::rate));
  EXPECT_EQ(Loudest(tone, 0, .25), 0);
  EXPECT_NEAR(Loudest(tone, .3, .7), .1f * std::sqrt(2.f), .005f) << "as loud as the recipe says";
  EXPECT_EQ(Loudest(tone, .76, 1), 0);
  int rising = 0;
  for (size_t i = size_t(.3 * Recipe::rate); i < size_t(.7 * Recipe::rate); ++i)
    rising += tone[i - 1] < 0 && tone[i] >= 0;
  EXPECT_NEAR(rising, 400, 1);

  const auto tune =
      Render(R"(<Sound length="1"><Notes beat=".25" play="A4 - A5*2"><Square decay=".2"/></Notes></Sound>)");
  EXPECT_GT(Loudest(tune, 0, .2), .05f);
  EXPECT_EQ(Loudest(tune, .26, .49), 0);
  EXPECT_GT(Loudest(tune, .5, .7), .05f);
}

TEST(Recipes, GiveEachLayerItsOwnNoise) {
  const auto hiss = Render(R"(<Sound length=".1"><Noise/><Noise gain="-1"/></Sound>)");
  EXPECT_GT(Loudest(hiss, 0, .1), .05f) << "the layers cancel each other out";
  EXPECT_TRUE(hiss == Render("<Sound length=\".1\">\n<!-- a comment -->\n<Noise/>\n\n<Noise gain=\"-1\"/></Sound>"))
      << "a comment changes the sound";
}

TEST(Recipes, ReportErrors) {
  const std::pair<const char*, const char*> cases[] = {
      {"<Sound><Sine/></Sound>", "needs a length"},
      {"<Sound length=\"1\"><Sinus/></Sound>", "no layer \"Sinus\""},
      {"<Sound length=\"1\"><Notes play=\"A4 H2\"/></Sound>", "not a note: H2"},
      {"<Sound length=\"1\"><Sine pich=\"2\"/></Sound>", "no \"pich\""},
      {"<Sound length=\"1e9\"/>", "too long"}};
  for (auto& [text, error] : cases) {
    ContentErrors::Clear();
    std::string message;
    try {
      Render(text);
      message = ContentErrors::All().empty() ? "" : ContentErrors::All()[0];
    } catch (const BadContent& wrong) {
      message = wrong.what();
    }
    EXPECT_NE(message.find(error), std::string::npos) << text << ": " << message;
  }
}
