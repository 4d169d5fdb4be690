/*
 * Draws texts at scene positions for the main camera and for cameras with a target. For each
 * camera, Find projects and measures the labels, Choose picks those that don't collide and fades
 * the rest, and Draw fills a mesh. One camera must be finished before the next, since a label has
 * a single text layout, which Find fits anew for each view. Labels drawn over the picture go to an
 * overlay mesh; the others become geometry in the scene.
 */
#include "world_label.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <utility>

#include "engine/core/screen.h"
#include "engine/render/scene/camera.h"
#include "find.h"

namespace engine {
COMPONENT(WorldLabel, Component, text, font, fontSize, colour, through, plate, part)
COMPONENT(CoversLabels, Component)

namespace {
constexpr float fadeTime = .15f;  // seconds
const glm::vec4 ground(.04f, .06f, .1f, .7f);

// Shrinks with the distance, but in steps, so that glyphs are rendered in three sizes only.
float ScaleAt(float distance) { return distance < 12 ? 1.f : distance < 30 ? .8f : .65f; }

// What walls don't hide is drawn over the picture: in the scene, which has a lower resolution, it would be blurred.
bool IsOverlay(const Camera& camera, const WorldLabel& label) { return label.through && !camera.target; }

constexpr float barWidth = 2.6f;  // relative to the font size
void DrawBar(Painter& painter, float fontSize, float part, const glm::vec4& colour) {
  const float width = fontSize * barWidth, height = fontSize * .2f, edge = fontSize * .06f;
  painter.Fill({-width / 2 - edge, -edge, width / 2 + edge, height + edge}, ground, ground);
  // Fills from the left: at a font size of 20 the bar is 52 wide, and a part of .25 covers -26 to
  // -13.
  painter.Fill({-width / 2, 0, width * (part - .5f), height}, colour, colour);
}
}  // namespace

struct WorldLabel::Seen {
  WorldLabel* label;
  Shown* shown;
  float depth, fontSize;
  float lift;           // of the text, above the bar
  glm::vec2 foot, box;  // in pixels; foot: from the centre of the picture; box: with the plate and the bar
  // A chosen label counts as nearer than it is, so that two at about the same depth don't keep
  // swapping: chosen at 11, it counts as 8.8 and beats another at 10.
  float Nearness() const { return depth * (shown->isChosen ? .8f : 1); }
  glm::vec2 Centre() const { return foot + glm::vec2(0, box.y / 2); }

