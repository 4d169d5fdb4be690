// Messages of the game server about the members of the room during a match.
#include "game/common/data/chatting_manager.h"
#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/common/network/lost_connection.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "game/match/flow/in_game_receive.h"
#include "game/match/flow/leaving.h"
#include "game/match/flow/rounds.h"
#include "game/match/hud/in_game_ui.h"
#include "messages/chat.h"
#include "messages/match_rounds.h"
#include "messages/rooms.h"
#include "messages/sign_in.h"

namespace {
using UserInfo::Room;

void Leave(uint16_t user) {
  Room().room_userdata.Remove(user);
  InGameReceive::PlayerLeft(user);
}
void OnLeaveRoom(const LeaveRoomNotice& notice) { Leave(notice.user); }
void OnLeaveGame(const LeaveGameNotice& notice) { Leave(notice.user); }
void OnCaptain(const ChangeOrderNotice& notice) {
  for (auto& [id, member] : Room().room_userdata) member.captain = id == notice.user;
  if (XQ_GAMEROOM_USERINFO* captain = Room().Find(notice.user)) captain->team_viproom = notice.superOrder;
}
void OnLoading(const PlatformIngameLoadingUserNotice&) {}  // their character already stands on the map
void OnBackground(const PlatformIngameBackgroundUserNotice& notice) {
  if (const Ref<Character> body = Character::Find(notice.user)) body->PlayData.IsBackground = notice.background;
}

void OnRemoved(const ForcedLeaveRoomAck&) {
  LeaveRoomAndMatch();
  Room().isKicked = true;  // the lobby shows a message
  LoadSceneManager::instance->LoadScene(eSceneType::Lobby);
}
void OnSignedOut(const ForcedDisconnectUserAck&) {
  LeaveRoomAndMatch();
  AllowActions(false);
  OpenTextUI(Texts::notice, Texts::serverHungUp, TextUIType::Netwrok, SessionErrorChecker::BackToTitle);
}
// Ready-made messages are only for the sender's team.
void OnReadyMade(const ChatInRoomAllAck& chat) {
  using enum ChatInRoomAllReq::Type;
  const Ref<Character>& me = Character::MyPlayer;
  if (!me || me->isObserver || me->GetTeamFlag() == eTEAMFLAG::INDIVIDUAL) return;
  if (chat.type != (me->GetTeamFlag() == eTEAMFLAG::REDTEAM ? quickToRed : quickToBlue)) return;
  TTSManager::Speak(chat.text);
  InGameUI::instance->textToSpeechUI->ShowTTSMsg(chat.nickname, chat.text);
}
void OnChat(const ChatInRoomAllAck& chat) {
  if (chat.type == ChatInRoomAllReq::inLobby)  // from players who wait in the room
    return ChattingManager::Instance().AddReceived(ChatTab::Room, chat.nickname, chat.text);
  OnReadyMade(chat);
  InGameUI::instance->chattingSystem->IngameChattingWrite(chat.type, chat.nickname, chat.text);
}
}  // namespace

const Handlers matchRoomHandlers(Handlers::Match,
                                 {On<OnLeaveRoom>(), On<OnLeaveGame>(), On<OnCaptain>(), On<OnLoading>(),
                                  On<OnBackground>(), On<OnRemoved>(), On<OnSignedOut>(), On<OnChat>()});
