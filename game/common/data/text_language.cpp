/*
 * Fills the label on the same object from the language table, or translates the tab name at the
 * start of a chat line.
 */
#include "game/common/data/text_language.h"

COMPONENT(TextLanguage, Component, value, isCapital, isChatingID)
[[maybe_unused]] static const bool say = (Template::Shorthand("say", "TextLanguage", "value"), true);

void TextLanguage::SetText() {
  auto label = object().Get<Label>();
  if (!label) return;
  if (value > 0) {
    // Remembered only once, so repeated calls don't add the Thai enlargement of 2 again and again.
    if (!textSize) textSize = label->fontSize;
    label->SetText(GetText(value, isCapital));
    label->SetFontSize(textSize + (TLanguageManager::Chosen() == TLanguageManager::Language::Thai ? 2 : 0));
  }
  if (isChatingID) {
    const size_t end = std::min(label->text.find('\t'), label->text.size());
    std::string tab = label->text.substr(0, end);
    // Only the part before the first tab character is translated, which leaves the message itself
    // untouched.
    for (int id = 1907; id <= 1910; ++id) tab = TLanguageManager::Translate(tab, id);
    label->SetText(tab + label->text.substr(end));
  }
}
