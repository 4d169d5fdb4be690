// Renders sounds from their recipes: saltyard_sounds FOLDER FILE... writes FOLDER/FILE for each, as .wav or .ogg.
#include <algorithm>
#include <filesystem>
#include <iostream>

#include <sndfile.hh>

#include "recipe.h"

using namespace engine;

static bool Write(const Recipe& recipe, const std::string& file) {
  const int channels = recipe.stereo ? 2 : 1;
  const std::vector<float> samples = recipe.Render();
  std::filesystem::create_directories(std::filesystem::path(file).parent_path());
  const int format = file.ends_with(".ogg") ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
  SndfileHandle out(file, SFM_WRITE, format, channels, Recipe::rate);
  // One second at a time, because the Vorbis encoder crashes if it gets a whole song at once.
  for (size_t at = 0, count; at < samples.size(); at += count) {
    count = std::min(samples.size() - at, size_t(Recipe::rate));
    if (out.write(samples.data() + at, sf_count_t(count)) != sf_count_t(count)) return false;
  }
  return true;
}

int main(int argc, char** argv) {
  if (argc < 3 || !Content::Open("content")) {
    std::cerr
        << "saltyard_sounds FOLDER FILE...: renders sounds to FOLDER/FILE (.wav or .ogg). Run it in the project's folder.\n";
    return 2;
  }
  for (int i = 2; i < argc; ++i) {
    const std::string name = argv[i], file = std::string(argv[1]) + "/" + name;
    const std::string path = "Sound/" + name.substr(0, name.rfind('.'));
    const auto recipe = AssetCache::Load<Recipe>(path);  // logs errors in the recipe
    if (!recipe || !ContentErrors::All().empty() || !Write(*recipe, file)) {
      std::cerr << file << " could not be rendered\n";
      return 1;
    }
  }
}
