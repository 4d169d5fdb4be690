/*
 * Plays generated tones and measures what comes out of the mixer, then checks that the game's own
 * sound files load. Most tests let game time drive the mixer: Pass runs frames of 1/60 s, and the
 * sound of the last one is examined with Loudness or sample by sample. Three tests reopen Audio on
 * the clock of a device, which SDL's disk driver replaces with a file or a pipe, and there real
 * time matters too. The last tests do without the fixture and read the real content folder.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cmath>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <sndfile.hh>
#include <sstream>

#include "engine/assets/template.h"
#include "engine/audio/speakers.h"
#include "engine/core/world.h"

using namespace engine;
namespace fs = std::filesystem;

struct Sounds : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("sounds-" + std::to_string(getpid()));
  void SetUp() override { Audio::Open(Audio::Clock::Game); }
  void TearDown() override {
    // The message is evaluated only when the check fails, so there is a first fault to show.
    EXPECT_TRUE(Faults::All().empty()) << Faults::All()[0];
    World::Reset();  // removes the listener and the sounds
    fs::remove_all(folder);
  }
  // Writes a mono sine wave of amplitude .3 and loads it like any other asset. The pitch has to
  // stay below 11025 Hz, half the sample rate, to be kept in the file.
  Asset<Sound> Tone(const std::string& name, int seconds, float pitch = 600) {
    constexpr int rate = 22050;
    std::vector<float> samples(size_t(seconds * rate));
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = .3f * std::sin(float(i) * pitch * 6.2831853f / rate);
    fs::create_directories(folder / "Sound");
    // The handle is a temporary, so the file is complete and closed at the end of this statement,
    // before the content is opened.
    SndfileHandle((folder / "Sound" / (name + ".flac")).string(), SFM_WRITE, SF_FORMAT_FLAC | SF_FORMAT_PCM_16, 1, rate)
        .write(samples.data(), sf_count_t(samples.size()));
    Content::Open(folder);
    return AssetCache::Load<Sound>("Sound/" + name);
  }
  static void Pass(double seconds) {
    // The small allowance absorbs rounding in the sum, so .1 s gives 6 frames and not sometimes a
    // seventh.
    for (double t = 0; t < seconds - 1e-9; t += 1. / 60) World::Frame(1. / 60);
  }
  // Loudness of the last frame, left and right.
  static glm::vec2 Loudness() {
    const auto heard = Audio::LastFrame();
    glm::vec2 sum(0);
    for (size_t i = 0; i < heard.size(); ++i) sum[int(i % 2)] += heard[i] * heard[i];
    // This is the root of the mean square for each side. The samples alternate between left and
    // right, so each side has half of them.
    return glm::sqrt(sum / float(heard.size() / 2));
  }
};

TEST_F(Sounds, PlaySeekAndEndOnGameTime) {
  Object* o = World::Make("o");
  auto* source = o->Add<AudioSource>();
  source->clip = Tone("Long", 1);
  source->Seek(.4f);
  source->Play();
  Pass(.3);
  EXPECT_TRUE(source->IsPlaying());
  EXPECT_NEAR(source->At(), .7f, .03f);
  source->Seek(.2f);
  source->Play();
  Pass(.7);
  // Playback went on from .2, not from the start: .7 s later it is at .9 of 1 s, and another .2 s
  // takes it past the end.
  EXPECT_TRUE(source->IsPlaying());
  Pass(.2);
  EXPECT_FALSE(source->IsPlaying());
  source->pitch = 2;
  source->Play();
  // At double pitch the 1 s clip lasts only .5 s.
  Pass(.6);
  EXPECT_FALSE(source->IsPlaying());
  source->loop = true;
  source->Play();
  Pass(3);
  EXPECT_TRUE(source->IsPlaying());
  o->SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(Sounds, MusicLoopsWithoutAGap) {
  Object* o = World::Make("o");
  auto* source = o->Add<AudioSource>();
  source->clip = Tone("Music", 30);
  ASSERT_TRUE(source->clip->IsLong());
  source->loop = true;
  source->Seek(25);
  source->Play();
  for (float at = 25; at < 35; at += .1f) {
    Pass(.1);
    ASSERT_GT(Loudness().x, .05f) << at;
  }
  // Adding .1f repeatedly stays just under 35 after 100 rounds, so the loop runs 101 times: 25 +
  // 10.1 - 30 = 5.1.
  EXPECT_NEAR(source->At(), 5.1f, .02f);
  source->loop = false;
  source->Seek(29);
  // Switching off loop takes effect while playing: from 29 the sound reaches 29.9 and then ends at
  // 30.
  Pass(.9);
  EXPECT_TRUE(source->IsPlaying());
  Pass(.2);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(Sounds, DoNotClick) {
  auto* source = World::Make("o")->Add<AudioSource>();
  source->clip = Tone("Deep", 2, 100);
  float last = 0, sharpest = 0;
  // Returns the largest jump between neighbouring samples on the left during 6 frames, and starts
  // anew for the next call. The last sample is kept between calls, so a jump right at the change
  // is caught.
  const auto listen = [&] {
    for (int frame = 0; frame < 6; ++frame) {
      Pass(1. / 60);
      const auto heard = Audio::LastFrame();
      for (size_t i = 0; i < heard.size(); i += 2) {
        sharpest = std::max(sharpest, std::abs(heard[i] - last));
        last = heard[i];
      }
    }
    return std::exchange(sharpest, 0);
  };
  source->Play();
  EXPECT_GT(listen(), .001f);
  source->volume = .3f;
  EXPECT_LT(listen(), .003f) << "after lowering the volume";
  source->volume = 1;
  // About .2 s have been played, 20 whole waves of 100 Hz, where the tone is near zero. The new
  // place is 50.25 waves in, at a peak, so a bare seek would jump as far as it can.
  source->Seek(.5025f);
  EXPECT_LT(listen(), .003f) << "after seeking";
  source->Stop();
  EXPECT_LT(listen(), .003f) << "stopped in the middle";
}

// A headset is plugged in after the start, unplugged, and replaced by another one. Each is simulated by a pipe.
TEST_F(Sounds, ContinueOnTheNextDevice) {
  auto* music = World::Make("music")->Add<AudioSource>();
  music->clip = Tone("Music", 30);
  const std::string pipe = folder / "headset";
  // Closing the reading end makes the next write to the pipe raise this signal, which would end
  // the process.
  signal(SIGPIPE, SIG_IGN);
  setenv("SDL_AUDIODRIVER", "disk", true);
  setenv("SDL_DISKAUDIOFILE", pipe.c_str(), true);
  // A directory under this name makes opening it as a file fail, so the game starts with no usable
  // device.
  fs::create_directories(pipe);  // can't be opened
  Audio::Open(Audio::Clock::Device);
  music->Play();
  // The position must move on even though no device takes the sound.
  for (int i = 0; i < 1000 && !(music->At() > 0); ++i) {
    Pass(1. / 60);
    usleep(1000);
  }
  for (int headset = 0; headset < 2; ++headset) {
    const float before = music->At();
    fs::remove(pipe);
    ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
    // Opened this way, the reading end does not wait for a writer. The engine must find the new
    // pipe by itself and begin writing.
    const int end = open(pipe.c_str(), O_RDONLY | O_NONBLOCK);
    float loudest = 0;
    for (int i = 0; i < 5000 && loudest < .1f; ++i) {
      Pass(1. / 60);
      std::array<float, 1024> heard{};
      // A read gives 0 while nobody has the pipe open for writing and -1 while it is empty; in
      // both cases we wait a little and try again.
      if (read(end, heard.data(), sizeof heard) > 0) loudest = *std::max_element(heard.begin(), heard.end());
      else usleep(1000);
    }
    EXPECT_GT(loudest, .1f) << headset;
    EXPECT_GT(music->At(), before);
    close(end);
  }
}

// The device ends sounds at any moment, and others take their place.
TEST_F(Sounds, MayEndWhileOthersBegin) {
  const auto clip = Tone("Shot", 1);
  std::vector<AudioSource*> shots;
  for (int i = 0; i < 100; ++i) {
    shots.push_back(World::Make("shot")->Add<AudioSource>());
    shots.back()->clip = clip;
    // The 1 s clip lasts .1 s at this pitch, so shots keep ending and being started again
    // throughout the loop.
    shots.back()->pitch = 10;
    shots.back()->volume = .001f;
  }
  setenv("SDL_AUDIODRIVER", "disk", true);
  setenv("SDL_DISKAUDIOFILE", "/dev/null", true);
  // Without a delay between its writes the device runs far ahead of real time, and sounds end at
  // any point of a frame.
  setenv("SDL_DISKAUDIODELAY", "0", true);
  Audio::Open(Audio::Clock::Device);
  for (int frame = 0; frame < 5000; ++frame) {
    for (AudioSource* shot : shots)
      if (!shot->IsPlaying()) shot->Play();
    World::Frame(1. / 60);
    for (AudioSource* shot : shots) ASSERT_GE(shot->At(), 0);
  }
}

// Otherwise all shots fired meanwhile would be heard at once afterwards.
TEST_F(Sounds, EndWhileTheGameIsHidden) {
  auto* shot = World::Make("shot")->Add<AudioSource>();
  shot->clip = Tone("Shot", 1);
  setenv("SDL_AUDIODRIVER", "disk", true);
  setenv("SDL_DISKAUDIOFILE", (folder / "heard").c_str(), true);
  Application::paused(true);
  Audio::Open(Audio::Clock::Device);
  shot->Play();
  // The shot has to end although the game is paused; the number of rounds limits the wait if it
  // does not.
  for (int i = 0; i < 1000 && shot->IsPlaying(); ++i) {
    Pass(1. / 60);
    usleep(1000);
  }
  EXPECT_FALSE(shot->IsPlaying());
  // The pause belongs to the whole application, so it is taken back for the tests that follow.
  Application::paused(false);
}

TEST_F(Sounds, AreLimitedWhenTooManyPlay) {
  Object* all = World::Make("all");
  const auto clip = Tone("Roar", 2);
  AudioSource* one = World::Make("one", all)->Add<AudioSource>();
  one->clip = clip;
  one->Play();
  Pass(.1);
  const float alone = Loudness().x;
  one->volume = 2;
  Pass(.1);
  EXPECT_NEAR(Loudness().x, alone * 2, alone * .1f) << "a single sound may be amplified";
  for (int i = 0; i < 30; ++i) {
    AudioSource* more = World::Make("more", all)->Add<AudioSource>();
    more->clip = clip;
    more->Play();
  }
  Pass(.1);
  const auto heard = Audio::LastFrame();
  // Unlimited, the sum would be 32 times a single tone, 2 from the first source and 30 from the
  // others, far above the largest sample value of 1.
  EXPECT_LE(*std::max_element(heard.begin(), heard.end()), 1);
  EXPECT_GT(Loudness().x, alone * 4);
  World::Destroy(all);
}

TEST_F(Sounds, ArePositional) {
  Object* ear = World::Make("ear");
  ear->Add<AudioListener>();
  Object* o = World::Make("o");
  auto* source = o->Add<AudioSource>();
  source->clip = Tone("Hum", 2);
  source->loop = source->positional = source->linear = true;
  source->maxDistance = 20;
  source->Play();
  // Six frames pass after the move and only the last is measured, so the change itself is not part
  // of the reading.
  auto at = [&](glm::vec3 place) {
    o->SetPosition(place);
    Pass(.1);
    return Loudness();
  };
  const glm::vec2 right = at({5, 0, 0});
  EXPECT_GT(right.y, right.x * 1.5f);
  // With a linear fall to nothing at 20, roughly .9 of the loudness is left at 2 and a quarter at
  // 15, well over twice the difference.
  EXPECT_GT(at({0, 0, 2}).x, at({0, 0, 15}).x * 2);
  EXPECT_LT(at({0, 0, 20.5f}).x, 1e-5f) << "silent at the greatest distance";
  ear->SetAngles({0, 90, 0});
  const glm::vec2 left = at({0, 0, 5});
  EXPECT_GT(left.x, left.y * 1.5f) << "turned to the right, what was ahead is on the left";
  Audio::SetVolume(0);
  EXPECT_LT(at({0, 0, 2}).x, 1e-5f);
  // The volume applies to all sounds and does not go away with the objects of this test.
  Audio::SetVolume(1);
}

TEST_F(Sounds, AreMuffledFromFarAway) {
  World::Make("ear")->Add<AudioListener>();
  // Returns the share of the loudness near the ear that is left at half the greatest distance.
  const auto kept = [&](const char* name, float pitch) {
    Object* o = World::Make(name);
    auto* source = o->Add<AudioSource>();
    source->clip = Tone(name, 1, pitch);
    source->positional = source->linear = true;
    source->maxDistance = 80;
    source->Play();
    const auto at = [&](float distance) {
      o->SetPosition({0, 0, distance});
      Pass(.1);
      return Loudness().x;
    };
    const float near = at(1), part = at(40) / near;
    // Otherwise the first tone would still be heard while the second is measured.
    source->Stop();
    return part;
  };
  // Distance alone leaves half of the loudness at 40 of 80. The low tone keeps just that, while
  // the high one must lose much more.
  EXPECT_NEAR(kept("Deep", 300), .5f, .05f);
  EXPECT_LT(kept("Bright", 7000), .2f);
}

TEST_F(Sounds, DamagedFilesAreReported) {
  fs::create_directories(folder / "Sound");
  std::ofstream(folder / "Sound/Rubbish.wav") << "RIFFrubbish";
  Content::Open(folder);
  EXPECT_FALSE(AssetCache::Load<Sound>("Sound/Rubbish"));
  ASSERT_EQ(ContentErrors::All().size(), 1u);
  EXPECT_NE(ContentErrors::All()[0].find("Rubbish.wav"), std::string::npos);
  // The error was expected, and it must not count against a later test that wants the list empty.
  ContentErrors::Clear();
}

TEST(SoundContent, HasEverySoundOfTheWeaponTableAndNoErrors) {
  Content::Open(CONTENT_FOLDER);
  for (const std::string& path : Content::List("Sound", {".xml"})) EXPECT_TRUE(AssetCache::Load<Sound>(path)) << path;
  EXPECT_TRUE(ContentErrors::All().empty()) << ContentErrors::All()[0];
  const auto table = AssetCache::Load<TextAsset>("CSV/Weapon");
  ASSERT_TRUE(table);
  std::istringstream lines(table->text);
  std::string line;
  // The first line holds the headings and is skipped.
  std::getline(lines, line);
  while (std::getline(lines, line)) {
    if (!line.empty() && line.back() == '\r') line.pop_back();
    std::vector<std::string> cells;
    std::istringstream row(line);
    for (std::string cell; std::getline(row, cell, ',');) cells.push_back(cell);
    // The names of sounds begin in the 22nd column. A row shorter than that is passed over, so
    // cells[3] exists wherever the message uses it.
    for (size_t i = 21; i < cells.size(); ++i)
      if (!cells[i].empty()) {
        EXPECT_TRUE(Content::Has("Sound/" + cells[i], Sound::endings)) << cells[3] << ": " << cells[i];
      }
  }
}

TEST(SoundContent, HasMusicAndButtonSounds) {
  Audio::Open(Audio::Clock::Game);
  Content::Open(CONTENT_FOLDER);
  // Spelling out the first pair gives the list its type; the others are converted to it.
  for (auto [name, plays] :
       {std::pair("NoBundle/BGMTitle", true), {"NoBundle/BGMLobby", true}, {"Effect/ButtonSound", false}}) {
    const auto made = Template::Load(name);
    ASSERT_TRUE(made) << name;
    // No frame has run since the object was made, so music must start on being made, while the
    // button's sound waits to be played.
    EXPECT_EQ(made->Make<AudioSource>()->IsPlaying(), plays) << name;
  }
  EXPECT_TRUE(ContentErrors::All().empty()) << ContentErrors::All()[0];
}