  // A label needs some free space around it to appear, but not to stay, which avoids flickering.
  bool IsCoveredBy(glm::vec2 centre, glm::vec2 size) const {
    const glm::vec2 apart = glm::abs(centre - Centre());
    // Boxes overlap only if they do so on both axes. For two boxes 100 wide with centres 105
    // apart, 210 is below 220, so a hidden label stays hidden; it isn't below 200, so a chosen one
    // stays.
    return glm::all(glm::lessThan(apart * 2.f, (size + box) * (shown->isChosen ? 1 : 1.1f)));
  }
  bool IsCoveredBy(const Seen& near) const { return near.shown->isChosen && IsCoveredBy(near.Centre(), near.box); }
  bool IsCoveredBy(const CoversLabels& element) const {
    const PixelBox pixels = PixelsOf(element.object());
    // The element's box is measured from a corner of the screen with y down, labels from the
    // centre with y up.
    const glm::vec2 from(pixels.from), to(pixels.to), middle = (from + to - glm::vec2(Screen::Size())) / 2.f;
    return IsCoveredBy({middle.x, -middle.y}, to - from);
  }
};

void WorldLabel::DrawAll() {
  static double before = 0;
  // Computed before the early return, so that time without labels isn't added to a later fade. A
  // frame of .03 seconds gives a step of .2.
  const float fadeStep = float(Time::now - std::exchange(before, Time::now)) / fadeTime;
  const Ref<Camera> main = Camera::Main();
  if (All().empty() || !main) return;
  for (const Camera* camera : Camera::All())
    if (camera == main.get() || camera->target) DrawFor(*camera, fadeStep);
}

void WorldLabel::DrawFor(const Camera& camera, float fadeStep) {
  static std::array<FlatMesh, 2> meshes;  // one draw call each
  static FlatMesh overlay;
  static Painter painter;
  static std::vector<Seen> labels;
  const size_t viewIndex = camera.target ? 1 : 0;
  Find(camera, viewIndex, labels);
  Choose(camera, labels, fadeStep);
  const glm::vec2 size = camera.TargetSize();
  const auto draw = [&](FlatMesh& mesh, bool isOverlay) {
    const float density = isOverlay ? Screen::Density() : 1;
    painter.Begin(mesh, density, size * density);
    // Farthest first, so that nearer labels are painted over them.
    for (auto one = labels.rbegin(); one != labels.rend(); ++one)
      if (IsOverlay(camera, *one->label) == isOverlay) Draw(camera, *one, painter, mesh);
    painter.End();
  };
  draw(meshes[viewIndex], false);
  Flat::AddToScene(meshes[viewIndex], glm::mat4(1), camera, -1);
  if (camera.target) return;
  draw(overlay, true);
  // Maps pixels from the centre to -1..1: at a width of 1920, 960 becomes 1.
  Flat::AddOverlay(overlay, glm::scale(glm::mat4(1), glm::vec3(2.f / size, 0)), -1);
}

void WorldLabel::Find(const Camera& camera, size_t viewIndex, std::vector<Seen>& labels) {
  const glm::vec2 size = camera.TargetSize();
  const glm::mat4 viewProjection = camera.Projection() * camera.View();
  const float zoom = std::tan(camera.Angle() / 2) / std::tan(Camera::Main()->Angle() / 2);  // below 1 through a scope
  labels.clear();
  for (WorldLabel* l : All()) {
    Shown& shown = l->shown[viewIndex];
    const glm::vec4 projected = viewProjection * glm::vec4(l->object().Position(), 1);
    const float depth = projected.w;
    const glm::vec2 pixel = glm::vec2(projected) / depth * size / 2.f;  // from the centre of the picture
    const bool isOnLayer = camera.layers >> l->object().Layer() & 1;
    // The limit is .6 of the size, not .5, so that a label whose foot is just outside the picture
    // can still reach into it. The depth test also rejects points behind the camera, whose
    // projected position is meaningless.
    const bool isOutside =
        depth < camera.nearClip || std::abs(pixel.x) > size.x * .6f || std::abs(pixel.y) > size.y * .6f;
    if (l->text.empty() || !isOnLayer || isOutside) {
      shown.isChosen = false;
      // Gone at once, without fading; when it returns, it fades in from nothing.
      shown.strength = 0;
      continue;
    }
    const float fontSize = float(l->fontSize) * size.y / 1080 * ScaleAt(depth * zoom);
    l->layout.Set(l->text, l->font ? *l->font : *Font::Plain());
    l->layout.Fit({0, 0}, fontSize, false, false);
    const bool hasBar = l->part >= 0;
    const float lift = hasBar ? fontSize * .3f : 0;
    const glm::vec2 text = l->layout.Size(fontSize);
    const glm::vec2 box(std::max(text.x + fontSize * .5f, hasBar ? fontSize * (barWidth + .12f) : 0), text.y + lift);
    labels.push_back({l, &shown, depth, fontSize, lift, pixel, box});
  }
}

// Nearest first; labels that they cover fade out.
void WorldLabel::Choose(const Camera& camera, std::vector<Seen>& labels, float fadeStep) {
  const auto isCovered = [](const Seen& label) {
    const auto& elements = CoversLabels::All();
    return std::any_of(elements.begin(), elements.end(), [&](const auto* one) { return label.IsCoveredBy(*one); });
  };
  std::sort(labels.begin(), labels.end(), [](const Seen& a, const Seen& b) { return a.Nearness() < b.Nearness(); });
  for (auto one = labels.begin(); one != labels.end(); ++one) {
    Shown& shown = *one->shown;
    // The labels before `one` are already decided in this pass, so one that is covered itself
    // hides no other. The label's own flag still holds the earlier choice here, which the overlap
    // test needs for its wider margin. Screen elements count only for a camera without a target.
    shown.isChosen = std::none_of(labels.begin(), one, [&](const Seen& near) { return one->IsCoveredBy(near); }) &&
                     (camera.target || !isCovered(*one));
    shown.strength = std::clamp(shown.strength + (shown.isChosen ? fadeStep : -fadeStep), 0.f, 1.f);
  }
}

// Draws the label in pixels around its foot, and then moves the vertices to its depth in the scene.
void WorldLabel::Draw(const Camera& camera, const Seen& seen, Painter& painter, FlatMesh& mesh) {
  if (seen.shown->strength <= 0) return;
  const WorldLabel& l = *seen.label;
  const size_t first = mesh.vertices.size();
  painter.Enter({glm::vec3(glm::round(seen.foot), 0)}, {}, glm::vec4(1, 1, 1, seen.shown->strength));
  const float halfWidth = seen.box.x / 2;
  if (l.plate) painter.Fill({-halfWidth, seen.lift, halfWidth, seen.box.y}, ground * .7f, ground * .7f);
  if (l.part >= 0) DrawBar(painter, seen.fontSize, std::min(l.part, 1.f), Readable(l.colour));
  painter.Text(l.layout, {0, seen.lift, 0, seen.lift}, seen.fontSize, TextAlign::Bottom, Readable(l.colour), true,
               seen.shown->glyphSize);
  if (IsOverlay(camera, l)) return;

  const Object& eye = camera.object();
  // Just beyond the near plane, the label is in front of the walls. Its size in the picture stays
  // the same, as `pixel` shrinks with the depth.
  const float depth = l.through ? std::max(camera.nearClip, .01f) * 1.1f : seen.depth;
  // The size of one pixel at that depth: with an angle of 90 degrees, a height of 1000 and a depth
  // of 10, it is .02.
  const float pixel = std::tan(camera.Angle() / 2) * 2 / camera.TargetSize().y * depth;
  const glm::vec3 at = eye.Position() + eye.Forward() * depth, right = eye.Right() * pixel, up = eye.Up() * pixel;
  for (size_t i = first; i < mesh.vertices.size(); ++i) {
    glm::vec3& v = mesh.vertices[i].position;
    v = at + right * v.x + up * v.y;
  }
}
}  // namespace engine
