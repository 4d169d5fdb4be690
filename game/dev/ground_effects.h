#pragma once
#include "engine/audio/audio.h"
#include "engine/physics/physics.h"
#include "engine/render/scene/effects.h"
#include "game/engine.h"

// Copies of one template, made in advance. Showing one more takes the oldest, so that a shot costs no memory.
struct GroundPool : Component {
  Asset<Template> of;
  int count = 8;
  float lasts = 1;  // seconds; 0: until it is needed again

  Object& Show(glm::vec3 at, glm::vec3 forward);
  void Created() override;
  void Frame() override;

 private:
  struct Copy {
    Ref<Object> object;
    double until = 0;
  };
  std::vector<Copy> copies;
  size_t next = 0;
};

// What a shot and a step do on solids of one layer.
struct GroundSurface : Component {
  Layer on = Layer::Default;
  Asset<Sound> step;
  Maybe<GroundPool> burst, mark;
};

// Whatever flashes, flies about and stays on the proving ground.
struct GroundEffects : Component {
  std::vector<Ref<GroundSurface>> surfaces;
  Ref<GroundPool> flash, tracer, explosion, smoke, grenade, smokeGrenade;

  void Hit(const RayHit& hit);
  void Trace(glm::vec3 from, glm::vec3 to);
  const GroundSurface* SurfaceOf(int layer) const;
};
