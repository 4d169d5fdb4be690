#pragma once
#include "engine/audio/audio.h"
#include "game/engine.h"

// Spent cases: they fly out of a weapon, fall, ring and lie for a while.
struct GroundCases : Component {
  Asset<Template> of;
  int count = 24;
  Ref<AudioSource> ring;

  void Throw(glm::vec3 from, glm::vec3 velocity);
  void Created() override;
  void Frame() override;

 private:
  struct Case {
    Ref<Object> object;
    glm::vec3 velocity{0}, spin{0};
    float ground = 0;
    double until = 0;
    bool rests = false;
  };
  void Move(Case& c);
  std::vector<Case> cases;
  size_t next = 0;
};
