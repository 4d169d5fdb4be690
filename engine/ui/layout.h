#pragma once
#include "label.h"

namespace engine {

// Places children one after the other. Hidden ones take no space.
struct LinearLayout : Layout {
  float spacing = 0;
  glm::vec4 padding{0};                  // left, top, right, bottom
  TextAlign align = TextAlign::TopLeft;  // of the whole line, and of each child across it
  bool stretch = false;                  // children fill the width of the line
  bool fit = false;                      // length adapts to the children

  void Arrange() override;
  glm::vec2 PreferredSize() const override;

 protected:
  virtual int MainAxis() const = 0;  // 0 = horizontal, 1 = vertical
};
struct Column : LinearLayout {
  int MainAxis() const override { return 1; }
};
struct Row : LinearLayout {
  int MainAxis() const override { return 0; }
};

// Places children of equal size in rows, starting at the top left.
struct Grid : Layout {
  glm::vec2 cell{100}, spacing{0};
  glm::vec4 padding{0};  // left, top, right, bottom
  int columns = 0;       // 0 = as many as fit
  bool fit = false;      // height adapts to the children

  int Columns() const;
  void Arrange() override;
  glm::vec2 PreferredSize() const override;
};

// Sizes an element to its text, or to the children of its Column, Row or Grid.
struct FitToContent : Layout {
  bool wide = false, high = true;

  void Arrange() override;
  glm::vec2 PreferredSize() const override;
};

}  // namespace engine
