#include "game/lobby/rooms/room_list_ui.h"

#include <algorithm>

#include "game/common/data/game_optione.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/rooms/enter_room.h"
#include "game/lobby/rooms/room_popups.h"
#include "game/lobby/rooms/texts.h"
#include "messages/channels.h"

COMPONENT(Lobby_WaitingRoomUI, UIBase, roomListParentTrans, filterPage, noRooms, offer, join, waitingRoomOBJ, refuse,
          OnClick_GoRoom, OnClick_GoPracticeRoom, reject, OnClick_DivisionRoomFilter, OnClick_Filter_GameMode,
          OnClick_Filter_Status, OnClick_Filter_Intrusion, OnClick_SortStatus, OnClick_SortIntrusion)

void Lobby_WaitingRoomUI::OnCreate() {
  TLanguageManager::changed.Add(this, [this] {
    for (Ref<WaitingRoomOBJ>& row : roomList)
      if (row->info.room_id) row->Init(row->info);
  });
}
void Lobby_WaitingRoomUI::OnOpen() {
  refuse->SetQuietly(Game_Optione::rejectInvitationValue != 0);
  if (!UserInfo::Room().room_id) return;
  Send(UserListInRoomReq{});  // back from a match
  Run(InTime(IsEntryOver));
}
void Lobby_WaitingRoomUI::OnClose() {
  RoomListObjOff();
  Hide(filterPage);
  UIBase::OnClose();
}
void Lobby_WaitingRoomUI::Frame() {
  if (!std::exchange(changed, false)) return;
  MoveMatchingToTop();
  const bool none = std::none_of(roomList.begin(), roomList.end(), [](auto& row) { return row->info.room_id; });
  for (Ref<Object>& part : noRooms) Show(part, none);
  Show(offer, !none);
  join->SetInteractable(!none);
}

// ---- updates from the server

WaitingRoomOBJ* Lobby_WaitingRoomUI::Find(uint16_t room) const {
  for (const Ref<WaitingRoomOBJ>& row : roomList)
    if (row->info.room_id == room) return row;
  return nullptr;
}
const Room_Info* Lobby_WaitingRoomUI::Info(uint16_t room) const {
  const WaitingRoomOBJ* row = room ? Find(room) : nullptr;
  return row ? &row->info : nullptr;
}
void Lobby_WaitingRoomUI::RoomListObjOff() {
  chosen = 0;
  for (Ref<WaitingRoomOBJ>& row : roomList) row->Reset();
  changed = true;
}
void Lobby_WaitingRoomUI::Add_Room_Dictionary(const Room_Info& room) {
  if (room.room_id == 0 || room.room_name == practiceRoom) return;
  WaitingRoomOBJ* row = Find(room.room_id);
  if (!row && chosen == room.room_id) chosen = 0;  // servers reuse the numbers of deleted rooms
  if (!row) row = Find(0);
  if (!row) row = roomList.emplace_back(waitingRoomOBJ.Make(roomListParentTrans));
  row->Init(room);
  PutLast(*row);
  changed = true;
}
void Lobby_WaitingRoomUI::Delete_Room_Dictionary(uint16_t room) {
  WaitingRoomOBJ* row = room ? Find(room) : nullptr;
  if (row) row->Reset();
  changed = true;
}
void Lobby_WaitingRoomUI::MoveToEnd(uint16_t room) {
  if (WaitingRoomOBJ* row = room ? Find(room) : nullptr) PutLast(*row);
  changed = true;
}

// ---- joining a room

