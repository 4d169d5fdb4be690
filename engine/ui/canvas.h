#pragma once
#include <optional>

#include "engine/core/live.h"
#include "engine/render/scene/camera.h"
#include "widget.h"

namespace engine {

// What a tree of elements is drawn on: over everything, or seen by a camera together with what stands in the scene.
// It is built again when something in it has changed; one that stays as it is costs nothing.
// A screen, which is a child of the canvas, may be stretched to the device's shape. The boxes of its elements are; what
// is drawn into them keeps its shape.
struct Canvas : Live<Canvas> {
  glm::vec2 reference{1920, 1080};  // at least this many units fit on the screen in both directions
  int order = 0;                    // higher is above
  Maybe<Camera> camera;
  float distance = 10;  // from the camera to elements without a depth of their own

  void SetReference(glm::vec2 size) { reference = size; }

  void Created() override;
  void Destroyed() override { object().Watch(nullptr); }

  // The shown elements, in the order in which they are drawn.
  struct Element {
    Object* object;
    Plane plane;
    Box box, clip;  // in its plane; in the canvas
  };
  const std::vector<Element>& Elements();  // as they are now; rows far out of view are left out
  Element Locate(Object& o);               // any object of this canvas

  void Prepare(Widget& widget);  // so that it can be shown without delay

  float PixelsPerUnit() const;
  // The point of an element that lies under that pixel, from the bottom left; none: it is seen from its edge.
  std::optional<glm::vec2> PointOf(const Element& element, glm::vec2 pixel) const;
  static std::optional<glm::vec2> ToLocal(Object& element, glm::vec2 pixel);  // whatever canvas it is on

  static void ArrangeAll();
  static void DrawAll();
  static const std::vector<Canvas*>& FromTop();

 private:
  struct Around {  // what an element's children need to know of it
    Plane plane;
    glm::vec2 size{0}, pivot{.5f};
    Box clip;
    glm::vec4 tint{1};
    bool grey = false;
    glm::vec2 shape{1};  // against the stretching of the screen
    int rows = 0;        // 1: of a list, whose rows are not even looked at when they lie outside

    Around Below(const Object& o) const;
    Box OwnBox() const;
  };
  Camera* Eye() const { return camera && camera->IsLive() ? camera.get() : nullptr; }
  glm::vec2 TargetSize() const;
  Around Top() const;
  void Fit();
  void Settle();          // puts everything in its place
  void Build(bool draw);  // the list of elements, and the mesh when it shall be drawn
  void Visit(Object& o, const Around& around, bool draw);

  Changes changes;
  uint32_t seen = 0, edition = 0, number = 0;  // number: those made later lie above
  glm::vec2 picture{0};                        // the size of what it is drawn into
  float sharpness = 1;                         // pixels for each of the picture's own
  GraphicsEdition graphics;
  int detail = 0;  // of its pictures
  bool elementsOld = true, meshOld = true;
  Painter painter;
  FlatMesh mesh;
  std::vector<Element> elements;
  std::vector<std::pair<Object*, Around>> inFront;
};

}  // namespace engine
