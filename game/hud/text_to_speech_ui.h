#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Ready-made messages, which the others hear as well.
struct TTSDisplay : Component {
  std::vector<std::string> useFPSMsg;
};
struct TextToSpeechUI : Component {
  Ref<Object> ttsDisplay, ttsMsg;
  Ref<Label> text;
};
