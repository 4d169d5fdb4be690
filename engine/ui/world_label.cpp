#include "world_label.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/render/scene/camera.h"

namespace engine {
COMPONENT(WorldLabel, Component, text, font, fontSize, colour, through, plate, part)

namespace {
constexpr float fadeTime = .15f;  // seconds
const glm::vec4 ground(.04f, .06f, .1f, .7f);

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
void DrawBar(Painter& painter, float fontSize, float part, const glm::vec4& colour) {
  const float wide = fontSize * 2.6f, high = fontSize * .2f, edge = fontSize * .06f;
  painter.Fill({-wide / 2 - edge, -edge, wide / 2 + edge, high + edge}, ground, ground);
  painter.Fill({-wide / 2, 0, wide * (part - .5f), high}, colour, colour);
}
}  // namespace

void WorldLabel::DrawAll() {
  static double before = 0;
  const float fades = float(Time::now - std::exchange(before, Time::now)) / fadeTime;
  const Ref<Camera> main = Camera::Main();
  if (All().empty() || !main) return;
  for (const Camera* camera : Camera::All())
    if (camera == main.get() || camera->target) DrawFor(*camera, fades);
}

void WorldLabel::DrawFor(const Camera& camera, float fades) {
  static std::array<FlatMesh, 2> meshes;  // each is one draw
  static Painter painter;
  const size_t within = camera.target ? 1 : 0;
  FlatMesh& mesh = meshes[within];
  const glm::vec2 size = camera.TargetSize();
  const glm::mat4 toPicture = camera.Projection() * camera.View();
  const Object& eye = camera.object();
  const float height = std::tan(camera.Angle() / 2);
  const float nearer = height / std::tan(Camera::Main()->Angle() / 2);  // than without a scope
  const glm::vec3 at = eye.Position(), ahead = eye.Forward(), up = eye.Up() * height * 2.f / size.y;
  const glm::vec3 right = eye.Right() * glm::length(up);

  static std::vector<Seen> labels;
  labels.clear();
  for (WorldLabel* l : All()) {
    const glm::vec4 p = toPicture * glm::vec4(l->object().Position(), 1);
    const glm::vec2 pixel = glm::vec2(p) / p.w * size / 2.f;
    if (l->text.empty() || !(camera.layers >> l->object().Layer() & 1) || p.w < camera.nearClip ||
        std::abs(pixel.x) > size.x * .6f || std::abs(pixel.y) > size.y * .6f) {
      l->shown[within].isChosen = false;
      l->shown[within].strength = 0;
      continue;
    }
    const float away = p.w * nearer;
    const float fontSize = float(l->fontSize) * size.y / 1080 * (away < 12 ? 1.f : away < 30 ? .8f : .65f);
    l->layout.Set(l->text, l->font ? *l->font : *Font::Plain());
    l->layout.Fit({0, 0}, fontSize, false, false);
    labels.push_back({l, p.w, fontSize, pixel, l->layout.Size(fontSize)});
  }
  const auto isChosen = [&](const Seen& one) { return one.label->shown[within].isChosen; };
  const auto nearness = [&](const Seen& one) { return one.depth * (isChosen(one) ? .8f : 1); };
  std::sort(labels.begin(), labels.end(), [&](const Seen& a, const Seen& b) { return nearness(a) < nearness(b); });
  for (size_t i = 0; i < labels.size(); ++i) {
    Shown& shown = labels[i].label->shown[within];
    const bool isCovered = std::any_of(labels.begin(), labels.begin() + long(i), [&](const Seen& nearer) {
      return isChosen(nearer) && AreTogether(nearer, labels[i], shown.isChosen);
    });
    shown.isChosen = !isCovered;
    shown.strength = std::clamp(shown.strength + (shown.isChosen ? fades : -fades), 0.f, 1.f);
  }

  painter.Begin(mesh, 1, size, 0);
  std::for_each(labels.rbegin(), labels.rend(), [&](const Seen& one) {
    WorldLabel* l = one.label;
    Shown& shown = l->shown[within];
    if (shown.strength <= 0) return;
    const size_t first = mesh.vertices.size();
    painter.Enter({glm::vec3(glm::round(one.foot), 0)}, {}, glm::vec4(1, 1, 1, shown.strength));
    const float lift = l->part < 0 ? 0 : one.fontSize * .3f, aside = one.box.x / 2 + one.fontSize * .25f;
    if (l->plate) painter.Fill({-aside, lift, aside, lift + one.box.y}, ground * .7f, ground * .7f);
    if (l->part >= 0) DrawBar(painter, one.fontSize, std::min(l->part, 1.f), Readable(l->colour));
    painter.Text(l->layout, {0, lift, 0, lift}, one.fontSize, TextAlign::Bottom, Readable(l->colour), true,
                 shown.letters);
    const float depth = l->through ? std::max(camera.nearClip, .01f) * 1.1f : one.depth;
    for (size_t i = first; i < mesh.vertices.size(); ++i) {
      glm::vec3& v = mesh.vertices[i].at;
      v = at + (ahead + right * v.x + up * v.y) * depth;
    }
  });
  painter.End();
  Flat::InWorld(mesh, glm::mat4(1), camera, -1);
}
}  // namespace engine
