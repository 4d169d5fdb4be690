#include "game/hud/text_to_speech_ui.h"

#include <fmt/format.h>

#include "engine/audio/audio.h"
#include "game/controls/input_manager.h"
#include "game/data/language.h"
#include "game/data/util.h"
#include "game/hud/in_game_ui.h"
#include "game/match/network_ingame.h"
#include "game/messages/match_rounds.h"
#include "game/network/game_net.h"

COMPONENT(TextToSpeechUI, Component, ttsDisplay, ttsMsg, text, ToggleTTS, ReqTTS)

static constexpr uint8_t toRed = 7, toBlue = 8;

void TextToSpeechUI::Frame() {
  const Ref<Character>& me = Network_Ingame::MyCharacter;
  if (me && me->Status.IsDeath()) return;  // the key opens the chat
  if (InputManager::GetKeyDown(KeyEvent::Chatting)) ToggleTTS(true);
}
void TextToSpeechUI::ToggleTTS(bool on) {
  const bool wasOpen = ttsDisplay->IsActive(), opens = on && !wasOpen;
  if (opens == wasOpen) return;
  Show(ttsDisplay, opens);
  if (Util::IsPC()) InGameUI::instance->optionUI->SetBlockRotate(opens);  // a mouse is needed to choose
}

void TextToSpeechUI::ReqTTS(int message) {
  ToggleTTS(false);
  const Ref<Character>& me = Network_Ingame::MyCharacter;
  if (!me) return;
  const std::string words = GetText(message);
  TTSManager::Speak(words);
  ShowTTSMsg(me->Nickname, words);
  Send(ChatInRoomAllReq{me->GetTeamFlag() == eTEAMFLAG::REDTEAM ? toRed : toBlue, words});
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
  constexpr size_t longest = 80;
  constexpr float lasts = 3;  // seconds
  static double speaksUntil = 0;
  if (Time::now < speaksUntil) return;
  speaksUntil = Time::now + lasts;
  Audio::Say(text.substr(0, longest), "en-us");
}
