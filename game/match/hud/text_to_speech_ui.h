#pragma once
#include "engine/ui/widgets.h"
#include "game/common/data/singleton.h"
#include "game/engine.h"

// Ready-made messages, spoken to the player's own team.
struct TextToSpeechUI : Component {
  Ref<Object> ttsDisplay, ttsMsg;
  Ref<Label> text;

  void ToggleTTS(bool on);
  void ReqTTS(int message);  // id in the text table
  void ShowTTSMsg(const std::string& nickname, const std::string& message);

  void Frame() override;

 private:
  void CloseByTap();
  Routine ShowBubble();
  RoutineHandle bubble;
  bool isTapped = false;  // since the messages were opened
};

struct TTSManager : MonoSingleTon<TTSManager> {
  std::string VoiceName;
  static void Speak(const std::string& text);  // no-op while another text is being spoken
};
