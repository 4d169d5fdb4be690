#pragma once
#include "widget.h"

namespace engine {

struct Label : Widget {
  ReadOnly<Label, std::string> text;
  ReadOnly<Label, Asset<Font>> font;  // none: the plain one
  ReadOnly<Label, int> fontSize = 32;
  ReadOnly<Label, Colour> colour;
  ReadOnly<Label, TextAlign> align = TextAlign::Center;
  bool wrap = true, cut = true;  // what does not fit ends in "..."
  bool tags = false;             // <color=#ff0000>..</color> in it is one; what players wrote goes in through Harmless
  bool capitals = false;         // shows it so, whatever it is given; not together with tags
  bool shadow = false;
  ReadOnly<Label, bool> bestFit = false;  // the largest size at which the text fits
  int bestFitMin = 10, bestFitMax = 0;    // 0: no larger than fontSize

  void SetText(std::string_view to);
  void SetFont(Asset<Font> to);
  void SetFontSize(int to);
  void SetColour(Colour to);
  void SetBestFit(bool on, int most = 0);
  glm::vec2 PreferredSize() const;  // as wide as its longest line; as high as it is at its present width

  void Draw(Painter& painter, const Box& box) override;
  void Prepare(Painter& painter, const Box& box) override;
  const TextLayout& Layout() const;

 private:
  void Changed();
  mutable TextLayout layout;
  Painter::Letters letters;
  glm::vec2 fittedIn{-1};
  int fitted = 0;
};

}  // namespace engine
