#include "game/lobby/rooms/room_popups.h"

#include "engine/text/tags.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/platform/analytics.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/rooms/room_list_ui.h"
#include "game/lobby/rooms/texts.h"
#include "messages/rooms.h"

COMPONENT(Popup_RoomPasswordUI, UIBase, password, OnClick_OK)
COMPONENT(Popup_SelectForcedExitUI, UIBase, userIDText, OnClick_KickOK)
COMPONENT(Popup_ForcedExitMessageUI, UIBase)
COMPONENT(Popup_QuickStartUI, UIBase, timer, loadingRect, imageRotSpeed)

// ---- password

void Popup_RoomPasswordUI::OnOpen(const Room_Info& of) {
  room = of.room_id;
  password->SetText("");
  password->Focus(true);
}
void Popup_RoomPasswordUI::OnClick_OK() {
  if (password->text.empty()) return OpenTextUI(Texts::notice, Texts::enterPassword);
  OnClose();
  auto list = UIManager::GetUI<Lobby_WaitingRoomUI>(true);
  const Room_Info* now = list->Info(room);
  const bool isGone = !now || !now->room_private;  // a public room may have got the number meanwhile
  if (isGone) return OpenTextUI(Texts::notice, Texts::roomGone);
  list->GoRoom(*now, password->text);
}

// ---- removing a member

void Popup_SelectForcedExitUI::OnOpen(const XQ_GAMEROOM_USERINFO& member) {
  user = member.id;
  userIDText->SetText("<color=#ff8b8b>\"" + EscapeTags(member.nickname) + "\"</color>");
}
void Popup_SelectForcedExitUI::OnClick_KickOK() {
  Send(ForcedLeaveRoomReq{user});
  OnClose();
}

// ---- quick match

void Popup_QuickStartUI::OnOpen() { openedAt = Time::now; }
void Popup_QuickStartUI::Frame() {
  const int seconds = int(Time::now - openedAt) % 6000;
  timer->SetText(fmt::format("{:02}:{:02}", seconds / 60, seconds % 60));
  loadingRect->SetLocalAngles({0, 180, float(std::fmod((Time::now - openedAt) * imageRotSpeed, 360))});
}
void Popup_QuickStartUI::OnClose() {
  if (!object().IsActive()) return;
  Analytics::LogEvent("g_matchmaking_failed", {{"g_mode", "QuickMode"},
                                               {"g_duration", Analytics::Now()},
                                               {"g_user_id", std::to_string(UserInfo::User().my_usn)},
                                               {"g_reason", "UserCancel"}});
  UserInfo::Room().Init();  // a match that begins just now is ignored
  Send(LeaveRoomReq{});
  UIBase::OnClose();
}
