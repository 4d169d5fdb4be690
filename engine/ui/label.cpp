#include "label.h"

namespace engine {
COMPONENT(Widget, Component)
COMPONENT(Label, Widget, text, font, fontSize, colour, align, wrap, cut, tags, capitals, shadow, bestFit, bestFitMin,
          bestFitMax)

void Label::Changed() {
  fittedIn = glm::vec2(-1);
  object().Changed();
}
void Label::SetText(std::string_view to) {
  if (text == to) return;
  text = to;
  Changed();
}
void Label::SetFont(Asset<Font> to) {
  if (font == to) return;
  font = std::move(to);
  Changed();
}
void Label::SetFontSize(int to) {
  if (fontSize == to) return;
  fontSize = to;
  Changed();
}
void Label::SetColour(Colour to) {
  if (colour == to) return;
  colour = to;
  object().Changed();
}
void Label::SetBestFit(bool on, int max) {
  bestFit = on;
  if (max > 0) bestFitMax = max;
  Changed();
}

const TextLayout& Label::Layout() const {
  using enum TextLayout::Form;
  layout.Set(text, font ? *font : *Font::Plain(), tags ? WithTags : capitals ? Capitals : AsWritten);
  return layout;
}
// Text isn't distorted on a stretched screen, so it needs fewer of the screen's longer units.
glm::vec2 Label::PreferredSize() const {
  Layout();
  const glm::vec2 scale = glm::abs(glm::vec2(object().WorldScale()));
  const float least = std::min(scale.x, scale.y);
  const bool isStretched = least > 0 && std::abs(scale.x - scale.y) > .001f * least;
  const glm::vec2 stretch = isStretched ? scale / least : glm::vec2(1);
  const float size = float(fontSize), width = object().Size().x * stretch.x;
  layout.Fit({0, 0}, size, false, false);
  const glm::vec2 whole = layout.Size(size);
  if (!wrap || width <= 0 || whole.x <= width) return glm::ceil(whole / stretch);
  layout.Fit({width, 0}, size, true, false);
  return glm::ceil(glm::vec2(whole.x, layout.Size(size).y) / stretch);
}

// Also prepares all digits, because numbers change during the match. Glyphs are cached for each quarter of a pixel.
void Label::Prepare(Painter& painter, const Box& box) {
  Draw(painter, box);
  constexpr std::string_view figures = "0123456789";
  if (!text.empty() && text.find_first_of(figures) == text.npos) return;
  TextLayout all;
  all.Set(figures, font ? *font : *Font::Plain());
  all.Fit({0, 0}, float(fontSize), false, false);
  Painter::GlyphSize size;
  const float pixel = 1 / std::max(painter.Pixels({0, 0, 1, 1}).x, .01f);
  for (int quarter = 0; quarter < 4; ++quarter) {
    const float x = box.left + pixel * float(quarter) / 4;
    painter.Text(all, {x, box.bottom, x, box.top}, float(fontSize), TextAlign::TopLeft, Colour(), false, size);
  }
}
void Label::Draw(Painter& painter, const Box& whole) {
  if (text.empty() || colour.a <= 0) return;
  const Box box = painter.UndoStretch(whole);
  Layout();
  int size = fontSize;
  if (bestFit) {
    if (bestFitMax) size = bestFitMax;
    if (fittedIn != box.Size()) fitted = layout.LargestSize(box.Size(), bestFitMin, std::max(bestFitMin, size), wrap);
    fittedIn = box.Size();
    size = fitted;
  }
  layout.Fit(box.Size(), float(size), wrap, cut);
  painter.Text(layout, box, float(size), align, Readable(colour), shadow, glyphSize);
  painter.RestoreStretch();
}
}  // namespace engine
