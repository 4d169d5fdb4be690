/*
 * Picks the main camera and turns the settings of a camera into left-handed view and projection
 * matrices. Angle and aspect ratio both come from TargetSize, so a camera that draws into a
 * texture is shaped by that texture, not by the screen. Layer masks are read from text here too.
 */
#include "camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/layers.h"
#include "engine/core/screen.h"
#include "engine/core/time.h"

namespace engine {
// With less, the depth buffer couldn't tell a wall from what is behind it.
constexpr float minNearClip = .01f;

COMPONENT(Camera, Component, fieldOfView, minHorizontalFieldOfView, nearClip, farClip, layers, order, clear, background,
          target)

bool LayerMask::Read(std::string_view text, LayerMask& to) {
  // Words apply from left to right, starting from no layers: "all -Mine" leaves Mine out, but
  // "-Mine" alone sees nothing.
  to.bits = 0;
  while (!text.empty()) {
    std::string_view word = NextPart(text, " ");
    const bool without = word.starts_with('-');
    if (without) word.remove_prefix(1);
    long layer = 0;
    if (word == "all") to.bits = ~0u;
    else if (!Layers::Find(word, layer)) return false;
    else if (without) to.bits &= ~(1u << layer);
    else to.bits |= 1u << layer;
  }
  return true;
}

Ref<Camera> Camera::Main() {
  Camera* main = nullptr;
  for (Camera* c : All())
    if (!c->target && (!main || c->order < main->order)) main = c;
  return main;
}

bool Camera::ShouldDraw() const {
  if (target && Time::frameNumber == drawnAt + 1) return false;
  // Written only when it draws: after frame 10, a camera with a target skips 11 and draws 12.
  drawnAt = Time::frameNumber;
  return true;
}

glm::vec2 Camera::TargetSize() const { return target ? target->Size() : glm::vec2(Screen::Size()); }
float Camera::Angle() const {
  const glm::vec2 size = TargetSize();
  // With a horizontal minimum of 90 at 1000 by 2000 pixels, the second value is 2 * atan(1 * 2),
  // about 127 degrees, and wins over 60. At 16:9 it is about 59, so 60 stays.
  return std::max(glm::radians(fieldOfView),
                  2 * std::atan(std::tan(glm::radians(minHorizontalFieldOfView) / 2) * size.y / size.x));
}
glm::mat4 Camera::View() const {
  const glm::vec3 at = object().Position();
  return glm::lookAtLH(at, at + object().Forward(), object().Up());
}
glm::mat4 Camera::Projection() const {
  const glm::vec2 size = TargetSize();
  return glm::perspectiveLH_NO(Angle(), size.x / size.y, std::max(nearClip, minNearClip), farClip);
}
}  // namespace engine
