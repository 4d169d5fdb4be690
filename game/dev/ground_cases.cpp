/*
 * Spent cases come from a fixed ring of objects that Created makes inactive, and each Throw takes
 * the next slot, cutting short a case still lying there. Throw looks up the floor height once and
 * starts the flight; Frame then moves a case until it rests and hides it when its time is over.
 */
#include "game/dev/ground_cases.h"

#include "engine/physics/physics.h"

COMPONENT(GroundCases, Component, of, count, ring)

namespace {
constexpr float bounce = .35f, slowest = .5f;
constexpr double lies = 6;  // seconds
}  // namespace

void GroundCases::Created() {
  if (!of) return;
  for (int i = 0; i < count; ++i) {
    Object* o = of->MakeDetached();
    o->SetActive(false);
    o->SetParent(&object());
    cases.push_back({o});
  }
}
void GroundCases::Throw(glm::vec3 from, glm::vec3 velocity) {
  if (cases.empty()) return;
  Case& c = cases[next++ % cases.size()];
  // The case falls to this one height even if it drifts over an edge; with nothing hit within 10
  // metres the floor is put 10 below the start.
  const auto below = Physics::Ray(from, {0, -1, 0}, 10, MaskOf({Layer::Ground, Layer::Wood, Layer::Metal, Layer::Stone}));
  c = {c.object,
       velocity,
       {Random::Between(400, 900), Random::Between(-500, 500), 0},
       below ? below->point.y : from.y - 10,
       Time::now + lies};
  c.object->SetPosition(from);
  c.object->SetActive(true);
}
void GroundCases::Frame() {
  for (Case& c : cases)
    if (c.object->IsActive()) {
      if (!c.rests) Move(c);
      if (c.until <= Time::now) c.object->SetActive(false);
    }
}
void GroundCases::Move(Case& c) {
  const auto seconds = float(Time::frame);
  c.velocity += Physics::gravity * seconds;
  glm::vec3 at = c.object->Position() + c.velocity * seconds;
  c.object->SetRotation(TurnOf(c.spin * seconds) * c.object->Rotation());
  if (at.y < c.ground + .006f) {
    at.y = c.ground + .006f;
    if (c.velocity.y < -2) {
      ring->object().SetPosition(at);
      ring->Play();
    }
    c.velocity *= glm::vec3(.5f, -bounce, .5f);
    c.spin *= .5f;
    // Tested after the bounce: landing at -1.2 leaves .42, under .5, so it rests; landing at -3
    // leaves 1.05 and it hops again.
    c.rests = c.velocity.y < slowest;
    if (c.rests) c.object->SetAngles({0, c.object->Angles().y, 0});
  }
  c.object->SetPosition(at);
}
