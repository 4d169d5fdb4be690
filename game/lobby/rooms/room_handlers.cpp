// Entering and leaving rooms.
#include "game/common/data/game_optione.h"
#include "game/common/data/texts.h"
#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/common/network/ask.h"
#include "game/common/network/handlers.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/rooms/enter_room_ui.h"
#include "game/lobby/rooms/invitation_card.h"
#include "game/lobby/rooms/invite_popups.h"
#include "game/lobby/rooms/quick_match.h"
#include "game/lobby/rooms/room_list_ui.h"
#include "game/lobby/rooms/room_popups.h"
#include "game/lobby/rooms/texts.h"
#include "game/match/characters/faces.h"
#include "messages/rooms.h"

struct Lobby_MainUI;

namespace {
using UserInfo::Room;
Ref<Lobby_WaitingRoomUI> List() { return UIManager::GetUI<Lobby_WaitingRoomUI>(true); }

// ---- entering a room

// Players who leave their clan may stay in the clans' channel, but not use its rooms.
bool LacksClan() { return Util::IsClanChannelType() && !UserInfo::User().HasClan(); }

void OnCreateRoom(const CreateRoomAck& reply) {
  if (reply.result != CreateRoomAck::Created || reply.room == 0)
    return reply.result == CreateRoomAck::WrongSettings
               ? OpenTextUI(Texts::roomNotCreated, LacksClan() ? Texts::onlyClanMembers : Texts::checkRoomSettings)
               : OpenTextUI(Texts::createRoom, Texts::roomNotCreated);
  Room().room_id = reply.room;
  Send(UserListInRoomReq{});
}

void OnEnterRoom(const EnterRoomAck& reply) {
  using enum EnterRoomAck::Result;
  const Room_Info& room = List()->SelectRoomInfo;
  if (reply.result != Entered) {
    Room().room_id = 0;
    return ShowResultText(Texts::notice, reply.result,
                          {{WrongPassword, Texts::roomNotEntered},
                           {Forbidden, LacksClan() ? Texts::onlyClanMembers : Texts::roomForbidden},
                           {Refused, Texts::roomRefused},
                           {Barred, Texts::roomBarred},
                           {Gone, Texts::roomGone},
                           {Running, room.room_intrude ? Texts::matchNotJoined : Texts::roomClosed},
                           {Full, Texts::noFreeSlot}});
  }
  Room().room_id = room.room_id;
  Room().room_name = room.room_name;
  Room().max_user_count = room.maxuser_count;
  if (room.room_status == Room_Info::Waiting || room.game_type != EGameModeType::MODETYPE_TRAINING)
    Send(UserListInRoomReq{});
}
void OnQuickJoin(const QuickJoinAck& reply) {
  if (reply.result == QuickJoinAck::Joined) Send(UserListInRoomReq{});
}
void OnQuickMatchCheck(const PlatformQuickMatchCheckAck& reply) {
  if (!Expected::IsAwaited(reply.id)) return;  // too late: the player has moved on
  if (reply.allowed) QuickJoin();
  else OpenTextUI(Texts::cannotPlay, Texts::noQuickMatch);
}
void OnGameRoomId(const GameRoomIdNotice& notice) {
  if (!Room().isquick_match && !Room().room_id) return;  // not searching for a match, or cancelled
  Room().quickmatch_captin_nick = notice.room ? notice.captain : "";
  if (notice.room) Room().room_id = notice.room;
}

void OnMemberList(const UserListInRoomAck& reply) {
  GameRoomData& room = Room();
  if (!room.room_id && !room.isquick_match) return;  // too late: the player has moved on
  const auto before = std::exchange(room.room_userdata, {});
  for (XQ_GAMEROOM_USERINFO member : reply.members) {
    RememberFace(member);
    member.emblem_effect = std::max(0, member.emblem_effect);
    if (const XQ_GAMEROOM_USERINFO* known = before.Find(member.id))  // clothes are only sent during matches
      member.character_equip_itemcode = known->character_equip_itemcode;
    room.room_userdata[member.id] = std::move(member);
  }
  room.room_type = reply.room_type;
  room.condition = reply.condition;
  room.autoFire = reply.autoFire;
  room.intrude = reply.intrude;
  room.map = reply.map;
  room.teamswap = reply.teamswap;
  room.observer = reply.observer;
  if (LoadSceneManager::tutorialCheck) return;
  if (const Room_Info* info = List()->Info(room.room_id)) {
    room.room_name = info->room_name;
    room.room_status = info->room_status;
    room.max_user_count = info->maxuser_count;
  }
  if (!UIManager::OpenUI<Lobby_EnterRoomUI>()) ShowRoom();
  UIManager::CloseUI<LoadingUI>();
  List()->RoomListObjOff();
}

// ---- leaving a room

void LeaveRoom() {
  if (auto room = UIManager::GetOpen<Lobby_EnterRoomUI>()) room->OnClose();
  else Room().Init();  // a quick match was cancelled, or a match is still running
}
void OnLeaveRoom(const LeaveRoomAck&) { LeaveRoom(); }
void OnRemoved(const ForcedLeaveRoomAck&) {
  if (!Room().room_id) return;  // the player has already left
  LeaveRoom();
  if (UIManager::IsOpen<Lobby_MainUI>()) UIManager::OpenUI<Popup_ForcedExitMessageUI>();
  else Room().isKicked = true;  // the home screen reports it when it opens
}

// ---- invitations

void OnInvitation(const InvitationAck& invitation) {
  if (Game_Optione::rejectInvitationValue != 0 || (!Room().isquick_match && LoadSceneManager::tutorialCheck)) return;
  const bool isInRoom = Room().room_id && !Room().isquick_match;  // a quick match's room is left as the lobby opens
  if (Tutorial::IsTutorial() || isInRoom) return;
  const ScreenName shown = ScreenHistory::Current();  // the home screen while the lobby loads, e.g. after a match
  if (shown == ScreenOf<Lobby_MainUI>()) InvitationCard::InviteRoom_ACK(invitation);
  if (shown != ScreenOf<Lobby_WaitingRoomUI>() || UIManager::IsOpen<Popup_RoomPasswordUI>()) return;
  UIManager::OpenUI<Popup_InviteMessageUI>(invitation);
  RaiseSpinner();  // the player may be entering another room
}
}  // namespace

const Handlers roomHandlers = {
    On<OnCreateRoom>(), On<OnEnterRoom>(),  On<OnQuickJoin>(), On<OnQuickMatchCheck>(),
    On<OnGameRoomId>(), On<OnMemberList>(), On<OnLeaveRoom>(), On<OnRemoved>(),
};
// Players are often invited while they still read the result of a match.
const Handlers invitationHandlers(Handlers::Lobby | Handlers::AfterMatch, {On<OnInvitation>()});
