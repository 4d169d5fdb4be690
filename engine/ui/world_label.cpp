#include "world_label.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/scene/camera.h"

namespace engine {
COMPONENT(WorldLabel, Component, text, font, fontSize, colour, through)

namespace {
constexpr float fadeTime = .15f;  // seconds

struct Seen {
  WorldLabel* label;
  float depth, fontSize;
  glm::vec2 foot, box;  // pixels from the middle
};
// One that is shown may be covered a little before it goes: so none flickers.
bool AreTogether(const Seen& near, const Seen& far, bool isFarShown) {
  const glm::vec2 apart = glm::abs(near.foot + glm::vec2(0, near.box.y / 2) - far.foot - glm::vec2(0, far.box.y / 2));
  return glm::all(glm::lessThan(apart * 2.f, (near.box + far.box) * (isFarShown ? .85f : 1.1f)));
}
}  // namespace

void WorldLabel::DrawAll() {
  static FlatMesh mesh;  // all of them are one draw
  static Painter painter;
  static double before = 0;
  const float fades = float(Time::now - std::exchange(before, Time::now)) / fadeTime;
  Ref<Camera> camera = Camera::Main();
  if (All().empty() || !camera) return;
  const glm::vec2 size = camera->TargetSize();
  const glm::mat4 toPicture = camera->Projection() * camera->View();
  const Object& eye = camera->object();
  const glm::vec3 at = eye.Position(), ahead = eye.Forward(),
                  up = eye.Up() * std::tan(camera->Angle() / 2) * 2.f / size.y;
  const glm::vec3 right = eye.Right() * glm::length(up);

  static std::vector<Seen> labels;
  labels.clear();
  for (WorldLabel* l : All()) {
    const glm::vec4 p = toPicture * glm::vec4(l->object().Position(), 1);
    const glm::vec2 pixel = glm::vec2(p) / p.w * size / 2.f;
    if (l->text.empty() || !(camera->layers >> l->object().Layer() & 1) || p.w < camera->nearClip ||
        std::abs(pixel.x) > size.x * .6f || std::abs(pixel.y) > size.y * .6f) {
      l->isChosen = false;
      l->strength = 0;
      continue;
    }
    const float fontSize = float(l->fontSize) * size.y / 1080 * (p.w < 12 ? 1.f : p.w < 30 ? .8f : .65f);
    l->layout.Set(l->text, l->font ? *l->font : *Font::Plain());
    l->layout.Fit({0, 0}, fontSize, false, false);
    labels.push_back({l, p.w, fontSize, pixel, l->layout.Size(fontSize)});
  }
  const auto nearness = [](const Seen& one) { return one.depth * (one.label->isChosen ? .8f : 1); };
  std::sort(labels.begin(), labels.end(), [&](const Seen& a, const Seen& b) { return nearness(a) < nearness(b); });
  for (size_t i = 0; i < labels.size(); ++i) {
    WorldLabel& label = *labels[i].label;
    const bool isCovered = std::any_of(labels.begin(), labels.begin() + long(i), [&](const Seen& nearer) {
      return nearer.label->isChosen && AreTogether(nearer, labels[i], label.isChosen);
    });
    label.isChosen = !isCovered;
    label.strength = std::clamp(label.strength + (label.isChosen ? fades : -fades), 0.f, 1.f);
  }

  painter.Begin(mesh, 1, size, 0);
  std::for_each(labels.rbegin(), labels.rend(), [&](const Seen& one) {
    WorldLabel* l = one.label;
    if (l->strength <= 0) return;
    const size_t first = mesh.vertices.size();
    painter.Enter({glm::vec3(glm::round(one.foot), 0)}, {}, glm::vec4(1, 1, 1, l->strength));
    painter.Text(l->layout, {0, 0, 0, 0}, one.fontSize, TextAlign::Bottom, Readable(l->colour), true, l->letters);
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
