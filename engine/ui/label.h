#pragma once
#include "widget.h"

namespace engine {

struct Label : Widget {
  ReadOnly<Label, std::string> text;
  ReadOnly<Label, Asset<Font>> font;  // null = default font
  ReadOnly<Label, int> fontSize = 32;
  ReadOnly<Label, Colour> colour;
  ReadOnly<Label, TextAlign> align = TextAlign::Center;
  bool wrap = true, cut = true;  // cut: text that doesn't fit ends in "..."
  bool tags = false;             // interprets <color=#ff0000>..</color>; players' texts must go through EscapeTags
  bool capitals = false;         // shows capital letters only; ignored with `tags`
  bool shadow = false;
  ReadOnly<Label, bool> bestFit = false;  // uses the largest size at which the text fits
  int bestFitMin = 10, bestFitMax = 0;    // bestFitMax: 0 = fontSize

  void SetText(std::string_view to);
  void SetFont(Asset<Font> to);
  void SetFontSize(int to);
  void SetColour(Colour to);
  void SetBestFit(bool on, int max = 0);
  glm::vec2 PreferredSize() const;  // width of the longest line; height at the current width

  void Draw(Painter& painter, const Box& box) override;
  void Prepare(Painter& painter, const Box& box) override;
  const TextLayout& Layout() const;

 private:
  void Changed();
  mutable TextLayout layout;
  Painter::GlyphSize glyphSize;
  glm::vec2 fittedIn{-1};
  int fitted = 0;
};

}  // namespace engine
