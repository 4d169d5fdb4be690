#include "game/hud/text_to_speech_ui.h"

COMPONENT(TTSDisplay, Component, useFPSMsg)
COMPONENT(TextToSpeechUI, Component, ttsDisplay, ttsMsg, text)
