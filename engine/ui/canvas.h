#pragma once
#include <optional>

#include "engine/core/tracked.h"
#include "widget.h"

namespace engine {

// Draws a tree of elements over the scene. The mesh is only rebuilt after a change. A screen (a direct child of the
// canvas) may be stretched to the device's aspect ratio. That stretches the boxes of its elements, but doesn't distort
// what is drawn into them.
struct Canvas : Tracked<Canvas> {
  glm::vec2 reference{1920, 1080};  // minimum number of units that fit on the screen
  int order = 0;                    // higher is drawn on top

  void SetReference(glm::vec2 size) { reference = size; }

  void Created() override;
  void Destroyed() override { object().Watch(nullptr); }

  // The visible elements in drawing order.
  struct Element {
    Object* object;
    Plane plane;
    Box box, clip;  // box: in its plane; clip: in the canvas
  };
  const std::vector<Element>& Elements();  // up to date; rows outside the view of their list are left out
  Element Locate(Object& o);               // works for any object of this canvas

  void Prepare(Widget& widget);  // creates its pictures and glyphs now, so that it can appear without delay

  float PixelsPerUnit() const;
  // Converts a pixel (origin bottom left) to the element's coordinates. Empty if the element is seen edge-on.
  std::optional<glm::vec2> PointOf(const Element& element, glm::vec2 pixel) const;
  static std::optional<glm::vec2> ToLocal(Object& element, glm::vec2 pixel);  // finds the element's canvas itself

  static void ArrangeAll();
  static void DrawAll();
  static const std::vector<Canvas*>& TopToBottom();

 private:
  struct Inherited {  // what children inherit from their parent
    Plane plane;
    glm::vec2 size{0}, pivot{.5f};
    Box clip;
    glm::vec4 tint{1};
    bool grey = false;
    glm::vec2 unstretch{1};  // scale that compensates the stretching of the screen
    int levelsToRows = 0;    // 1 = children are rows of a list, which are skipped outside its view
    bool isInFront = false;  // this element is drawn now, after all others

    Inherited ForChild(const Object& o) const;
    Box OwnBox() const;
  };
  Inherited Root() const;
  void Fit();
  void UpdateLayout();
  void Build(bool draw);  // updates the list of elements, and the mesh if `draw`
  void BuildScreen(Object& screen, bool draw);
  void Visit(Object& o, const Inherited& around, bool draw);
  void DrawWidgets(Object& o, const Inherited& own, const Box& clip);

  Changes changes;
  uint32_t seenChanges = 0, edition = 0, number = 0;  // number: later canvases are drawn on top
  glm::ivec2 screenSize{0};
  float pixelDensity = 1;  // device pixels per pixel of the screen
  GraphicsEdition graphics;
  int detail = 0;  // last Drawing::textureLimit
  bool elementsOutdated = true, meshOutdated = true;
  Painter painter;
  FlatMesh mesh;
  std::vector<Element> elements;
  std::vector<std::pair<Object*, Inherited>> inFront;
};

}  // namespace engine
