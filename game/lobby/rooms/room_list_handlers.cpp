// The rooms of the player's channel. They are updated even while their list is hidden.
#include "game/common/data/user_info.h"
#include "game/common/network/handlers.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/rooms/enter_room_ui.h"
#include "game/lobby/rooms/invitation_card.h"
#include "game/lobby/rooms/room_list_ui.h"
#include "messages/channels.h"

static Ref<Lobby_WaitingRoomUI> List() { return UIManager::GetUI<Lobby_WaitingRoomUI>(true); }

static void OnRoomList(const RoomListAck& reply) {
  if (LoadSceneManager::tutorialCheck) return;
  List()->RoomListObjOff();
  for (const Room_Info& room : reply.rooms) List()->Add_Room_Dictionary(room);
  if (IsAwaited<Lobby_WaitingRoomUI>()) UIManager::OpenUI<Lobby_WaitingRoomUI>();
}
static void OnCreateRoom(const CreateRoomNotice& notice) { List()->Add_Room_Dictionary(notice.room); }
static void OnDeleteRoom(const DeleteRoomNotice& notice) {
  List()->Delete_Room_Dictionary(notice.room);
  InvitationCard::RoomClosed(notice.room);
}

static void OnChangeGameType(const ChangeRoomTypeNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.game_type = notice.gameType; });
}
static void OnChangeRoomCount(const ChangeRoomCountNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.currentuser_count = notice.count; });
}
static void OnChangeRoomStatus(const ChangeRoomStatusNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.room_status = notice.status; });
  List()->MoveToEnd(notice.room);
  GameRoomData& mine = UserInfo::Room();
  if (!notice.room || notice.room != mine.room_id) return;
  mine.room_status = notice.status;  // the only notice to the room's members that a start was cancelled
  ShowRoom();
}
static void OnChangeIntrude(const ChangeIntrudeNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.room_intrude = notice.intrude; });
}
static void OnChangeTeamSwap(const ChangeTeamSwapNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.room_teamswap = notice.teamSwap; });
}
static void OnChangeRoomOrder(const ChangeRoomOrderNotice& notice) {
  int32_t emblem = 0;
  for (auto& [id, user] : UserInfo::User().xq_channeluser)
    if (user.nickname == notice.captain) emblem = user.emblem_id;
  List()->ChangeRoom(notice.room, [&](Room_Info& room) {
    room.captain = notice.captain;
    room.captain_emblem_id = emblem;
  });
}
static void OnChangeThirdView(const PlatformChangeThirdViewNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.autoFire = notice.autoFire; });
}

const Handlers roomListHandlers = {
    On<OnRoomList>(),        On<OnCreateRoom>(),       On<OnDeleteRoom>(),    On<OnChangeGameType>(),
    On<OnChangeRoomCount>(), On<OnChangeRoomStatus>(), On<OnChangeIntrude>(), On<OnChangeTeamSwap>(),
    On<OnChangeRoomOrder>(), On<OnChangeThirdView>(),
};
