/*
 * Updates particles and trails only when they are read: Play just notes the start, and Alive then
 * creates what has fallen due since the last call and removes what is over. Particles keep the
 * values from their birth, from which PositionOf computes the place at a given age, so nothing is
 * moved step by step. Trails gain and lose their points in Points in the same way. Both start
 * empty when enabled.
 */
#include "effects.h"

#include <algorithm>
#include <random>

namespace engine {
COMPONENT(PictureRenderer, Renderer, picture, size, glow, detail)
COMPONENT(ParticleSystem, Renderer, picture, loop, duration, lifetime, rate, burst, speed, spread, reach, vary, gravity,
          drag, size, startColour, endColour, spin, stretch, glow, onGround, Play, Stop, Clear)
COMPONENT(TrailRenderer, Renderer, time, width, glow)

namespace {
constexpr size_t maxParticles = 500;  // per system

float RandomBetween(float min, float max) {  // not the game's random numbers, which must not depend on what is drawn
  static std::minstd_rand numbers(7);
  return min + (max - min) * float(numbers()) / float(numbers.max());
}
}  // namespace

// ---- particles

void ParticleSystem::Enabled() {
  Tracked::Enabled();
  Clear();
  Play();
}
void ParticleSystem::Play() {
  started = filled = Time::now;
  playing = true;
  waiting = burst;
  // With lifetime 1, vary .3, duration 1, burst 10 and rate 20, a looping system gets room for
  // about 10 * 3.3 + 20 * 1.3 + 2 = 61 particles.
  const float longest = lifetime * (1 + vary), bursts = loop && duration > 0 ? 2 + longest / duration : 1;
  const float atOnce = float(burst) * bursts + rate.perSecond * longest + 2;
  particles.reserve(size_t(std::clamp(atOnce, 0.f, float(maxParticles))));  // now, not step by step in later frames
}
void ParticleSystem::Stop() {
  // Creates what is due until now, because Alive no longer fills in the rate once playing is
  // false.
  Alive();
  playing = false;
}
void ParticleSystem::Clear() { particles.clear(); }

void ParticleSystem::Add(double when) {
  if (particles.size() >= maxParticles) return;
  const float scale = object().WorldScale().x;
  // A random direction in a cone around the object's z axis. The root distributes them evenly over its cross-section.
  const float roll = RandomBetween(0, 360), tilt = spread * std::sqrt(RandomBetween(0, 1));
  const glm::quat direction = object().Rotation() * glm::angleAxis(glm::radians(roll), glm::vec3(0, 0, 1)) *
                              glm::angleAxis(glm::radians(tilt), glm::vec3(1, 0, 0));
  const glm::vec3 offset(RandomBetween(-1, 1), RandomBetween(-1, 1), RandomBetween(-1, 1));
  const auto varied = [&](float value) { return value * RandomBetween(1 - vary, 1 + vary); };
  particles.push_back({.born = when,
                       .lifetime = varied(lifetime),
                       .at = object().Position() + offset * reach * scale,
                       .velocity = direction * glm::vec3(0, 0, varied(speed) * scale),
                       .size = varied(1) * scale,
                       .turned = RandomBetween(0, 360),
                       .spin = RandomBetween(-spin, spin)});
}

const std::vector<ParticleSystem::Particle>& ParticleSystem::Alive() {
  const double now = Time::now;
  const auto isOver = [&](const Particle& p) { return now >= p.born + p.lifetime; };
  std::erase_if(particles, isOver);  // first, because the last call may have been long ago
  for (; waiting > 0; --waiting) Add(started);
  if (playing) {
    const double end = loop ? now : std::min(now, started + duration);
    if (rate.perSecond > 0) {
      const double interval = 1 / rate.perSecond;
      const double start = std::max(filled, end - lifetime);  // most born earlier would already be over
      // Since filled is the time of the last particle, no fraction is lost between calls: at rate
      // 10, with filled at 2 and now at 2.25, particles are born at 2.1 and 2.2, and the next is
      // due at 2.3.
      for (double next = start + interval; next <= end; next += interval) Add(filled = next);
    }
    const bool isCycleOver = now > started + duration;
    if (isCycleOver && loop) {
      // Counts from now, so that a long pause gives one burst instead of one for each missed
      // cycle.
      started = now;
      for (int i = 0; i < burst; ++i) Add(now);
    }
    if (isCycleOver && !loop) playing = false;
  }
  // Particles created late can be over already. Callers divide age by lifetime and get less than
  // 1.
  std::erase_if(particles, isOver);
  return particles;
}

glm::vec3 ParticleSystem::PositionOf(const Particle& p, float age) const {
  // With drag 2, a particle has covered .43 seconds' worth of its first speed after 1 second, and
  // approaches .5. Gravity isn't slowed.
  const float seconds = drag > 0 ? (1 - std::exp(-drag * age)) / drag : age;  // for the same path without drag
  return p.at + p.velocity * seconds - glm::vec3(0, gravity * .5f * age * age, 0);
}

// ---- trails

void TrailRenderer::Enabled() {
  Tracked::Enabled();
  points.clear();
}
const std::vector<TrailRenderer::Point>& TrailRenderer::Points() {
  std::erase_if(points, [&](const Point& p) { return Time::now > p.when + time; });
  const glm::vec3 at = object().Position();
  // Adds at most one point per call, and with a width of .1 only after more than 2 centimetres, so
  // a resting object doesn't pile them up.
  if (points.empty() || glm::distance(points.back().at, at) > width * .2f)
    points.push_back({Time::now, at, object().Right()});
  return points;
}
}  // namespace engine
