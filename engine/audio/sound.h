#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "engine/assets/asset.h"
#include "mixer.h"

namespace engine {

// A recorded sound, or one that was made from a recipe while building: docs/sounds.md.
class Sound {
 public:
  static constexpr Content::Endings endings = {".wav", ".flac", ".ogg"};
  static constexpr bool opensFiles = true;
  static std::shared_ptr<Sound> Read(const File& file);

  const std::string& Name() const { return name; }              // of its file, without folder and ending
  float Length() const { return float(length) / float(rate); }  // seconds
  int64_t Count() const { return length; }                      // samples on each side
  int Channels() const { return channels; }
  int Rate() const { return rate; }

  // Music, and whatever goes on for more than a few seconds, is read bit by bit while it plays.
  bool IsLong() const { return Length() > 4; }
  std::shared_ptr<const Samples> All();                    // of a short one, kept from now on
  size_t Read(int64_t from, std::span<int16_t> to) const;  // how many there were: fewer at the end

 private:
  struct Reader;
  std::string name;
  int channels = 1, rate = 44100;
  int64_t length = 0;
  std::shared_ptr<Reader> reader;  // none any more: all is there
  std::shared_ptr<Samples> all;
};

}  // namespace engine
