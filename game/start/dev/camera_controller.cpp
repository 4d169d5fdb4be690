#include "game/start/dev/camera_controller.h"

#include "engine/render/scene/camera.h"
#include "engine/ui/canvas.h"

COMPONENT(CameraController, Widget, markers, piovtY)

namespace {
constexpr float minDistance = 2, maxDistance = 7, zoomStep = .2f;
constexpr float turnSpeed = .3f, minPitch = -15, maxPitch = 90;  // degrees per pixel; degrees
constexpr float smoothing = .3f;                                 // seconds
constexpr int noFinger = -2;
}  // namespace

void CameraController::Started() {
  Object& camera = Camera::Main()->object();
  angles = targetAngles = glm::vec2(camera.Angles());
  body = camera.Add<CharacterController>();
  body->radius = .5f;
  body->height = .5f;
  for (auto& marker : markers) Hide(marker);
}

CameraController::Finger* CameraController::Find(int id) {
  for (Finger& f : fingers)
    if (f.id == id) return &f;
  return nullptr;
}
void CameraController::Pointer(Act act, const EventArguments& touched) {
  Finger* finger = Find(touched.finger);
  if (act == Act::Down && !finger) finger = Find(noFinger);
  if (!finger) return;
  Object& marker = *markers[size_t(finger - fingers.data())];
  if (act == Act::Down) {
    *finger = {touched.finger, touched.at};
    if (const auto point = Canvas::ToLocal(object(), touched.at)) marker.SetAnchoredPosition(*point);
    marker.SetActive(true);
    Log::Line("bd={} pointerDrown={:.0f} {:.0f}", touched.finger, touched.at.x, touched.at.y);
  } else if (act == Act::Drag) {
    Drag(*finger, touched.at);
  } else if (act == Act::Up || act == Act::DragEnd) {
    finger->id = noFinger;
    marker.SetActive(false);
    Log::Line("pointerUp={:.0f} {:.0f}", touched.at.x, touched.at.y);
  }
}
void CameraController::Drag(Finger& finger, glm::vec2 to) {
  auto fingerDistance = [&] { return std::abs(fingers[0].at.x - fingers[1].at.x); };
  const float before = fingerDistance();
  const glm::vec2 by = to - std::exchange(finger.at, to);
  if (Find(noFinger)) {  // one finger turns
    targetAngles.y += by.x * turnSpeed;
    targetAngles.x = ClampAngle(targetAngles.x - by.y * turnSpeed, minPitch, maxPitch);
  } else if (const float now = fingerDistance(); now != before) {
    targetDistance = std::clamp(targetDistance + (now < before ? zoomStep : -zoomStep), minDistance, maxDistance);
  }
}
float CameraController::ClampAngle(float angle, float min, float max) {
  if (angle < -360) angle += 360;
  if (angle > 360) angle -= 360;
  return std::clamp(angle, min, max);
}

void CameraController::CameraSet() {
  const float blend = 1 - std::exp(-float(Time::frame) * 3 / smoothing);
  angles += (targetAngles - angles) * blend;
  distance += (targetDistance - distance) * blend;
  const glm::quat turn = RotationFromAngles({angles, 0});
  const glm::vec3 to = target->Position() + glm::vec3(0, piovtY, 0) + turn * glm::vec3(0, 0, -distance);
  Object& camera = body->object();
  body->Move(to - camera.Position());
  camera.SetRotation(turn);
}
