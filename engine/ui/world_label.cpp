#include "world_label.h"

#include <algorithm>
#include <cmath>

#include "engine/render/scene/camera.h"

namespace engine {
COMPONENT(WorldLabel, Component, text, font, fontSize, colour, through)

void WorldLabel::DrawAll() {
  static FlatMesh mesh;  // all of them are one draw
  static Painter painter;
  Ref<Camera> camera = Camera::Main();
  if (All().empty() || !camera) return;
  const glm::vec2 size = camera->TargetSize();
  const glm::mat4 toPicture = camera->Projection() * camera->View();
  const Object& eye = camera->object();
  const glm::vec3 at = eye.Position(), ahead = eye.Forward(),
                  up = eye.Up() * std::tan(glm::radians(camera->fieldOfView) / 2) * 2.f / size.y;
  const glm::vec3 right = eye.Right() * glm::length(up);

  static std::vector<std::pair<glm::vec4, WorldLabel*>> labels;  // the farthest first
  labels.clear();
  for (WorldLabel* l : All()) labels.emplace_back(toPicture * glm::vec4(l->object().Position(), 1), l);
  std::sort(labels.begin(), labels.end(), [](auto& a, auto& b) { return a.first.w > b.first.w; });

  painter.Begin(mesh, 1, size, 0);
  for (auto& [p, l] : labels) {
    const glm::vec2 pixel = glm::round(glm::vec2(p) / p.w * size / 2.f);  // from the middle
    const bool seen = camera->layers >> l->object().Layer() & 1;
    if (l->text.empty() || !seen || p.w < camera->nearClip || std::abs(pixel.x) > size.x * .6f ||
        std::abs(pixel.y) > size.y * .6f)
      continue;
    const float fontSize = float(l->fontSize) * size.y / 1080 * (p.w < 12 ? 1.f : p.w < 30 ? .8f : .65f);
    l->layout.Set(l->text, l->font ? *l->font : *Font::Plain());
    l->layout.Fit({0, 0}, fontSize, false, false);
    const size_t first = mesh.vertices.size();
    painter.Enter({glm::vec3(pixel, 0)}, {}, glm::vec4(1));
    painter.Text(l->layout, {0, 0, 0, 0}, fontSize, TextAlign::Bottom, l->colour, true, l->letters);
    const float depth = l->through ? std::max(camera->nearClip, .01f) * 1.1f : p.w;
    for (size_t i = first; i < mesh.vertices.size(); ++i) {
      glm::vec3& v = mesh.vertices[i].at;
      v = at + (ahead + right * v.x + up * v.y) * depth;
    }
  }
  painter.End();
  Flat::InWorld(mesh, glm::mat4(1), *camera, -1);
}
}  // namespace engine
