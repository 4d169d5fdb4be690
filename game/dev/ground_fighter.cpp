/*
 * A fighter is driven by the steering fields that the player or a wanderer writes, and each Frame
 * turns them into speed, footsteps and animator values. LateFrame then bends the animated spine
 * towards the aim. Shots are rays that start at the eye and hurt whichever fighter owns the solid
 * they hit. When health runs out, control of the skeleton passes from controller and animator to
 * rigid bodies, and a routine later passes it back and blends out of the lying pose. While down,
 * Frame and LateFrame do no work on movement or pose.
 */
#include "game/dev/ground_fighter.h"

#include "engine/physics/rigid_body.h"
#include "game/dev/proving_ground.h"

COMPONENT(GroundFighter, Component, yaw, weapons, marked, body, name, steps, pain)

namespace {
constexpr float runs = 4.8f, creeps = 1.9f, jumps = 4.6f, climbs = 2.6f;  // metres a second
constexpr float tall = 1.8f, small = 1.2f, eyes = .16f;                   // metres; the eyes lie so much below the top
constexpr double lies = 3.5, staysMarked = 4, healsAfter = 4;             // seconds

constexpr uint32_t stopsBullets =
    MaskOf({Layer::Ground, Layer::Wood, Layer::Metal, Layer::Stone, Layer::Glass, Layer::Sea, Layer::HitBox, Layer::Mine});

float Towards(float from, float to, float step) { return from + std::clamp(to - from, -step, step); }
// Brings an angle into -180 to 180: 270 becomes -90.
float Turned(float degrees) { return std::remainder(degrees, 360.f); }
}  // namespace

void GroundFighter::Created() {
  feet = object().Get<CharacterController>();
  Object& skeleton = body->object();
  spine = skeleton.Find("Bip01 Spine");
  chest = skeleton.Find("Bip01 Spine2");
  hips = skeleton.Find("Bip01 Pelvis");
  hand = skeleton.Find("Bip01 R Grip");
  // Collects the pelvis and everything below it, parents before their children.
  auto gather = [&](auto& self, Object& o) -> void {
    bones.push_back({&o});
    for (Object* c : o.Children()) self(self, *c);
  };
  gather(gather, *hips);
  Take(0);
}
// The eye is 1.64 above the feet when standing and 1.04 when crouched, and glides between them
// with stands.
glm::vec3 GroundFighter::Eye() const { return object().Position() + glm::vec3(0, glm::mix(small, tall, stands) - eyes, 0); }

// ---- moving

void GroundFighter::Frame() {
  const auto seconds = float(Time::frame);
  if (isMarked && Time::now > hurtAt + staysMarked) Mark(false);
  if (seconds <= 0 || down) return;
  // Healing begins 4 seconds after the last hit and gives 12 a second, so from 40 it takes 5 more
  // seconds to be full.
  if (Time::now > hurtAt + healsAfter) health = std::min(100.f, health + 12 * seconds);
  Move(seconds);
  Step(seconds);
  Animate(seconds);
}

