/*
 * Lays out a tree of elements, flattens it into a list in drawing order and paints that into one
 * mesh per canvas. UpdateLayout notices changes, runs the layouts and raises the two outdated
 * flags; Build walks the tree with Visit, which hands an Inherited value from parent to child, and
 * lowers the flags again. Elements that want to be in front are queued during the walk and visited
 * last. DrawAll builds the canvases, then adds their meshes as overlays from bottom to top.
 */
#include "canvas.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/screen.h"
#include "engine/render/scene/drawing.h"
#include "engine/text/glyphs.h"
#include "fade_in.h"

namespace engine {
COMPONENT(Canvas, Component, reference, order)

void Canvas::Created() {
  static uint32_t made = 0;
  number = ++made;
  object().Watch(&changes);
  Fit();
}

// ---- position

float Canvas::PixelsPerUnit() const {
  // The smaller ratio wins, so the whole reference area fits and the other axis gets extra units.
  // With a reference of 1920 x 1080, a 2400 x 1080 screen gives min(1.25, 1) = 1 and a canvas of
  // 2400 x 1080 units.
  const glm::vec2 fit = glm::vec2(Screen::Size()) / glm::max(reference, glm::vec2(1));
  return std::min(fit.x, fit.y);
}
// Positions are pixels from the bottom left.
void Canvas::Fit() {
  const glm::vec2 pixels(Screen::Size());
  const float perUnit = PixelsPerUnit();
  Rect rect;
  rect.size = pixels / perUnit;
  rect.at = pixels / 2.f;
  Object& o = object();
  o.SetRect(rect);
  o.SetLocalPosition({rect.at, 0});
  o.SetLocalScale(glm::vec3(perUnit));
}

// ---- building

Canvas::Inherited Canvas::Inherited::ForChild(const Object& o) const {
  // isInFront isn't passed on, so an element in front that lies inside another one is queued again
  // instead of being drawn in place.
  Inherited child{
      .clip = clip, .tint = tint, .grey = grey, .unstretch = unstretch, .levelsToRows = std::max(0, levelsToRows - 1)};
  if (const Rect* r = o.GetRect()) {
    child.size = r->size + (r->anchorMax - r->anchorMin) * size;
    child.pivot = r->pivot;
    const glm::vec2 at = (glm::mix(r->anchorMin, r->anchorMax, r->pivot) - pivot) * size + r->at;
    child.plane = plane.ForChild(o, glm::vec3(at, o.Depth()));
  } else {
    child.plane = plane.ForChild(o, o.LocalPosition());
  }
  return child;
}
Box Canvas::Inherited::OwnBox() const {
  const glm::vec2 low = -pivot * size;
  return {low.x, low.y, low.x + size.x, low.y + size.y};
}

static bool IsInFront(const Object& o) {
  bool is = false;
  EachOn<Widget>(o, [&](const Widget& w) { is |= w.IsInFront(); });
  return is;
}
// Children come first, so that a layout measures finished sizes. The result tells whether there is
// a layout at all, not whether it moved something.
static bool Arrange(Object& o) {
  bool any = false;
  for (Object* c : o.Children())
    if (c->IsShown()) any |= Arrange(*c);
  EachOn<Layout>(o, [&](Layout& layout) {
    layout.Arrange();
    any = true;
  });
  return any;
}

void Canvas::UpdateLayout() {
  const bool changed = graphics.Renew() || std::exchange(detail, Drawing::textureLimit) != Drawing::textureLimit ||
                       changes.count != seenChanges || Screen::Size() != screenSize ||
                       Screen::Density() != pixelDensity;
  // The flags are only raised here, because the change counts as seen below. They keep it for the
  // next Build, even if ArrangeAll or Locate gets here first.
  if (changed) elementsOutdated = meshOutdated = true;
  screenSize = Screen::Size();
  pixelDensity = Screen::Density();
  Fit();
  // Arranging children may resize their parents, so this takes up to three rounds.
  for (int round = 0; round < 3 && changed; ++round) {
    const uint32_t before = changes.count;
    if (!Arrange(object()) || changes.count == before) break;
  }
  seenChanges = changes.count;
}

void Canvas::Build(bool draw) {
  UpdateLayout();
  meshOutdated |= edition != Glyphs::Edition();
  draw &= meshOutdated;
  if (!elementsOutdated && !draw) return;

  elements.clear();
  elementsOutdated = false;
  // Taken before painting: if the atlas restarts during it, the stored edition is already old and
  // the next Build paints again.
  const uint32_t glyphEdition = Glyphs::Edition();
  if (draw) painter.Begin(mesh, PixelsPerUnit() * pixelDensity, glm::vec2(screenSize) * pixelDensity);
  for (Object* screen : object().Children()) BuildScreen(*screen, draw);
  for (size_t i = 0; i < inFront.size(); ++i) {  // by index, because there may be more inside them
    // A copy, because Visit may append to inFront and move its entries. The default clip, which
    // Root starts with, too, frees the element from the lists around it, and isInFront keeps Visit
    // from queueing it again without end.
    auto [o, around] = inFront[i];
    around.clip = {};
    around.levelsToRows = 0;
    around.isInFront = true;
    Visit(*o, around, draw);
  }
  inFront.clear();
  if (!draw) return;
  painter.End();
  meshOutdated = painter.IsUnfinished();
  edition = glyphEdition;  // the glyph atlas may have been restarted meanwhile
}

void Canvas::BuildScreen(Object& screen, bool draw) {
  Inherited top = Root();
  const glm::vec2 scale = glm::abs(glm::vec2(screen.LocalScale()));
  // A screen scaled by (1.2, 1) gets (.833, 1), which brings both axes back to the length of the
  // shorter one.
  top.unstretch = std::min(scale.x, scale.y) / glm::max(scale, glm::vec2(1e-6f));
  const size_t first = mesh.vertices.size();
  Visit(screen, top, draw);
  if (Ref<FadeIn> fading = draw ? screen.Get<FadeIn>() : nullptr)
    for (size_t i = first; i < mesh.vertices.size() && fading->Scale() < 1; ++i)
      mesh.vertices[i].position *= glm::vec3(glm::vec2(fading->Scale()), 1);
}

// Adds an element and its descendants, in drawing order.
void Canvas::Visit(Object& o, const Inherited& around, bool draw) {
  if (!o.IsShown()) return;
  Inherited own = around.ForChild(o);
  const Box box = own.OwnBox(), inCanvas = own.plane.BoundingBox(box);
  const bool isOutside = !inCanvas.Overlaps(around.clip);
  // A clipping element sets 2 and its content passes on 1, so rows arrive here with 1 and are
  // skipped with everything inside. Other elements outside the clip are still visited, because
  // their children may reach back into view.
  if (isOutside && around.levelsToRows == 1 && o.GetRect()) return;
  if (!around.isInFront && IsInFront(o)) {
    inFront.emplace_back(&o, around);  // comes later
    return;
  }

  elements.push_back({&o, own.plane, box, around.clip});
  EachOn<Widget>(o, [&](const Widget& w) {
    own.tint *= w.Tint();
    own.grey = own.grey || w.IsGrey();
    if (w.Clips()) {
      // Only the descendants get the smaller clip; the element itself is listed and drawn with the
      // one around it.
      own.clip = around.clip.Intersection(inCanvas);
      own.levelsToRows = 2;  // a list contains its content, which contains the rows
    }
  });
  if (draw && !isOutside) DrawWidgets(o, own, around.clip);
  for (Object* c : o.Children()) Visit(*c, own, draw);
}

// Widgets draw in units of equal length on both axes, so that a stretched screen doesn't distort them.
void Canvas::DrawWidgets(Object& o, const Inherited& own, const Box& clip) {
  const glm::vec2 scale = own.plane.IsSkewed() ? glm::vec2(1) : own.unstretch;
  const Plane plane{own.plane.origin, own.plane.x * scale.x, own.plane.y * scale.y};
  const Box box = own.OwnBox();
  // Dividing the box makes up for the scaled axes, so its edges stay in place: at a stretch of
  // 1.2, x = -100 becomes -120 on an axis of length 1.
  const Box scaledBox{box.left / scale.x, box.bottom / scale.y, box.right / scale.x, box.top / scale.y};
  EachOn<Widget>(o, [&](Widget& w) {
    painter.Enter(plane, clip, own.tint, own.grey);
    w.Draw(painter, scaledBox);
  });
}

Canvas::Inherited Canvas::Root() const {
  Inherited top;
  top.size = object().Size();
  return top;
}
// Goes up through the ancestors rather than searching the list, so it works for hidden objects and
// skipped rows, too.
Canvas::Element Canvas::Locate(Object& o) {
  // Returns what the children of an object inherit, which depends on all its ancestors.
  const auto inheritedFrom = [&](const auto& self, const Object& parent) -> Inherited {
    if (&parent == &object() || !parent.Parent()) return Root();
    Inherited around = self(self, *parent.Parent());
    if (IsInFront(parent)) around.clip = {};
    Inherited own = around.ForChild(parent);
    EachOn<Widget>(parent, [&](const Widget& w) {
      if (w.Clips()) own.clip = around.clip.Intersection(own.plane.BoundingBox(own.OwnBox()));
    });
    return own;
  };
  UpdateLayout();
  const Inherited around = o.Parent() ? inheritedFrom(inheritedFrom, *o.Parent()) : Root();
  const Inherited own = around.ForChild(o);
  return {&o, own.plane, own.OwnBox(), around.clip};
}

void Canvas::Prepare(Widget& widget) {
  static FlatMesh unusedMesh;
  static Painter unusedPainter;
  // Comes first, because it updates the layout and with it the screen size and density used by
  // Begin.
  const Element element = Locate(widget.object());
  unusedPainter.Begin(unusedMesh, PixelsPerUnit() * pixelDensity, glm::vec2(screenSize) * pixelDensity);
  unusedPainter.Enter(element.plane, Box(), glm::vec4(1));
  const bool wasAllAtOnce = std::exchange(Picture::isSynchronous, true);
  widget.Prepare(unusedPainter, element.box);
  Picture::isSynchronous = wasAllAtOnce;
  unusedPainter.End();
  unusedMesh.Clear();
}

const std::vector<Canvas::Element>& Canvas::Elements() {
  Build(false);
  return elements;
}

// ---- pixels

std::optional<glm::vec2> Canvas::PointOf(const Element& e, glm::vec2 pixel) const {
  const glm::vec2 in = (pixel - glm::vec2(Screen::Size()) / 2.f) / PixelsPerUnit() - glm::vec2(e.plane.origin);
  const glm::mat2 axes{glm::vec2(e.plane.x), glm::vec2(e.plane.y)};
  if (std::abs(glm::determinant(axes)) < 1e-9f) return {};
  return glm::inverse(axes) * in;
}

std::optional<glm::vec2> Canvas::ToLocal(Object& element, glm::vec2 pixel) {
  const Ref<Canvas> canvas = element.GetInAncestors<Canvas>();
  return canvas ? canvas->PointOf(canvas->Locate(element), pixel) : std::nullopt;
}

// ---- each frame

const std::vector<Canvas*>& Canvas::TopToBottom() {
  static std::vector<Canvas*> all;
  all.assign(All().begin(), All().end());
  std::sort(all.begin(), all.end(), [](const Canvas* a, const Canvas* b) {
    return a->order != b->order ? a->order > b->order : a->number > b->number;
  });
  return all;
}
void Canvas::ArrangeAll() {
  for (Canvas* c : All()) c->UpdateLayout();
}
void Canvas::DrawAll() {
  const auto& all = TopToBottom();
  const uint32_t edition = Glyphs::Edition();
  for (Canvas* c : all) c->Build(true);
  // Painting one canvas may restart the glyph atlas and outdate those painted before it. The
  // second pass repaints just the canvases whose mesh is outdated.
  if (edition != Glyphs::Edition())
    for (Canvas* c : all) c->Build(true);
  Glyphs::Upload();
  // Just behind the near plane, in front of the scene.
  const glm::mat4 nearest = glm::translate(glm::mat4(1), {0, 0, -.999f});
  for (auto i = all.rbegin(); i != all.rend(); ++i) {
    const Canvas& c = **i;
    // Maps the screen to -1..1: with .5 pixels per unit and 960 pixels, the edge at 960 units
    // gives 960 * 2 * .5 / 960 = 1. The zero below flattens everything to one depth.
    const glm::vec2 scale = 2 * c.PixelsPerUnit() / glm::vec2(Screen::Size());
    Flat::AddOverlay(c.mesh, glm::scale(nearest, glm::vec3(scale, 0)), c.order);
  }
}
}  // namespace engine
