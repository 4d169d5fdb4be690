#pragma once
#include <string>
#include <vector>

#include "engine/core/object.h"

// How people, scripts and tests name what is on the screen: names at any depth below each other, among what is shown.
//   LoginUI/VNH_ID   row[2]/join (the third, as they are drawn)   row["bob"]/join (the one that shows that text)
namespace engine {

struct Found {
  Ref<Object> element;
  std::string problem;  // "there is no ..." or how many there are; empty when it was found
};
Found FindShown(std::string_view path);

std::string PathOf(const Object& element);  // the shortest that finds it
std::string TextOf(const Object& element);  // all that it shows

struct PixelBox {  // of the picture, from its top left
  glm::ivec2 from{0}, to{0};
};
PixelBox PixelsOf(Object& element);     // the part of it that no list and no mask cuts off
glm::vec2 PressPoint(Object& element);  // the middle of that
// Empty: a press there reaches it; else "is outside", "is disabled", "lies below X".
std::string WhyNotPressed(Object& element);

struct ShownElement {
  std::string path, type, text;
  PixelBox pixels;
};
std::vector<ShownElement> ListShown(Object* below = nullptr);  // controls and texts, as they are drawn

}  // namespace engine
