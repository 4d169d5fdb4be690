#pragma once
#include "engine/render/models/renderer.h"
#include "engine/render/pictures/picture.h"

namespace engine {

// A picture standing in the world: marks on walls, signs, glows. It looks along its object's -z, like a screen.
struct PictureRenderer : Live<PictureRenderer, Renderer> {
  Asset<Picture> picture;  // none: plain colour
  glm::vec2 size{1};       // in metres
  float glow = 0;          // 1: adds its light to what is behind
};

// Many short-lived pictures: smoke, sparks, flames. They fly along the object's z and stay in the world when it moves.
struct ParticleSystem : Live<ParticleSystem, Renderer> {
  Asset<Picture> picture;  // none: a soft dot
  bool loop = false;
  float duration = 1;            // makes new ones for so long, again and again when it loops
  float lifetime = 1;            // of each
  float rate = 0;                // new ones in a second
  int burst = 0;                 // at once, at the beginning
  float speed = 1, spread = 20;  // metres in a second, degrees to each side
  float reach = 0;               // they begin within so many metres
  float vary = .3f;              // how different they are in life, speed and size
  float gravity = 0, drag = 0;   // metres in a second squared, down; part of the speed lost in a second
  glm::vec2 size{.1f, .1f};      // at first, at last
  Colour startColour, endColour{1, 1, 1, 0};
  float spin = 0;     // degrees in a second, either way
  float stretch = 0;  // seconds of its way that each covers: streaks
  float glow = 0;     // 1: adds its light to what is behind

  void Play();  // from the beginning, as each time when it is shown
  void Stop();  // no new ones; those that live go on
  void Clear();
  void Enabled() override;

  struct Particle {
    double born;
    float lifetime;
    glm::vec3 at, way;  // at first
    float size, turned, spin;
  };
  const std::vector<Particle>& Alive();  // now
  bool IsOver() const { return particles.empty() && !playing && !waiting; }
  glm::vec3 PositionOf(const Particle& p, float age) const;

 private:
  void Add(double when);
  std::vector<Particle> particles;
  double started = 0, filled = 0;  // all that were due until then have been made
  int waiting = 0;                 // of the burst: whoever starts it may still put it in its place in the same frame
  bool playing = false;
};

// A ribbon along the way that its object has come: blades, rockets.
struct TrailRenderer : Live<TrailRenderer, Renderer> {
  float time = .3f;   // it fades within so many seconds
  float width = .1f;  // across the object's x, narrowing to its end
  float glow = 0;
  void Enabled() override;

  struct Point {
    double when;
    glm::vec3 at, across;
  };
  const std::vector<Point>& Points();  // the newest last

 private:
  std::vector<Point> points;
};

}  // namespace engine
