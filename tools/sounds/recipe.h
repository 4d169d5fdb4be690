#pragma once
#include <glm/glm.hpp>
#include <string>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/platform/platform.h"

namespace engine {
// A value that can change from one to another while a layer plays.
struct Glide {
  float from = 0, to = 0;
  float At(float part) const;
  explicit operator bool() const { return from > 0; }
};

// One layer of a sound, with its child layers.
struct Layer {
  enum class Kind { Group, Notes, Beat, Sine, Triangle, Saw, Square, Noise, Voice };
  Kind kind = Kind::Group;
  uint32_t seed = 0;  // noise is the same every time

  float at = 0, length = 0;  // seconds; length 0 = as long as the parent
  float gain = 1, pan = 0;
  float attack = .002f, decay = 0, release = .005f;  // seconds; decay: until it has faded out, 0 = never
  Glide pitch{440, 440};                             // Hz; inside Notes, a factor of the note's pitch
  glm::vec2 shake{0}, metal{0};                      // vibrato rate and depth; FM ratio and strength
  Glide low, high;                                   // cut-off frequencies of low-pass and high-pass filter
  float peak = .7f;                                  // resonance of the filters
  float drive = 0;                                   // distortion
  glm::vec2 echo{0}, space{0};                       // delay in seconds and strength; room size and strength

  struct Note {
    float at, length, pitch, gain = 1;
  };
  std::vector<Note> notes;  // Notes, Beat: when the layers inside are played
  std::string text, voice;  // Voice
  float speed = 160;
  std::vector<Layer> inside;
};

// A sound described in XML; see docs/sounds.md.
struct Recipe {
  static constexpr int rate = Platform::speechRate;
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Recipe> Read(const File& file);

  Layer all;
  float loudness = -16;  // dB relative to full scale, of the loudest moment
  bool loops = false;    // the reverberation of the end is carried over to the beginning
  bool stereo = false;

  std::vector<float> Render() const;  // interleaved if stereo
};
}  // namespace engine
