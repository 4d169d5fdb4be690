#include "game/start/dev/player_controller.h"

#include "engine/render/scene/camera.h"
#include "engine/ui/canvas.h"

COMPONENT(PlayerController, Component, moveSpeed, walked, joystick, background, orbit)

namespace {
constexpr float minPull = 10, fallSpeed = 10;  // canvas units; metres per second
}

void PlayerController::Started() {
  const float height = joystick->object().GetInAncestors<Canvas>()->object().Size().y;
  joystick->object().SetSize(glm::vec2(height / 2));
  background->SetSize(glm::vec2(height / 4));
  joystick->knob->SetSize(glm::vec2(height / 4 * .45f));
  joystick->reach = height / 8;
  orbit->Follow(walked);
  body = walked->Get<CharacterController>();
  if (body) return;
  body = walked->Add<CharacterController>();
  body->radius = .5f;
  body->height = 2;
  body->centre = {0, 1, 0};
}

void PlayerController::PhysicsStep() {
  const auto seconds = float(Time::frame);
  const glm::vec2 pull = joystick->Offset() * joystick->reach;
  const bool isWalking = glm::length(pull) > minPull;
  if (isWalking) {
    walked->SetAngles({0, glm::degrees(std::atan2(pull.x, pull.y)) + Camera::Main()->object().Angles().y, 0});
    body->Move(walked->Forward() * moveSpeed * seconds);
  }
  if (Ref<Animator> animator = walked->GetInDescendants<Animator>()) animator->Set("MoveSpeed", isWalking);
  if (!body->IsGrounded()) body->Move({0, -fallSpeed * seconds, 0});
  orbit->CameraSet();
}
