#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"

// Ready-made messages, spoken on the phones of the own side.
struct TextToSpeechUI : Component {
  Ref<Object> ttsDisplay, ttsMsg;
  Ref<Label> text;

  void ToggleTTS(bool on);
  void ReqTTS(int message);  // a text of the table
  void ShowTTSMsg(const std::string& nickname, const std::string& message);

  void Frame() override;

 private:
  void CloseByTap();
  Routine ShowBubble();
  Running bubble;
  bool isTapped = false;  // somewhere, since the messages are shown
};

struct TTSManager {
  static void Speak(const std::string& text);  // nothing while another one is still being spoken
};
