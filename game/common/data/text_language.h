#pragma once
#include "engine/ui/widgets.h"
#include "game/common/data/language.h"

// Sets a label's text from the language table. Templates write say="5900".
struct TextLanguage : Component {
  int value = 0;  // text id; 0 = leaves the label's text unchanged
  bool isCapital = false;
  bool isChatingID = false;  // a chat line, which begins with the name of its tab

  void Started() override { SetText(); }
  void SetText();

 private:
  int textSize = 0;  // font size in the template
};
