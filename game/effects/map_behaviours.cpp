#include "game/effects/map_behaviours.h"

#include "engine/render/models/renderer.h"
#include "engine/render/scene/camera.h"

COMPONENT(RotateObject, Component, rotateAngle, axis)
COMPONENT(Rotateobject, Component, speed)
COMPONENT(MapEffectManager, Component, fCheckDistance, fCheckTime)
COMPONENT(SimpleBillboard, Component, fCycleTime)

void RotateObject::Frame() {
  if (axis == glm::vec3(0)) return;
  const float angle = glm::radians(rotateAngle * float(Time::frame));
  object().SetRotation(glm::angleAxis(angle, glm::normalize(axis)) * object().Rotation());
}
void Rotateobject::Frame() {
  object().SetLocalRotation(object().LocalRotation() * TurnOf({0, speed * float(Time::frame), 0}));
}

void MapEffectManager::Frame() {
  fDecreaseTime -= float(Time::frame);
  const Ref<Camera> eyes = Camera::Main();
  if (fDecreaseTime > 0 || !eyes) return;
  fDecreaseTime = fCheckTime;
  const bool isNear = glm::distance(object().Position(), eyes->object().Position()) <= fCheckDistance;
  object().Each<Renderer>([isNear](Renderer& r) { r.Enable(isNear); });
}

void SimpleBillboard::Frame() {
  fFlickerAddTime += Time::frame;
  if (fFlickerAddTime < fCycleTime) return;
  fFlickerAddTime = 0;
  object().Each<Renderer>([](Renderer& r) { r.Enable(!r.IsEnabled()); });
}
