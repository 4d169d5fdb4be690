#include "game/match/hud/text_to_speech_ui.h"

#include <fmt/format.h>

#include "engine/audio/audio.h"
#include "engine/input/pointer.h"
#include "game/common/data/language.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/match/characters/character.h"
#include "game/match/controls/input_manager.h"
#include "game/match/hud/in_game_ui.h"
#include "messages/chat.h"
#include "messages/match_rounds.h"

COMPONENT(TextToSpeechUI, Component, ttsDisplay, ttsMsg, text, ToggleTTS, ReqTTS)
COMPONENT(TTSManager, Component, VoiceName)

namespace {
std::string Shortened(const std::string& text) {
  constexpr size_t maxLength = 160;  // bytes
  size_t length = std::min(text.size(), maxLength);
  while (length < text.size() && (text[length] & 0xC0) == 0x80) --length;  // doesn't split a UTF-8 character
  return text.substr(0, length);
}
bool IsThai(const std::string& text) {
  return text.find("\xE0\xB8") != text.npos || text.find("\xE0\xB9") != text.npos;
}
}  // namespace

void TextToSpeechUI::Frame() {
  CloseByTap();
  const Ref<Character>& me = Character::MyPlayer;
  if (me && me->Status.IsDeath()) return;  // the key opens the chat instead
  if (InputManager::GetKeyDown(KeyEvent::Chatting)) ToggleTTS(true);
}
void TextToSpeechUI::ToggleTTS(bool on) {
  const bool wasOpen = ttsDisplay->IsActive(), opens = on && !wasOpen;
  if (opens == wasOpen) return;
  if (opens) InGameUI::instance->weaponInfoUI->OpenSets(false);  // would cover them
  Show(ttsDisplay, opens);
  isTapped = false;
  if (Util::IsPC()) InGameUI::instance->optionUI->SetBlockRotate(opens);  // the mouse is needed to choose
}
void TextToSpeechUI::CloseByTap() {
  if (!ttsDisplay->IsActive()) return;
  for (const PointerEvent& event : PointerEvents::All()) {
    if (event.phase == PointerEvent::Phase::Down) isTapped = true;
    else if (event.phase == PointerEvent::Phase::Up && isTapped) return ToggleTTS(false);
  }
}

void TextToSpeechUI::ReqTTS(int message) {
  ToggleTTS(false);
  const Ref<Character>& me = Character::MyPlayer;
  if (!me) return;
  const std::string words = GetText(message);
  TTSManager::Speak(words);
  ShowTTSMsg(me->Nickname, words);
  using enum ChatInRoomAllReq::Type;
  Send(ChatInRoomAllReq{me->GetTeamFlag() == eTEAMFLAG::REDTEAM ? quickToRed : quickToBlue, words});
}
void TextToSpeechUI::ShowTTSMsg(const std::string& nickname, const std::string& message) {
  text->SetText(fmt::format("[{}] {}", nickname, message));
  bubble.Stop();
  bubble = Run(ShowBubble());
}
Routine TextToSpeechUI::ShowBubble() {
  Show(ttsMsg);
  co_await Seconds(2);
  Hide(ttsMsg);
}

void TTSManager::Speak(const std::string& text) {
  constexpr float duration = 3;  // seconds
  static double busyUntil = 0;
  if (Time::now < busyUntil) return;
  busyUntil = Time::now + duration;
  Load("Core/TextToSpeech");
  Audio::Say(Shortened(text), IsThai(text) ? "th" : Instance()->VoiceName);
}
