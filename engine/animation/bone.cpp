#include "bone.h"

namespace engine {

PosedBone::PosedBone(Ref<Object> o) : object(o) {
  if (!o) return;
  at = o->GetRect() ? glm::vec3(o->AnchoredPosition(), o->LocalPosition().z) : o->LocalPosition();
  turn = o->LocalRotation();
  size = o->LocalScale();
}
void PosedBone::Show(const BonePose& pose) const {
  if (!object) return;
  const BonePose now = Mix({.weight = 1}, {pose.turn, pose.at, pose.size, 1}, pose.weight);
  if (object->GetRect()) object->SetAnchoredPosition(at + now.at);
  else object->SetLocalPosition(at + now.at);
  object->SetLocalRotation(turn * now.turn);
  object->SetLocalScale(size * now.size);
}
}  // namespace engine
