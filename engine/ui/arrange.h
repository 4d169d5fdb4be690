#pragma once
#include "label.h"

namespace engine {

// Places children one after the other. Hidden ones take no space.
struct Line : Arranger {
  float spacing = 0;
  glm::vec4 padding{0};                  // left, top, right, bottom
  TextAlign align = TextAlign::TopLeft;  // of the whole line, and of each child across it
  bool stretch = false;                  // children fill the width of the line
  bool fit = false;                      // length adapts to the children

  void Arrange() override;
  glm::vec2 Needed() const override;

 protected:
  virtual int Axis() const = 0;  // 0 = horizontal, 1 = vertical
};
struct Column : Line {
  int Axis() const override { return 1; }
};
struct Row : Line {
  int Axis() const override { return 0; }
};

// Places children of equal size in rows, starting at the top left.
struct Grid : Arranger {
  glm::vec2 cell{100}, spacing{0};
  glm::vec4 padding{0};  // left, top, right, bottom
  int columns = 0;       // 0 = as many as fit
  bool fit = false;      // height adapts to the children

  int Columns() const;
  void Arrange() override;
  glm::vec2 Needed() const override;
};

// Sizes an element to its text, or to the children of its Column, Row or Grid.
struct FitToContent : Arranger {
  bool wide = false, high = true;
  glm::vec2 least{0};

  void Arrange() override;
  glm::vec2 Needed() const override;
};

}  // namespace engine
