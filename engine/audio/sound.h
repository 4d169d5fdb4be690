#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset.h"

namespace engine {

// A recorded sound, or one that was made from a recipe while building: docs/sounds.md.
class Sound {
 public:
  static constexpr Content::Endings endings = {".wav", ".flac", ".ogg"};
  static std::shared_ptr<Sound> Read(const File& file);

  const std::string& Name() const { return name; }  // of its file, without folder and ending
  float Length() const;                             // seconds
  int Channels() const { return channels; }
  int Rate() const { return rate; }
  const std::vector<int16_t>& Samples() const { return samples; }  // left and right by turns

 private:
  std::string name;
  int channels = 1, rate = 44100;
  std::vector<int16_t> samples;
};

}  // namespace engine
