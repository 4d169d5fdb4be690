#pragma once
#include <string>
#include <vector>

#include "engine/core/object.h"

// Finds visible elements by path, for people, scripts and tests. Each name may be a descendant at any depth.
//   LoginUI/VNH_ID   row[2]/join (the third in drawing order)   row["bob"]/join (the one that shows this text)
namespace engine {

struct Found {
  Ref<Object> element;
  std::string problem;  // "there is no ...", or how many match; empty on success
};
Found FindShown(std::string_view path);

std::string PathOf(const Object& element);  // the shortest unique one
std::string TextOf(const Object& element);  // all the text it shows

struct PixelBox {  // in pixels of the screen, from the top left
  glm::ivec2 from{0}, to{0};
};
PixelBox PixelsOf(Object& element);     // the part that no list or mask clips
glm::vec2 PressPoint(Object& element);  // centre of the visible part
// Empty if a press on the element reaches it, otherwise "is outside", "is disabled", "is covered by X".
std::string WhyNotPressed(Object& element);

struct ShownElement {
  std::string path, type, text;
  PixelBox pixels;
};
std::vector<ShownElement> ListShown(Object* below = nullptr);  // controls and texts in drawing order

}  // namespace engine
