// Makes the sounds of the content from their recipes: saltyard_sounds FOLDER NAME... writes FOLDER/NAME.wav for each.
#include <filesystem>
#include <iostream>

#include <sndfile.hh>

#include "recipe.h"

using namespace engine;

static bool Write(const Recipe& recipe, const std::string& file) {
  const int channels = recipe.stereo ? 2 : 1;
  const std::vector<float> samples = recipe.Render();
  std::filesystem::create_directories(std::filesystem::path(file).parent_path());
  SndfileHandle out(file, SFM_WRITE, SF_FORMAT_WAV | SF_FORMAT_PCM_16, channels, Recipe::rate);
  return out.write(samples.data(), sf_count_t(samples.size())) == sf_count_t(samples.size());
}

int main(int count, char** arguments) {
  if (count < 3 || !Content::Open("content")) {
    std::cerr << "saltyard_sounds FOLDER NAME...: writes FOLDER/NAME.wav, in the project's folder\n";
    return 2;
  }
  for (int i = 2; i < count; ++i) {
    const std::string name = arguments[i], file = std::string(arguments[1]) + "/" + name + ".wav";
    const auto recipe = AssetCache::Load<Recipe>("Sound/" + name);  // says what is wrong with it
    if (!recipe || !ContentErrors::All().empty() || !Write(*recipe, file)) {
      std::cerr << file << " could not be made\n";
      return 1;
    }
  }
}
