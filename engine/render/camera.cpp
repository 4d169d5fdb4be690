/*
 * Computes what a camera sees: its matrices, and the conversions between points of the scene and
 * pixels of its target. The conversions take the target's size and field of view afresh at each
 * call, so they follow a resized screen.
 */
#include "camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/layers.h"
#include "engine/core/screen.h"
#include "engine/core/time.h"

namespace engine {
// Nearer, and depth could not tell a wall from what is behind it any more.
constexpr float leastNear = .01f;

COMPONENT(Camera, Component, fieldOfView, nearClip, farClip, layers, order, clear, background, target)

bool LayerMask::Read(std::string_view text, LayerMask& to) {
  // Words apply from left to right, so one that removes a layer must come after "all". After an
  // unknown name, the bits read so far remain.
  to.bits = 0;
  while (!text.empty()) {
    const size_t end = std::min(text.find(' '), text.size());
    std::string_view word = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    const bool without = word.starts_with('-');
    if (without) word.remove_prefix(1);
    long layer = 0;
    if (word == "all") to.bits = ~0u;
    else if (!TableOf(Layer{}).Find(word, layer)) return false;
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

bool Camera::IsDue() const {
  // A camera with a target skips the frame right after one it was drawn in: drawn in 10, it skips
  // 11 and is due in 12. Asking counts as drawing.
  if (target && Time::frameNumber == drawnAt + 1) return false;
  drawnAt = Time::frameNumber;
  return true;
}

glm::vec2 Camera::TargetSize() const { return target ? target->Size() : glm::vec2(Screen::Size()); }
glm::mat4 Camera::View() const {
  const glm::vec3 at = object().Position();
  return glm::lookAtLH(at, at + object().Forward(), object().Up());
}
glm::mat4 Camera::Projection() const {
  const glm::vec2 size = TargetSize();
  return glm::perspectiveLH_NO(glm::radians(fieldOfView), size.x / size.y, std::max(nearClip, leastNear), farClip);
}
glm::vec3 Camera::ToPicture(glm::vec3 point) const {
  const glm::vec4 p = Projection() * View() * glm::vec4(point, 1);
  // The limit avoids a division by zero for points level with the camera.
  const glm::vec2 on = glm::vec2(p) / std::max(std::abs(p.w), 1e-6f);
  return {(glm::vec2(on.x, -on.y) * .5f + .5f) * TargetSize(), p.w};
}
glm::vec3 Camera::Through(glm::vec2 pixel) const {
  const glm::vec2 size = TargetSize(), on = pixel / size * 2.f - 1.f;
  // Half the height of the view at distance 1, so 1 for a field of 90 degrees.
  const float up = std::tan(glm::radians(fieldOfView) / 2);
  return object().Rotation() * glm::normalize(glm::vec3(on.x * up * size.x / size.y, -on.y * up, 1));
}
}  // namespace engine
