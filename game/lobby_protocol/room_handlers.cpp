// Into a room, and what happens there. Everything changes the room's record first; then the screen shows it.
#include "game/frame/game_optione.h"
#include "game/frame/load_scene_manager.h"
#include "game/frame/user_info.h"
#include "game/frame/util.h"
#include "game/lobby/enter_room_ui.h"
#include "game/lobby/game_modes.h"
#include "game/lobby/invite_popups.h"
#include "game/lobby/lobby_top_ui.h"
#include "game/lobby/room_list_ui.h"
#include "game/lobby/room_popups.h"
#include "game/lobby/tutorial.h"
#include "game/lobby_protocol/network_lobby.h"
#include "game/messages/match_start.h"
#include "game/messages/rooms.h"
#include "game/network/game_net.h"
#include "game/ui/message_boxes.h"

using enum EGameModeType;

namespace {
GameRoomData& Room() { return UserInfo::Room(); }
Ref<Lobby_WaitingRoomUI> List() { return UIManager::GetUI<Lobby_WaitingRoomUI>(true); }

void ShowRoom() {
  if (UIManager::IsOpen<Lobby_EnterRoomUI>()) UIManager::GetUI<Lobby_EnterRoomUI>(false)->ShowRoom();
}
void ShowMembers() {
  if (UIManager::IsOpen<Lobby_EnterRoomUI>()) UIManager::GetUI<Lobby_EnterRoomUI>(false)->ShowMembers();
}
XQ_GAMEROOM_USERINFO* Me() { return Room().Find(uint16_t(UserInfo::User().id)); }
bool AmCaptain() { return Util::IsCaptain(uint16_t(UserInfo::User().id)); }

// ---- into a room

void GameServer_CreateRoom_Ack(const CreateRoomAck& reply) {
  constexpr int wrongSettings = 2;
  if (reply.result != 0 || reply.room == 0) {
    CloseLoading();
    return reply.result == wrongSettings ? OpenTextUI(1961, 3207) : OpenTextUI(1920, 1961);
  }
  Room().room_id = reply.room;
  Send(UserListInRoomReq{});
}

int WhyNotEntered(int result) {
  switch (result) {
    case 1:
      return 2026;
    case 2:
      return 2027;
    case 3:
      return 2028;
    case 4:
      return List()->SelectRoomInfo.room_intrude ? 1985 : 1959;
    case 5:
      return 2031;
    case 6:
      return 2030;
    case 11:
      return 2029;
    default:
      return 0;
  }
}
void GameServer_EnterRoom_Ack(const EnterRoomAck& reply) {
  CloseLoading();
  const Room_Info& room = List()->SelectRoomInfo;
  if (reply.result != 0) {
    Room().room_id = 0;
    if (int why = WhyNotEntered(reply.result)) OpenTextUI(18, why);
    return;
  }
  Room().room_id = room.room_id;
  Room().max_user_count = room.maxuser_count;
  if (room.room_status == 0 || EGameModeType(room.game_type) != MODETYPE_TRAINING) Send(UserListInRoomReq{});
}
void GameServer_QuickJoin_Ack(const QuickJoinAck& reply) {
  if (reply.result == 0) Send(UserListInRoomReq{});
}
void GameServer_Platform_QuickMatch_Check_Ack(const PlatformQuickMatchCheckAck& reply) {
  if (reply.allowed) return UIManager::GetUI<LobbyTopUI>(true)->QuickJoin();
  CloseLoading();
  OpenTextUI(1765, 1951);
}
void GameServer_GameRoom_Id_Notice(const GameRoomIdNotice& notice) {
  Room().quickmatch_captin_nick = notice.room ? notice.captain : "";
  if (notice.room) Room().room_id = notice.room;
}

void GameServer_UserListRoom_Ack(const UserListInRoomAck& reply) {
  GameRoomData& room = Room();
  room.room_userdata.Clear();
  for (XQ_GAMEROOM_USERINFO member : reply.members) {
    member.emblem_effect = std::max(0, member.emblem_effect);
    room.room_userdata[member.id] = std::move(member);
  }
  room.room_type = reply.room_type;
  room.condition = reply.condition;
  room.autoFire = reply.autoFire;
  room.intrude = reply.intrude;
  room.map = reply.map;
  room.teamswap = reply.teamswap;
  room.observer = reply.observer;
  if (Tutorial::IsTutorial()) return;
  if (const Room_Info* info = List()->Info(room.room_id)) {
    List()->SelectRoomInfo = *info;
    room.room_status = info->room_status;
    room.max_user_count = info->maxuser_count;
  }
  if (!UIManager::OpenUI<Lobby_EnterRoomUI>()) ShowRoom();
  UIManager::CloseUI(eUItype::Popup_CreateRoomUI);
  UIManager::CloseUI(eUItype::LoadingUI);
  List()->RoomListObjOff();
  CloseLoading();
}

// ---- out of it

void GameServer_LeaveRoom_Ack(const LeaveRoomAck&) {
  CloseLoading();
  if (UIManager::IsOpen<Lobby_EnterRoomUI>()) UIManager::CloseUI(eUItype::Lobby_EnterRoomUI);
  else Room().Init();  // a quick match was given up
}
void GameServer_ForcedLeaveRoom_Ack(const ForcedLeaveRoomAck&) {
  if (!UIManager::IsOpen<Lobby_EnterRoomUI>()) return;
  UIManager::CloseUI(eUItype::Lobby_EnterRoomUI);
  UIManager::OpenUI<Popup_ForcedExitMessageUI>();
}

// ---- invitations

void GameServer_Invitation_Ack(const InvitationAck& invitation) {
  if (Game_Optione::rejectInvitationValue != 0 || (!Room().isquick_match && LoadSceneManager::tutorialCheck)) return;
  if (Room().room_id || UIManager::nowUI.empty()) return;
  const eUItype shown = UIManager::nowUI.back();
  if (shown == eUItype::Lobby_MainUI) UIManager::GetUI<LobbyTopUI>(true)->InviteRoom_ACK(invitation);
  if (shown != eUItype::Lobby_WaitingRoomUI || UIManager::IsOpen<Popup_RoomPasswordUI>()) return;
  if (auto popup = UIManager::OpenUI<Popup_InviteMessageUI>()) popup->MessageSetting(invitation, Popup_InviteMessageUI::timeMax);
}

// ---- members

void GameServer_EnterRoom_Notice(const EnterRoomNotice& notice) {
  Room().room_userdata[notice.member.id] = notice.member;
  ShowMembers();
}
void GameServer_LeaveRoom_Notice(const LeaveRoomNotice& notice) {
  if (Room().room_userdata.Remove(notice.user)) ShowMembers();
}
template <class Change>
void ChangeMember(uint16_t user, Change change) {
  XQ_GAMEROOM_USERINFO* member = Room().Find(user);
  if (!member) return;
  change(*member);
  ShowMembers();
}
template <class Change>
void ChangeMemberCalled(const std::string& nickname, Change change) {
  for (auto& [id, member] : Room().room_userdata)
    if (member.nickname == nickname) change(member);
  ShowMembers();
}

void GameServer_UserLocation_Ack(const UserLocationAck& reply) {
  if (reply.result != 0) return OpenTextUI(18, 2316);
  ChangeMember(reply.user, [&](auto& member) { member.pos = reply.pos; });
}
void GameServer_ChangeOrder_Notice(const ChangeOrderNotice& notice) {
  if (!Room().Find(notice.user)) return;  // there would be no captain at all
  for (auto& [id, member] : Room().room_userdata) member.captain = id == notice.user;
  Room().Find(notice.user)->team_viproom = notice.superOrder;
  ShowRoom();
}
void GameServer_Platform_Clan_TeamAll_Change_Notice(const PlatformClanTeamAllChangeNotice& notice) {
  for (const MemberPlace& place : notice.places)
    if (XQ_GAMEROOM_USERINFO* member = Room().Find(place.user)) member->pos = place.pos;
  ShowMembers();
  CloseLoading();
  if (auto room = UIManager::GetUI<Lobby_EnterRoomUI>(false)) room->TeamsChanged();
}

void GameServer_GameReady_Ack(const GameReadyAck& reply) {
  if (Me()) Me()->ready = reply.status;
  if (auto room = UIManager::GetUI<Lobby_EnterRoomUI>(false)) room->ReadyAnswered();
  ShowMembers();
}
void GameServer_GameReady_Notice(const GameReadyNotice& notice) {
  ChangeMember(notice.user, [&](auto& member) { member.ready = notice.status; });
  const bool hold = StatusType(notice.status) != StatusType::Ready && AmCaptain() && UIManager::IsOpen<Lobby_EnterRoomUI>();
  if (hold) UIManager::GetUI<Lobby_EnterRoomUI>(false)->HoldStart();
}
void GameServer_AllUserState_notice(const AllUserStateNotice& notice) {
  for (const MemberState& state : notice.states)
    if (XQ_GAMEROOM_USERINFO* member = Room().Find(state.user)) member->ready = state.status;
  ShowMembers();
}
void GameServer_ClientLoading_Notcie(const ClientLoadingNotice& notice) {
  ChangeMember(notice.user, [&](auto& member) {
    member.client_loading = notice.loading;
    if (notice.loading) member.ready = uint8_t(member.captain ? StatusType::Ready : StatusType::None);
  });
}

void GameServer_ChangeMainEmblem_Notice(const ChangeMainEmblemNotice& notice) {
  ChangeMember(notice.user, [&](auto& member) {
    member.emblem_id = notice.emblem;
    member.title_id = notice.title;
    member.emblem_effect = notice.emblemEffect;
  });
}
void GameServer_ChangeNickName_Notice(const PlatformChangeNicknameNotice& notice) {
  ChangeMember(notice.user, [&](auto& member) { member.nickname = notice.nickname; });
}
void GameServer_ChangeNicknameColor_Notice(const PlatformChangeNicknameColorNotice& notice) {
  ChangeMember(notice.user, [&](auto& member) { member.color_nickname = notice.color; });
}
void GameServer_Platform_Clan_Close_Notice(const PlatformClanCloseNotice& notice) {
  ChangeMemberCalled(notice.nickname, [](auto& member) { member.clan_name.clear(); });
}
void GameServer_Platform_Clan_Join_Notice(const PlatformClanJoinNotice& notice) {
  ChangeMemberCalled(notice.nickname, [&](auto& member) { member.clan_name = notice.clan; });
}

// ---- settings

// Some modes are played on certain maps only. The captain asks for the change.
void GameServer_ChangeGameType_Ack(const ChangeGameTypeAck& reply) {
  Room().room_type = reply.mode;
  ShowRoom();
  if (AmCaptain() && !IsPlayedOn(reply.mode, Room().map))
    Send(ChangeGameMapReq{EGameModeType(reply.mode) == MODETYPE_EVENT ? sniperValley : desertCamp});
  if (!AmCaptain() && EGameModeType(reply.mode) == MODETYPE_SNIPER) Send(GameReadyReq{});
}
void GameServer_ChangeVictoryCondition_Ack(const ChangeVictoryConditionAck& reply) {
  Room().condition = reply.condition;
  ShowRoom();
}
void GameServer_ChangeTeamSwap_Ack(const ChangeTeamSwapAck& reply) {
  Room().teamswap = reply.teamSwap;
  ShowRoom();
}
void GameServer_ChangeThirdView_Ack(const ChangeThirdViewAck& reply) {
  const bool always = Util::GetGameChannelType() == CHANNEL_TYPE::CT_RANK_CHANNEL;
  Room().autoFire = reply.autoFire || always;
  ShowRoom();
}
void GameServer_ChangeIntrude_Ack(const ChangeIntrudeAck& reply) {
  Room().intrude = reply.intrude;
  ShowRoom();
}
void GameServer_ChangeMap_Notice(const ChangeMapNotice& notice) {
  Room().map = notice.map;
  ShowRoom();
}
void GameServer_EnterForceSetting_Ack(const EnterForceSettingAck&) {}  // the screen that it is about opens by itself
}  // namespace