void Lobby_WaitingRoomUI::Select(uint16_t room) {
  chosen = room;
  for (Ref<WaitingRoomOBJ>& row : roomList) Show(row->selected, room && row->info.room_id == room);
}
bool Lobby_WaitingRoomUI::MayJoin(const Room_Info* room) {
  if (!room) {
    OpenTextUI(Texts::notice, Texts::roomGone);
    return false;
  }
  if (!CanBeJoined(*room)) {
    OpenTextUI(Texts::chooseRoom, Texts::roomClosed);
    return false;
  }
  return true;
}
void Lobby_WaitingRoomUI::OnClick_GoRoom() {
  if (!chosen) return OpenTextUI(Texts::notice, Texts::chooseRoom);
  const Room_Info* room = Info(chosen);
  if (!MayJoin(room)) return Select(0);
  if (!room->room_private) return GoRoom(*room, "");
  UIManager::OpenUI<Popup_RoomPasswordUI>(*room);
}
void Lobby_WaitingRoomUI::GoRoom(const Room_Info& room, const std::string& password) {
  SelectRoomInfo = room;
  EnterRoom<EnterRoomAck>(EnterRoomReq{password, room.room_id});
}
void Lobby_WaitingRoomUI::InviteGoRoomInfo(uint16_t room, std::string password) {
  RunInLobby(FollowInvitation(room, std::move(password)));
}
Routine Lobby_WaitingRoomUI::FollowInvitation(uint16_t number, std::string password) {
  if (!co_await Ask<RoomListAck>(RoomListReq{})) co_return;
  const Room_Info* room = Info(number);
  if (!MayJoin(room)) co_return;
  if (room->room_private && password.empty()) UIManager::OpenUI<Popup_RoomPasswordUI>(*room);
  else GoRoom(*room, password);
}
void Lobby_WaitingRoomUI::OnClick_GoPracticeRoom() {
  UserInfo::Room().max_user_count = 1;
  EnterRoom<CreateRoomAck>(
      CreateRoomReq{.mode = EGameModeType::MODETYPE_TRAINING, .name = practiceRoom, .maxUsers = 1, .autoFire = true});
}
void Lobby_WaitingRoomUI::reject(bool invitations) { Game_Optione::rejectInvitationValue = invitations; }

// ---- sorting

void Lobby_WaitingRoomUI::PutLast(WaitingRoomOBJ& row) {
  row.object().SetLast();
  offer->SetLast();
}
void Lobby_WaitingRoomUI::MoveMatchingToTop() {
  std::vector<std::pair<int, WaitingRoomOBJ*>> top;
  for (auto row = roomList.rbegin(); row != roomList.rend(); ++row)
    if (int score = (*row)->info.room_id ? filter.Score((*row)->info) : 0) top.emplace_back(score, *row);
  std::stable_sort(top.begin(), top.end(), [](auto& a, auto& b) { return a.first > b.first; });
  for (size_t i = 0; i < top.size(); ++i) top[i].second->object().SetSibling(i);
}
void Lobby_WaitingRoomUI::OnClick_DivisionRoomFilter() {
  Show(filterPage, !filterPage->IsActive());
  changed = true;
}
bool Lobby_WaitingRoomUI::CloseInner() {
  const bool isChoosing = filterPage->IsShown();
  if (isChoosing) OnClick_DivisionRoomFilter();
  return isChoosing;
}
void Lobby_WaitingRoomUI::OnClick_Filter_GameMode(int value, bool on) {
  if (on) filter.mode = FILTER_GAMEMODE(value);
}
void Lobby_WaitingRoomUI::OnClick_Filter_Status(int value, bool on) {
  if (on) filter.state = FILTER_STATE(value);
}
void Lobby_WaitingRoomUI::OnClick_Filter_Intrusion(int value, bool on) {
  if (on) filter.lateJoin = FILTER_INTRUSION(value);
}

template <class Priority>
void Lobby_WaitingRoomUI::Sort(Priority priority) {  // priority: 1 = to the top, -1 = to the end
  for (Ref<WaitingRoomOBJ>& row : roomList) {
    const int to = row->info.room_id ? priority(row->info) : 0;
    if (to > 0) row->object().SetSibling(0);
    if (to < 0) PutLast(*row);
  }
}
void Lobby_WaitingRoomUI::OnClick_SortStatus() {
  using enum Room_Info::Status;
  constexpr Room_Info::Status orders[][2] = {
      {Waiting, Playing}, {Loading, Playing}, {Playing, Waiting}};  // moved to the top, moved to the end
  const auto& order = orders[sortedByState++ % std::size(orders)];
  Sort([&](const Room_Info& room) { return (room.room_status == order[0]) - (room.room_status == order[1]); });
}
void Lobby_WaitingRoomUI::OnClick_SortIntrusion() {
  lateJoinOnTop = !lateJoinOnTop;
  Sort([&](const Room_Info& room) { return room.room_intrude == lateJoinOnTop ? 1 : -1; });
}
