/*
 * Turns a lost connection into one message and a return to the title. InputErrorMsg() only stores
 * the reason; Frame() shows it once the state is Idle, and the button's callback disconnects and
 * loads the title.
 */
#include "game/common/network/lost_connection.h"

#include "game/common/data/texts.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"

COMPONENT(SessionErrorChecker, Component)

void SessionErrorChecker::InputErrorMsg(ConnectionLoss why) {
  auto checker = Instance();
  if (!checker || checker->state == State::Shown || checker->state == State::Stopped) return;
  checker->recvErrorMsg = why;
  Log::Detail("connection lost: " + NameOf(why));
}
bool SessionErrorChecker::IsReported() {
  auto checker = Instance();
  return checker && checker->state != State::Idle;
}

void SessionErrorChecker::Frame() {
  // The button has already set Returning, so here the box vanished without an answer. The reason
  // is kept, and the check for Idle below shows it again in the same frame, except at the title.
  if (state == State::Shown && !UIManager::IsOpen<TextUI>()) {  // destroyed with its scene
    state = State::Idle;
    if (LoadSceneManager::instance->currentScene == eSceneType::Title) recvErrorMsg.reset();  // it reconnects anyway
  }
  if (state == State::Returning && !LoadSceneManager::instance->isChanging) state = State::Idle;
  if (state == State::Idle && recvErrorMsg) Show();
}
void SessionErrorChecker::Show() {
  std::string text = GetText(Texts::connectionLost);
  // ConnectFailed is 2 and reads "ErrorCode 02"; NetworkError is 10 and adds no code.
  if (const int number = int(*recvErrorMsg); number < 10) text += fmt::format("\n- ErrorCode 0{} -", number);
  state = State::Shown;
  CloseLoading();
  OpenTextUI(Texts::notice, text, TextUIType::Netwrok, BackToTitle);
}
void SessionErrorChecker::BackToTitle(bool) {
  if (const auto checker = Instance()) {
    checker->recvErrorMsg.reset();
    checker->state = State::Returning;  // a loss in the meantime is reported at the title
  }
  GameNet::Instance()->TCP.Disconnect();
  LoadSceneManager::instance->LoadScene(eSceneType::Title);
}
void SessionErrorChecker::Stop() {
  if (const auto checker = Instance()) checker->state = State::Stopped;
}
