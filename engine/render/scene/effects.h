#pragma once
#include "engine/render/models/renderer.h"
#include "engine/render/pictures/picture.h"

namespace engine {

// A picture in the world: marks on walls, signs, glows. It faces the -z direction of its object, like a screen.
struct PictureRenderer : Tracked<PictureRenderer, Renderer> {
  Asset<Picture> picture;  // null = plain colour
  glm::vec2 size{1};       // in metres
  float glow = 0;          // 1 = adds its light to what is behind
  float detail = 1;        // resolution factor; raise it for sharp shapes that can be large on the screen
};

struct ParticleRate {
  static constexpr float max = 10'000;  // templates with a higher one are wrong
  float perSecond = 0;
};
template <>
struct FieldTypeFor<ParticleRate> : FieldType {
  bool Settable() const override { return true; }
  bool Set(void* field, std::string_view text) const override {
    float rate = 0;
    const bool isValid = FieldTypeOf<float>()->Set(&rate, text) && rate >= 0 && rate <= ParticleRate::max;
    if (isValid) static_cast<ParticleRate*>(field)->perSecond = rate;
    return isValid;
  }
};

// Many short-lived pictures: smoke, sparks, flames. They fly along the object's z axis, and stay in the world when it
// moves.
struct ParticleSystem : Tracked<ParticleSystem, Renderer> {
  Asset<Picture> picture;  // null = a soft dot
  bool loop = false;
  float duration = 1;            // seconds in which particles are created; starts again with `loop`
  float lifetime = 1;            // of each particle, in seconds
  ParticleRate rate;             // of new particles
  int burst = 0;                 // particles created at once, at the beginning
  float speed = 1, spread = 20;  // metres per second; max angle to each side, in degrees
  float reach = 0;               // max distance from the object where they start, on each axis
  float vary = .3f;              // random variation of lifetime, speed and size
  float gravity = 0, drag = 0;   // metres per second squared, downwards; fraction of the speed lost per second
  glm::vec2 size{.1f, .1f};      // at the start and at the end
  Colour startColour, endColour{1, 1, 1, 0};
  float spin = 0;         // max degrees per second, in both directions
  float stretch = 0;      // seconds of its path that each particle covers, for streaks
  float glow = 0;         // 1 = adds its light to what is behind
  bool onGround = false;  // particles are squeezed to stay above the object, so that the ground doesn't cut them off

  void Play();  // restarts, as it does each time when enabled
  void Stop();  // creates no more particles; the others stay until their end
  void Clear();
  void Enabled() override;

  struct Particle {
    double born;
    float lifetime;
    glm::vec3 at, velocity;  // when it was born
    float size, turned, spin;
  };
  const std::vector<Particle>& Alive();  // creates those that are due, and removes old ones
  bool IsOver() const { return particles.empty() && !playing && !waiting; }
  glm::vec3 PositionOf(const Particle& p, float age) const;

 private:
  void Add(double when);
  std::vector<Particle> particles;
  double started = 0, filled = 0;  // all particles due until then were created
  int waiting = 0;  // rest of the burst, created later: the object may still be moved in the frame that starts it
  bool playing = false;
};

// A ribbon along the path of its object: blades, rockets.
struct TrailRenderer : Tracked<TrailRenderer, Renderer> {
  float time = .3f;   // seconds until it has faded
  float width = .1f;  // along the object's x axis, narrower towards the end
  float glow = 0;
  void Enabled() override;

  struct Point {
    double when;
    glm::vec3 at, across;
  };
  const std::vector<Point>& Points();  // newest last

 private:
  std::vector<Point> points;
};

}  // namespace engine