void GroundFighter::Move(float seconds) {
  // The factors multiply: running backwards gives 4.8 * .8 = 3.84, and in water 2.3.
  const float length = glm::length(way), fastest = (crouches ? creeps : runs) * (waters ? .6f : 1) * (way.y < -.3f ? .8f : 1);
  const glm::vec2 steered = length > 1 ? way / length : way;
  const glm::vec3 wanted = TurnOf({0, yaw, 0}) * glm::vec3(steered.x, 0, steered.y) * fastest;
  const glm::vec3 lacks = wanted - glm::vec3(velocity.x, 0, velocity.z);
  // The change of speed is limited per frame: from rest to 4.8 takes about .14 seconds on the
  // ground and .69 in the air, so a jump keeps most of its direction.
  const float change = (onGround || ladders ? 34 : 7) * seconds, distance = glm::length(lacks);
  if (distance > 0) velocity += lacks * std::min(1.f, change / distance);

  // On a ladder, forwards means up unless it looks down by more than 40 degrees, which reverses
  // it. Elsewhere a grounded fighter gets a steady -1, which presses the controller onto the floor
  // instead of letting gravity add up.
  if (ladders && (way.y > .1f || !onGround)) velocity.y = way.y * (pitch > 40 ? -climbs : climbs);
  else velocity.y = onGround && velocity.y <= 0 ? -1 : velocity.y + Physics::gravity.y * seconds;

  object().SetAngles({0, yaw, 0});
  // With no steering, no speed left and the stance settled, the controller need not be moved at
  // all.
  const bool rests = onGround && length == 0 && distance < .01f && stands == !crouches;
  if (rests) return;
  stands = Towards(stands, crouches ? 0 : 1, 5 * seconds);
  feet->height = crouches ? small : tall;
  feet->centre = {0, feet->height / 2, 0};
  feet->Move(velocity * seconds);
  // Compares the ground contact before and after the move. Land must run before the fall speed is
  // cleared below, because it records that speed.
  const bool was = std::exchange(onGround, feet->IsGrounded());
  if (onGround && !was) Land();
  if (onGround && velocity.y < 0) velocity.y = 0;
}
void GroundFighter::Land() {
  landed = -velocity.y;
  // Nobody stays on somebody's head.
  const auto below =
      Physics::Ray(object().Position() + glm::vec3(0, .1f, 0), {0, -1, 0}, .4f, MaskOf({Layer::CharacterController, Layer::Mine}));
  if (!below) return;
  const float aside = glm::radians(Random::Between(0, 360));
  // Thrown 3 metres a second in a random direction and 2 upwards. Clearing onGround keeps Move
  // from pressing it down again, and makes the next contact count as a new landing.
  velocity = {std::sin(aside) * 3, 2, std::cos(aside) * 3};
  onGround = false;
}
void GroundFighter::Jump() {
  if (down || !onGround) return;
  // Clearing onGround as well refuses a second jump before the next move.
  velocity.y = jumps;
  onGround = false;
}

// Each step sounds like what it is on.
void GroundFighter::Step(float seconds) {
  const float speed = glm::length(glm::vec2(velocity.x, velocity.z));
  // Adds up the distance walked; at 4.8 a second a stride of 1.7 sounds about every .35 seconds.
  // Standing or in the air the sum is capped at .8, so a new walk starts partway into a stride.
  walked = speed > .5f && (onGround || ladders) ? walked + speed * seconds : std::min(walked, .8f);
  if (walked < (crouches ? 1.1f : 1.7f)) return;
  walked = 0;
  const auto below = Physics::Ray(object().Position() + glm::vec3(0, .5f, 0), {0, -1, 0}, .8f,
                                  MaskOf({Layer::Ground, Layer::Wood, Layer::Metal, Layer::Stone, Layer::Sea}));
  const GroundSurface* surface = below ? ProvingGround::It().effects->SurfaceOf(below->object().Layer()) : nullptr;
  if (!surface || !surface->step) return;
  steps->clip = surface->step;
  steps->pitch = Random::Between(.92f, 1.08f);
  steps->volume = crouches ? .3f : 1;
  steps->Play();
}

void GroundFighter::Entered(const Touch& touch) {
  // These are counts, not flags: where two ladders overlap, leaving one still leaves it on the
  // other.
  ladders += touch.layer == int(Layer::Ladder);
  waters += touch.layer == int(Layer::Sea);
}
void GroundFighter::Left(const Touch& touch) {
  ladders -= touch.layer == int(Layer::Ladder);
  waters -= touch.layer == int(Layer::Sea);
}

// ---- looks

