#pragma once
#include <glm/glm.hpp>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "asset.h"

namespace engine {

// An element of a content file after its parts were inserted. Screens, objects, models, scenes, effects, animations and
// the theme all use this format.
//
//   <Use template="parts/seat" times="8" at="-700 290" step="0 -78" title="{i}"/>
//
// inserts the root element of content/parts/seat.xml eight times, each copy moved by `step`. Attributes that place an
// element (id, at, size, shown...) replace those of the part's root. All attributes fill placeholders in the part:
// {title}, or {title=Room}, which defaults to "Room"; {i} counts from 0. `times` and `step` work on every element;
// without `times`, `step` is an ordinary attribute. style="primary" adds the attributes of that style of the theme; the
// style with the element's own name is always added. inside="parts/slider" adds that part to the element's children.
struct Element {
  struct Attribute {
    std::string name, value;
  };
  std::string name;
  std::vector<Attribute> attributes;
  std::vector<Element> children;
  std::shared_ptr<const std::string> file;
  int line = 0;

  bool Has(std::string_view attribute) const { return Find(attribute); }
  std::string_view Text(std::string_view attribute, std::string_view fallback = "") const;
  // These log an error and return `fallback` if the value can't be read; Flag returns false then.
  float Number(std::string_view attribute, float fallback = 0) const;
  bool Flag(std::string_view attribute, bool fallback = false) const;
  glm::vec2 Pair(std::string_view attribute, glm::vec2 fallback = {}) const;
  glm::vec3 Triple(std::string_view attribute, glm::vec3 fallback = {}) const;
  std::vector<float> Numbers(std::string_view attribute) const;  // separated by spaces or commas

  void Complain(const std::string& what) const;           // logs an error; reading goes on
  [[noreturn]] void Fail(const std::string& what) const;  // throws BadContent: the whole file is unusable

 private:
  const std::string* Find(std::string_view attribute) const;
  std::vector<float> Numbers(std::string_view attribute, size_t min, size_t max, const char* wanted) const;
};

using Parameters = std::map<std::string, std::string, std::less<>>;

struct Markup {
  static Element Read(const File& file, const Parameters& parameters = {});  // throws BadContent
  // Adds the attributes of the style that the element lacks.
  static void ApplyStyle(Element& element, std::string_view style);
  // Loads the theme: <Style name="primary" base="button" size="320 96"/>, <Colour name="amber" is="#ffb020"/>. Returns
  // false if it is missing or broken.
  static bool LoadTheme(const std::string& path);
};

}  // namespace engine
