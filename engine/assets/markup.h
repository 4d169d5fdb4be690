#pragma once
#include <glm/glm.hpp>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "asset.h"

namespace engine {

// An element of an authored file, after its parts were put in: screens, objects, models, scenes, effects, animations
// and the theme are all written this way.
//
//   <Use template="parts/seat" times="8" at="-700 290" step="0 -78" title="{i}"/>
//
// puts the root element of content/parts/seat.xml there, eight times, each moved by a step. What the Use says beside
// template, times and step replaces what the part's root says (id, at, size, shown...) and fills {title} inside the
// part, or {title=Room}, which is "Room" unless a title is given; {i} counts from 0. times and step work on every
// element; without times, step is an attribute like any other. style="primary" fills in what the theme says, and so
// does the style of the element's own name. inside="parts/slider" adds that part to what the element holds.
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
  std::string_view Text(std::string_view attribute, std::string_view otherwise = "") const;
  // Each complains and answers `otherwise` when the value cannot be read.
  float Number(std::string_view attribute, float otherwise = 0) const;
  int Whole(std::string_view attribute, int otherwise = 0) const;
  bool Flag(std::string_view attribute, bool otherwise = false) const;
  glm::vec2 Pair(std::string_view attribute, glm::vec2 otherwise = {}) const;
  glm::vec3 Triple(std::string_view attribute, glm::vec3 otherwise = {}) const;
  std::vector<float> Numbers(std::string_view attribute) const;  // parted by blanks or commas

  void Complain(const std::string& what) const;           // one line in the log; reading goes on
  [[noreturn]] void Fail(const std::string& what) const;  // nothing of the file is used

 private:
  const std::string* Find(std::string_view attribute) const;
  std::vector<float> Numbers(std::string_view attribute, size_t least, size_t most, const char* wanted) const;
};

using Parameters = std::map<std::string, std::string, std::less<>>;

struct Markup {
  static Element Read(const File& file, const Parameters& parameters = {});  // throws BadContent
  static void Dress(Element& element, std::string_view style);  // fills in what the style says and the element does not
  // The theme: <Style name="primary" base="button" size="320 96"/>, <Colour name="amber" is="#ffb020"/>. False when
  // there is none.
  static bool UseStyles(const std::string& path);
};

}  // namespace engine