// The legs go where it walks, the chest looks where it aims. Beyond a right angle it walks backwards.
void GroundFighter::Animate(float seconds) {
  const glm::vec3 ahead = glm::inverse(TurnOf({0, yaw, 0})) * glm::vec3(velocity.x, 0, velocity.z);
  const float speed = glm::length(ahead);
  float towards = speed > .4f ? glm::degrees(std::atan2(ahead.x, ahead.z)) : 0, sign = 1;
  // With velocity 150 degrees to the right, the legs turn to -30 and the walk is played in
  // reverse. A pure sidestep of 90 is below the bound of 100, so it stays a forward walk with the
  // legs held at 70.
  if (std::abs(towards) > 100) towards = Turned(towards + 180), sign = -1;
  legs = Towards(legs, std::clamp(towards, -70.f, 70.f), 420 * seconds);
  body->object().SetLocalAngles({0, legs, 0});
  const float pace = crouches ? speed / 3.6f : speed / 4;
  // Pace up to 1 goes into MoveSpeed and what exceeds it into MultiMove: running at 4.8 gives a
  // pace of 1.2, hence 1 and 1.2.
  body->Set("MoveSpeed", sign * std::min(pace, 1.f));
  body->Set("MultiMove", std::max(pace, 1.f));
  body->Set("Height", stands);
  body->Set("Air", !onGround && !ladders && std::abs(velocity.y) > 1.5f);
  body->Set("Ladder", ladders && !onGround);
}
void GroundFighter::LateFrame() {
  if (down) return;
  auto bend = [](Object& o, glm::vec3 by) { o.SetLocalRotation(TurnOf(by) * o.LocalRotation()); };
  // Spine and chest each take back half of the legs' turn, so with legs at 40 they add -20 twice
  // and the chest faces ahead again. The bends multiply onto the present pose, so they count on
  // the animator having set these bones anew; otherwise they would pile up frame by frame.
  bend(*spine, {pitch * .4f, -legs * .5f, 0});
  bend(*chest, {pitch * .5f, -legs * .5f, 0});
  if (rising >= 1) return;
  rising = std::min(1.f, rising + float(Time::frame) / .7f);
  // Eases in and out over .7 seconds: a quarter of the way through, the blend is at about .16. It
  // goes from the stored lying pose to whatever the animator shows now.
  const float part = rising * rising * (3 - 2 * rising);
  for (const Bone& b : bones) {
    b.object->SetLocalPosition(glm::mix(b.at, b.object->LocalPosition(), part));
    b.object->SetLocalRotation(glm::slerp(b.turn, b.object->LocalRotation(), part));
  }
}
void GroundFighter::Act(Deed deed) {
  body->Set("AnimationType", float(deed));
  body->Fire("Trigger");
}

// ---- weapons

void GroundFighter::Take(size_t which) {
  // The weapon already in hand is refused, but only while there is a gun; Rise relies on that to
  // get the same one again.
  if (which >= weapons.size() || !weapons[which] || (gun && which == weapon) || down) return;
  if (gun) World::Destroy(&gun->object());
  weapon = which;
  Object* held = weapons[which]->Make(hand);
  held->SetLayer(hand->Layer(), true);
  gun = held->Get<GroundGun>();
  // A reload under way belongs to the old gun and is dropped; the new one fills its magazine in
  // its own Created.
  reloadedAt = 0;
  fireAt = Time::now + .4;
  body->Set("WeaponType", float(gun->kind));
  Act(Equips);
}
void GroundFighter::Reload() {
  if (down || IsReloading() || gun->rounds == gun->magazine) return;
  reloadedAt = Time::now + gun->reloading;
  gun->rounds = gun->magazine;  // it cannot shoot before it is done
  if (gun->reload && !quiet) gun->reload->Play();
  Act(Reloads);
}
bool GroundFighter::Fire() {
  if (down || Time::now < fireAt || IsReloading()) return false;
  // Pulling on an empty magazine starts the reload and reports that no shot was made.
  if (gun->rounds <= 0) return Reload(), false;
  fireAt = Time::now + gun->interval;
  --gun->rounds;
  if (!quiet) gun->Blast();
  Act(Fires);

  // The root spreads shots evenly over the disc instead of crowding its middle. With a spread of
  // .8 the widest angle is .8 degrees at rest and 1.76 at a speed of 4.8; crouching takes it times
  // .6.
  const float aside = gun->spread * (1 + glm::length(velocity) * .25f) * (crouches ? .6f : 1) * std::sqrt(Random::Between(0, 1));
  // The random roll comes before the tilt by aside, so the bullet can stray to any side of the
  // aim.
  const glm::quat around = TurnOf({pitch, yaw, 0}) * TurnOf({0, 0, Random::Between(0, 360)});
  const glm::vec3 bullet = around * TurnOf({aside, 0, 0}) * glm::vec3(0, 0, 1);
  glm::vec3 from = Eye();
  auto hit = Physics::Ray(from, bullet, 120, stopsBullets);
  while (hit && hit->object().GetAbove<GroundFighter>() == this)  // its own hands are before its eyes
    hit = Physics::Ray(from = hit->point + bullet * .01f, bullet, 120, stopsBullets);
  ProvingGround& ground = ProvingGround::It();
  const glm::vec3 end = hit ? hit->point : from + bullet * 120.f;
  if (!quiet) ground.effects->Trace(gun->muzzle->Position(), end);
  // Set for quiet shots too, so whoever shows them can draw the streak to the right place.
  bulletEnd = end;
  if (!hit) return true;
  ground.effects->Hit(*hit);
  if (Ref<GroundFighter> other = hit->object().GetAbove<GroundFighter>()) {
    const bool head = hit->object().name == "Bip01 Head";
    // A hit on the head counts three times: damage 22 becomes 66.
    other->Hurt(float(gun->damage) * (head ? 3 : 1), bullet * 5.f, hit->object());
  }
  return true;
}

