/*
 * Turns the shooter's position into one of eight marks around the crosshair and blinks that mark
 * for one second.
 */
#include "game/match/hud/hurt_from_ui.h"

#include "game/match/characters/character.h"

COMPONENT(HurtFromUI, Component, marks)

void HurtFromUI::ShowWhereFrom(const Character& shooter) {
  const Object& me = Character::MyPlayer->object();
  // The inverse rotation turns the offset into the player's own axes, with z ahead and negative x
  // to the left.
  const glm::vec3 direction = glm::inverse(me.Rotation()) * (shooter.object().Position() - me.Position());
  const float angle = std::abs(std::atan2(direction.x, direction.z));  // 0 = in front
  SetAttakedPos(angle / glm::pi<float>(), direction.x < 0);
}
void HurtFromUI::SetAttakedPos(float angle, bool isLeft) {
  if (!(angle >= 0)) return;                                    // NaN: no direction
  const size_t index = size_t(std::min(angle, 1.f) * 4 + .5f);  // 0 = in front, 4 = behind
  // Directly left is angle 0.5, so index 2 is mirrored to 6; the remainder turns 8 back into 0.
  Run(Blink(isLeft ? (8 - index) % 8 : index));
}
void HurtFromUI::Disabled() {
  for (const Ref<Object>& mark : marks) Hide(mark);
}
Routine HurtFromUI::Blink(size_t direction) {
  for (int i = 0; i < 5; ++i) {
    Show(marks[direction]);
    co_await Seconds(.1);
    Hide(marks[direction]);
    co_await Seconds(.1);
  }
}
