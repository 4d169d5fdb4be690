#pragma once
#include <glm/glm.hpp>
#include <string>
#include <vector>

#include "engine/assets/asset.h"
#include "engine/platform/platform.h"

namespace engine {
// A value that may glide from one to another while a layer sounds.
struct Glide {
  float from = 0, to = 0;
  float At(float part) const;
  explicit operator bool() const { return from > 0; }
};

// One layer of a sound, with all that lies inside it.
struct Layer {
  enum class Kind { Group, Notes, Beat, Sine, Triangle, Saw, Square, Noise, Voice };
  Kind kind = Kind::Group;
  uint32_t seed = 0;  // noise is the same every time

  float at = 0, length = 0;  // seconds; no length: as long as what is around it
  float gain = 1, pan = 0;
  float attack = .002f, decay = 0, release = .005f;  // decay: after this time it has fallen away
  Glide pitch{440, 440};                             // inside Notes: times that of the note
  glm::vec2 shake{0}, metal{0};  // times a second and how far; ratio and strength of a second tone that bends the first
  Glide low, high;               // nothing above, nothing below
  float peak = .7f;              // how much the filters stress their edge
  float drive = 0;               // roughness
  glm::vec2 echo{0}, space{0};   // seconds and part; size and part

  struct Note {
    float at, length, pitch, gain = 1;
  };
  std::vector<Note> notes;  // Notes, Beat: when the layers inside are played
  std::string text, voice;  // Voice
  float speed = 160;
  std::vector<Layer> inside;
};

// A sound written as text; docs/sounds.md says how.
struct Recipe {
  static constexpr int rate = Platform::speechRate;
  static constexpr Content::Endings endings = {".xml"};
  static std::shared_ptr<Recipe> Read(const File& file);

  Layer all;
  float loudness = -16;  // of its loudest moment, in decibels below the most there is
  bool loops = false;    // what rings on at the end is heard at the beginning
  bool stereo = false;

  std::vector<float> Render() const;  // stereo: left and right by turns
};
}  // namespace engine
