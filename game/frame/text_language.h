#pragma once
#include "engine/ui/widgets.h"
#include "game/frame/language.h"

// A label's text from the language table. Templates write say="5900".
struct TextLanguage : Component {
  int value = 0;
  void Started() override { SetText(); }
  void SetText();
};
