#include "game/frame/text_language.h"

COMPONENT(TextLanguage, Component, value)
[[maybe_unused]] static const bool say = (Template::Shorthand("say", "TextLanguage", "value"), true);

void TextLanguage::SetText() {
  if (auto label = object().Get<Label>()) label->SetText(GetText(value));
}
