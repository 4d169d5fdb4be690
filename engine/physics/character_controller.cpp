/*
 * Moves a character by handing its fields to a short-lived Walker and taking back `grounded`,
 * `ground` and the way its feet went. The next Walker starts from these two, so they carry the
 * footing from call to call.
 */
#include "character_controller.h"

#include "space.h"
#include "walker.h"

namespace engine {

// Bullet wants the length between the round ends: radius .4 and height 2 at scale 1 give 1.2. A
// height below the diameter leaves a sphere.
std::shared_ptr<btCollisionShape> CharacterController::MakeShape(glm::vec3 scale) const {
  const float r = radius * std::max(std::abs(scale.x), std::abs(scale.z));
  return std::make_shared<btCapsuleShape>(r, std::max(0.f, height * std::abs(scale.y) - 2 * r));
}
void CharacterController::Disabled() {
  grounded = false;
  Collider::Disabled();
}

void CharacterController::UpdateShape() {
  const glm::vec2 size(radius, height);
  if (std::exchange(currentSize, size) != size) Space::Instance().Reshape(*this);
}

Walker CharacterController::MakeWalker() {
  UpdateShape();
  const glm::vec3 scale = glm::abs(object().WorldScale());
  // The same lower limit as in MakeShape, so the feet are at the bottom even of a sphere.
  const float halfHeight = std::max(height * scale.y / 2, radius * std::max(scale.x, scale.z));
  constexpr float slopeTolerance = .5f;  // degrees; avoids jitter on slopes at the limit
  return {.shape = static_cast<const btConvexShape&>(*impl->shape),
          .self = object(),
          .halfHeight = halfHeight,
          .gap = skinWidth,
          .maxStep = stepOffset,
          .walkable = std::cos(glm::radians(slopeLimit + slopeTolerance)),
          .feet = object().Position() + centre * scale - glm::vec3(0, halfHeight, 0),
          .grounded = grounded,
          .ground = ground};
}
bool CharacterController::CanRise(float by, bool hasBegun, uint32_t layers) {
  if (!impl || by <= 0) return true;
  Walker walker = MakeWalker();
  walker.layers = layers;
  return walker.CanRise(by, hasBegun);
}

void CharacterController::Move(glm::vec3 by) {
  // A NaN or infinite component makes the dot product non-finite too, and the object stays where
  // it is.
  if (!impl || !std::isfinite(glm::dot(by, by))) return;
  Walker walker = MakeWalker();
  const glm::vec3 feetBefore = walker.feet;
  walker.Move(by);
  grounded = walker.grounded;
  ground = walker.ground;
  // Adding only the difference cancels `centre` and the half height.
  object().SetPosition(object().Position() + (walker.feet - feetBefore));

  constexpr double maxWedgedTime = .2;  // seconds; after that, it counts as standing
  // `freeAt` stands still while wedged: last free at 10.0, it counts as grounded after 10.2.
  if (!walker.isWedged) freeAt = Time::now;
  else if (Time::now > freeAt + maxWedgedTime) grounded = true;
}

COMPONENT(CharacterController, Collider, radius, height, skinWidth, stepOffset, slopeLimit)
}  // namespace engine
