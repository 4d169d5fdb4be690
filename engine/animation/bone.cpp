#include "bone.h"

namespace engine {

PosedBone::PosedBone(Ref<Object> o) : object(o) {
  if (!o) return;
  at = o->GetRect() ? glm::vec3(o->AnchoredPosition(), o->LocalPosition().z) : o->LocalPosition();
  turn = o->LocalRotation();
  size = o->LocalScale();
}
void PosedBone::Show(const Joint& joint) const {
  if (!object) return;
  const Joint j = Mix({.weight = 1}, {joint.turn, joint.at, joint.size, 1}, joint.weight);
  if (object->GetRect()) object->SetAnchoredPosition(at + j.at);
  else object->SetLocalPosition(at + j.at);
  object->SetLocalRotation(turn * j.turn);
  object->SetLocalScale(size * j.size);
}
}  // namespace engine