const Handlers roomHandlers = {
    On<GameServer_CreateRoom_Ack>(),
    On<GameServer_EnterRoom_Ack>(),
    On<GameServer_QuickJoin_Ack>(),
    On<GameServer_Platform_QuickMatch_Check_Ack>(),
    On<GameServer_GameRoom_Id_Notice>(),
    On<GameServer_UserListRoom_Ack>(),
    On<GameServer_LeaveRoom_Ack>(),
    On<GameServer_ForcedLeaveRoom_Ack>(),
    On<GameServer_Invitation_Ack>(),
    On<GameServer_EnterRoom_Notice>(),
    On<GameServer_LeaveRoom_Notice>(),
    On<GameServer_UserLocation_Ack>(),
    On<GameServer_ChangeOrder_Notice>(),
    On<GameServer_Platform_Clan_TeamAll_Change_Notice>(),
    On<GameServer_GameReady_Ack>(),
    On<GameServer_GameReady_Notice>(),
    On<GameServer_AllUserState_notice>(),
    On<GameServer_ClientLoading_Notcie>(),
    On<GameServer_ChangeMainEmblem_Notice>(),
    On<GameServer_ChangeNickName_Notice>(),
    On<GameServer_ChangeNicknameColor_Notice>(),
    On<GameServer_Platform_Clan_Close_Notice>(),
    On<GameServer_Platform_Clan_Join_Notice>(),
    On<GameServer_ChangeGameType_Ack>(),
    On<GameServer_ChangeVictoryCondition_Ack>(),
    On<GameServer_ChangeTeamSwap_Ack>(),
    On<GameServer_ChangeThirdView_Ack>(),
    On<GameServer_ChangeIntrude_Ack>(),
    On<GameServer_ChangeMap_Notice>(),
    On<GameServer_EnterForceSetting_Ack>(),
};
