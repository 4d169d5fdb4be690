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
  static constexpr bool opensFiles = true;
  static std::shared_ptr<Sound> Read(const File& file);

  const std::string& Name() const { return name; }              // of its file, without folder and ending
  float Length() const { return float(length) / float(rate); }  // seconds
  int Channels() const { return channels; }
  int Rate() const { return rate; }

  // Music, and whatever goes on for more than a few seconds, is read bit by bit while it plays.
  bool IsLong() const { return Length() > 4; }
  std::vector<int16_t> Samples();                           // all of a short one, left and right by turns, read now
  void Read(int64_t from, std::vector<int16_t>& to) const;  // fills it, or makes it shorter at the end

 private:
  struct Reader;
  File file;
  std::string name;
  int channels = 1, rate = 44100;
  int64_t length = 0;  // samples on each side
  std::shared_ptr<Reader> reader;
};

}  // namespace engine
