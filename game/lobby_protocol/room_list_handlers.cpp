// The rooms of the player's channel, whether their list is shown or not.
#include "game/frame/user_info.h"
#include "game/lobby/enter_room_ui.h"
#include "game/lobby/lobby_main_ui.h"
#include "game/lobby/room_list_ui.h"
#include "game/lobby/tutorial.h"
#include "game/lobby_protocol/network_lobby.h"
#include "game/messages/channels.h"
#include "game/ui/ui_manager.h"

static Ref<Lobby_WaitingRoomUI> List() { return UIManager::GetUI<Lobby_WaitingRoomUI>(true); }

static void GameServer_RoomList_Ack(const RoomListAck& reply) {
  if (Tutorial::IsTutorial()) return UIManager::GetUI<Lobby_MainUI>(true)->OnClick_GotoTutorialRractice();
  List()->RoomListObjOff();
  for (const Room_Info& room : reply.rooms) List()->Add_Room_Dictionary(room);
  List()->ListIsComplete();
}
static void GameServer_CreateRoom_Notice(const CreateRoomNotice& notice) { List()->Add_Room_Dictionary(notice.room); }
static void GameServer_DeleteRoom_Notice(const DeleteRoomNotice& notice) { List()->Delete_Room_Dictionary(notice.room); }

static void GameServer_ChangeGameType_Notice(const ChangeRoomTypeNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.game_type = notice.gameType; });
}
static void GameServer_ChangeRoomCount_Notice(const ChangeRoomCountNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.currentuser_count = notice.count; });
}
static void GameServer_ChangeRoomStatus_Notice(const ChangeRoomStatusNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.room_status = notice.status; });
  List()->MoveToEnd(notice.room);
  GameRoomData& mine = UserInfo::Room();
  if (!notice.room || notice.room != mine.room_id) return;
  mine.room_status = notice.status;  // nobody else tells the members that a start was called off
  ShowRoom();
}
static void GameServer_ChangeIntrude_Notice(const ChangeIntrudeNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.room_intrude = notice.intrude; });
}
static void GameServer_ChangeTeamSwap_Notice(const ChangeTeamSwapNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.room_teamswap = notice.teamSwap; });
}
static void GameServer_ChangeRoomOrder_Notice(const ChangeRoomOrderNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.captain = notice.captain; });
}
static void GameServer_ChangeThirdView_Notice(const PlatformChangeThirdViewNotice& notice) {
  List()->ChangeRoom(notice.room, [&](Room_Info& room) { room.autoFire = notice.autoFire; });
}

const Handlers roomListHandlers = {
    On<GameServer_RoomList_Ack>(),           On<GameServer_CreateRoom_Notice>(),      On<GameServer_DeleteRoom_Notice>(),
    On<GameServer_ChangeGameType_Notice>(),  On<GameServer_ChangeRoomCount_Notice>(), On<GameServer_ChangeRoomStatus_Notice>(),
    On<GameServer_ChangeIntrude_Notice>(),   On<GameServer_ChangeTeamSwap_Notice>(),  On<GameServer_ChangeRoomOrder_Notice>(),
    On<GameServer_ChangeThirdView_Notice>(),
};
