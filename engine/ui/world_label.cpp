#include "world_label.h"

#include <algorithm>
#include <cmath>

#include "apart.h"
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

  struct Seen {
    WorldLabel* label;
    float depth, fontSize;
    glm::vec2 pixel;  // from the middle
  };
  static std::vector<Seen> labels;
  static Apart apart;
  labels.clear();
  apart.Begin();
  for (WorldLabel* l : All()) {
    const glm::vec4 p = toPicture * glm::vec4(l->object().Position(), 1);
    const glm::vec2 pixel = glm::vec2(p) / p.w * size / 2.f;
    if (l->text.empty() || !(camera->layers >> l->object().Layer() & 1) || p.w < camera->nearClip ||
        std::abs(pixel.x) > size.x * .6f || std::abs(pixel.y) > size.y * .6f)
      continue;
    labels.push_back({l, p.w, float(l->fontSize) * size.y / 1080 * (p.w < 12 ? 1.f : p.w < 30 ? .8f : .65f), pixel});
  }
  std::sort(labels.begin(), labels.end(), [](const Seen& a, const Seen& b) { return a.depth < b.depth; });
  for (Seen& one : labels) {  // the nearest stay where they are
    TextLayout& layout = one.label->layout;
    layout.Set(one.label->text, one.label->font ? *one.label->font : *Font::Plain());
    layout.Fit({0, 0}, one.fontSize, false, false);
    const glm::vec2 box = layout.Size(one.fontSize);
    one.pixel.y += apart.Lift(one.pixel + glm::vec2(0, box.y / 2), box);
  }

  painter.Begin(mesh, 1, size, 0);
  std::for_each(labels.rbegin(), labels.rend(), [&](const Seen& one) {
    WorldLabel* l = one.label;
    const size_t first = mesh.vertices.size();
    painter.Enter({glm::vec3(glm::round(one.pixel), 0)}, {}, glm::vec4(1));
    painter.Text(l->layout, {0, 0, 0, 0}, one.fontSize, TextAlign::Bottom, l->colour, true, l->letters);
    const float depth = l->through ? std::max(camera->nearClip, .01f) * 1.1f : one.depth;
    for (size_t i = first; i < mesh.vertices.size(); ++i) {
      glm::vec3& v = mesh.vertices[i].at;
      v = at + (ahead + right * v.x + up * v.y) * depth;
    }
  });
  painter.End();
  Flat::InWorld(mesh, glm::mat4(1), *camera, -1);
}
}  // namespace engine
