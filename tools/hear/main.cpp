// Writes sounds of the content as wave files, to be listened to or measured: hear FOLDER NAME...
#include <cstring>
#include <fstream>

#include "engine/audio/sound.h"
#include "engine/core/log.h"

using namespace engine;

static void Write(const Sound& sound, const std::string& file) {
  const auto& samples = sound.Samples();
  const auto bytes = uint32_t(samples.size() * 2), channels = uint32_t(sound.Channels());
  const uint32_t format = 1 | channels << 16, perSecond = Sound::rate * channels * 2, frame = channels * 2 | 16u << 16;
  std::string out = "RIFF";
  auto number = [&](uint32_t n) { out.append(reinterpret_cast<const char*>(&n), 4); };
  number(bytes + 36);
  out += "WAVEfmt ";
  for (uint32_t n : {16u, format, uint32_t(Sound::rate), perSecond, frame}) number(n);
  out += "data";
  number(bytes);
  out.append(reinterpret_cast<const char*>(samples.data()), bytes);
  std::ofstream(file, std::ios::binary) << out;
}

int main(int count, char** arguments) {
  if (count < 3) {
    Log::Line("hear FOLDER NAME...: writes FOLDER/NAME.wav for each sound");
    return 2;
  }
  Content::Open("content");
  for (int i = 2; i < count; ++i) {
    const std::string name = arguments[i];
    auto sound = AssetCache::Load<Sound>("Sound/" + name);
    if (!sound) {
      Log::Line("there is no sound \"{}\"", name);
      return 1;
    }
    Write(*sound, std::string(arguments[1]) + "/" + name + ".wav");
  }
  return ContentErrors::All().empty() ? 0 : 1;
}
