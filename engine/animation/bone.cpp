#include "bone.h"

namespace engine {

PosedBone::PosedBone(Ref<Object> o) : object(o) {
  if (!o) return;
  restPosition = o->GetRect() ? glm::vec3(o->AnchoredPosition(), o->LocalPosition().z) : o->LocalPosition();
  restRotation = o->LocalRotation();
  restScale = o->LocalScale();
}
void PosedBone::Apply(const BonePose& pose) const {
  if (!object) return;
  const BonePose now = Mix({.weight = 1}, {pose.rotation, pose.offset, pose.scale, 1}, pose.weight);
  if (object->GetRect()) object->SetAnchoredPosition(restPosition + now.offset);
  else object->SetLocalPosition(restPosition + now.offset);
  object->SetLocalRotation(restRotation * now.rotation);
  object->SetLocalScale(restScale * now.scale);
}
}  // namespace engine
