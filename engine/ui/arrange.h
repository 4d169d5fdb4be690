#pragma once
#include "label.h"

namespace engine {

// Children one after the other, in their order. Hidden ones take no room.
struct Line : Arranger {
  float spacing = 0;
  glm::vec4 padding{0};                  // left, top, right, bottom
  TextAlign align = TextAlign::TopLeft;  // of all together, and of each across
  bool stretch = false;                  // children reach across
  bool fit = false;                      // as long as what it holds

  void Arrange() override;
  glm::vec2 Needed() const override;

 protected:
  virtual int Axis() const = 0;  // 0: to the right, 1: downwards
};
struct Column : Line {
  int Axis() const override { return 1; }
};
struct Row : Line {
  int Axis() const override { return 0; }
};

// Children of one size in rows, from the top left.
struct Grid : Arranger {
  glm::vec2 cell{100}, spacing{0};
  glm::vec4 padding{0};  // left, top, right, bottom
  int columns = 0;       // 0: as many as there is room for
  bool fit = false;      // as high as what it holds

  int Columns() const;
  void Arrange() override;
  glm::vec2 Needed() const override;
};

// Makes an element as large as its text, or as what its Column, Row or Grid holds.
struct FitToContent : Arranger {
  bool wide = false, high = true;
  glm::vec2 least{0};

  void Arrange() override;
  glm::vec2 Needed() const override;
};

}  // namespace engine
