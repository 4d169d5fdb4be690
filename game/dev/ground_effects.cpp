/*
 * Bullet hits and streaks are shown with pooled objects. Hit takes the layer of the solid it
 * struck, looks up the matching surface and shows that surface's burst and mark, while Trace
 * stretches a streak along the shot. Both go through Show, which restarts the next copy in the
 * ring, and the pool's Frame hides copies whose time is over.
 */
#include "game/dev/ground_effects.h"

COMPONENT(GroundPool, Component, of, count, lasts)
COMPONENT(GroundSurface, Component, on, step, burst, mark)
COMPONENT(GroundEffects, Component, surfaces, flash, tracer, explosion, smoke, grenade, smokeGrenade)

void GroundPool::Created() {
  if (!of) return;
  for (int i = 0; i < count; ++i) {
    Object* o = of->MakeDetached();
    o->SetParent(&object());
    o->SetActive(false);  // after it was seen once: what it needs is there
    copies.push_back({o});
  }
}
Object& GroundPool::Show(glm::vec3 at, glm::vec3 forward) {
  if (copies.empty()) ThrowMissing("a pool without a template");
  Copy& copy = copies[next++ % copies.size()];
  // Time never reaches HUGE_VAL, so with lasts at 0 Frame leaves the copy visible until the ring
  // comes round to it.
  copy.until = lasts > 0 ? Time::now + lasts : HUGE_VAL;
  copy.object->SetActive(false);  // shown again, it begins anew
  copy.object->SetPosition(at);
  copy.object->SetForward(forward);
  copy.object->SetActive(true);
  return *copy.object;
}
void GroundPool::Frame() {
  for (Copy& copy : copies)
    if (copy.until <= Time::now && copy.object->IsActive()) copy.object->SetActive(false);
}

const GroundSurface* GroundEffects::SurfaceOf(int layer) const {
  for (const Ref<GroundSurface>& s : surfaces)
    if (int(s->on) == layer) return s;
  return nullptr;
}
void GroundEffects::Hit(const RayHit& hit) {
  const GroundSurface* surface = SurfaceOf(hit.object().Layer());
  if (!surface) return;
  if (surface->burst) surface->burst->Show(hit.point, hit.normal);
  if (!surface->mark) return;
  Object& mark = surface->mark->Show(hit.point, hit.normal);
  // Multiplied from the right, the turn is about the mark's own z, so it still faces along the
  // normal.
  mark.SetRotation(mark.Rotation() * TurnOf({0, 0, Random::Between(0, 360)}));
}

// The streak ends where the bullet did.
void GroundEffects::Trace(glm::vec3 from, glm::vec3 to) {
  const float way = glm::distance(from, to);
  if (way < 4) return;
  Object& o = tracer->Show(from, to - from);
  if (Ref<ParticleSystem> streak = o.Get<ParticleSystem>()) {
    // A way of 60 at speed 120 gives .5 seconds. Show has already activated the system, so it is
    // cleared and played again with the new lifetime.
    streak->lifetime = way / streak->speed;
    streak->Clear();
    streak->Play();
  }
}
