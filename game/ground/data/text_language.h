#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/data/language.h"

// A label's text from the language table. Templates write say="5900".
struct TextLanguage : Component {
  int value = 0;  // 0: the label keeps its text
  bool isCapital = false;
  bool isChatingID = false;  // a line of the chat, which begins with the name of its tab

  void Started() override { SetText(); }
  void SetText();

 private:
  int textSize = 0;  // as the template has it
};