// ---- falling

void GroundFighter::Mark(bool on) {
  isMarked = on;
  body->object().Each<ModelRenderer>([&](ModelRenderer& r) { r.material = on ? marked : nullptr; });
}
// A fighter who survives the hit gets no push. One who falls gets .3 of it on all limbs through
// Fall, then the whole of it on the limb that was hit; one already lying gets just the latter.
void GroundFighter::Hurt(float damage, glm::vec3 push, Object& where) {
  if (!down) {
    health -= damage;
    hurtAt = Time::now;
    if (marked && !isMarked) Mark(true);
    if (health > 0) return;
    pain->Play();
    Fall(push * .3f);
  }
  if (Ref<RigidBody> limb = where.Get<RigidBody>()) limb->velocity += push;
}
void GroundFighter::Fall(glm::vec3 push) {
  if (down) return;
  down = true;
  // Must come before the speeds are given, since until then the limbs are kinematic and follow the
  // animation.
  Loosen(true);
  for (const Bone& b : bones)
    if (Ref<RigidBody> limb = b.object->Get<RigidBody>()) limb->velocity = velocity + push;
  // gun keeps pointing at the dropped weapon until Rise destroys it, so code that reads it while
  // the fighter lies still finds one.
  DropGun();
  Run(LieAndRise());
}
void GroundFighter::DropGun() {  // in a hand that lies it would stick in the ground
  Object& dropped = gun->object();
  const Model& model = *dropped.Get<ModelRenderer>()->model;
  auto* weight = dropped.Add<RigidBody>();
  weight->velocity = velocity;
  weight->angularVelocity = dropped.Forward() * 5.f;  // onto its side
  auto* form = dropped.Add<BoxCollider>();
  form->Enable(false);  // it is measured when it is switched on
  form->centre = model.centre;
  form->size = {.05f, .12f, model.radius * 1.8f};
  form->Enable(true);
}
// Switches between two exclusive states: controller and animator lead and the limb colliders are
// mere triggers, or the limbs are solid bodies and both of those are off.
void GroundFighter::Loosen(bool on) {
  feet->Enable(!on);
  body->Enable(!on);
  Show(name, !on);
  for (const Bone& b : bones) {
    if (Ref<RigidBody> limb = b.object->Get<RigidBody>()) limb->kinematic = !on;
    if (Ref<Collider> form = b.object->Get<Collider>()) form->trigger = !on;
  }
}
Routine GroundFighter::LieAndRise() {
  co_await Seconds(lies);
  Rise();
}
// It gets up where it lies, out of the pose in which it lies.
void GroundFighter::Rise() {
  // Moving the root and body below carries the skeleton along, so the place of the hips is kept
  // here and put back afterwards.
  const glm::vec3 at = hips->Position();
  const glm::quat turn = hips->Rotation();
  const auto below =
      Physics::Ray(at + glm::vec3(0, .3f, 0), {0, -1, 0}, 5, MaskOf({Layer::Ground, Layer::Wood, Layer::Metal, Layer::Stone}));
  object().SetPosition(below ? below->point : at);
  body->object().SetLocalAngles({0, legs = 0, 0});
  hips->SetPosition(at);
  hips->SetRotation(turn);
  // The pose is stored before Loosen switches the animator on again, which would overwrite it.
  for (Bone& b : bones) b = {b.object, b.object->LocalPosition(), b.object->LocalRotation()};
  Loosen(false);
  down = false;
  rising = 0;
  health = 100;
  velocity = {};
  // Both the emptied gun and the cleared down are needed here, or Take would refuse the weapon it
  // had before.
  World::Destroy(&std::exchange(gun, nullptr)->object());
  Take(weapon);
}
