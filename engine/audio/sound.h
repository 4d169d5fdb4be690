#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/assets/asset.h"

namespace engine {
struct Recipe;

// A sound written as a recipe, docs/sounds.md says how. Its length is known at once; its samples are made when it is
// first needed.
class Sound {
 public:
  static constexpr Content::Endings endings = {".xml"};
  static constexpr int rate = 44100;
  static std::shared_ptr<Sound> Read(const File& file);

  const std::string& Name() const { return name; }  // of its file, without folder and ending
  float Length() const { return length; }           // seconds
  int Channels() const { return channels; }
  bool IsMade() const;
  void Make() const;                            // beside the game
  const std::vector<int16_t>& Samples() const;  // waits until it is

 private:
  struct Made;
  std::string name;
  float length = 0;
  int channels = 1;
  std::shared_ptr<Made> made;
};

}  // namespace engine
