#pragma once
#include "game/ground/ui/ui_base.h"
#include "game/lobby/rooms/room_row.h"

// The rooms of the player's channel. It is kept up to date while it is hidden, too.
struct Lobby_WaitingRoomUI : UIBase {
  Ref<Object> roomListParentTrans, filterPage;
  std::vector<Ref<Object>> noRooms;  // shown when there are none
  Ref<Object> offer;                 // to create one, behind the last
  Ref<Button> join;
  Prototype<WaitingRoomOBJ> waitingRoomOBJ;
  Ref<Toggle> refuse;
  static constexpr const char* practiceRoom = "Tutorial_Rractice_GameRoom";  // for one player alone; no list shows it
  Room_Info SelectRoomInfo;                                                  // of the room that he is on the way into

  void OnCreate() override;
  void OnOpen() override;
  void OnClose() override;
  bool CloseInner() override;
  void Frame() override;

  // What the server says of rooms.
  void RoomListObjOff();  // none is known any more
  void Add_Room_Dictionary(const Room_Info& room);
  void Delete_Room_Dictionary(uint16_t room);
  template <class Change>
  void ChangeRoom(uint16_t id, Change change) {
    WaitingRoomOBJ* row = id ? Find(id) : nullptr;
    if (!row) return;
    const int fitted = filter.Fits(row->info);
    change(row->info);
    row->Init(row->info);
    changed = changed || filter.Fits(row->info) != fitted;
  }
  void MoveToEnd(uint16_t room);
  const Room_Info* Info(uint16_t room) const;
  void ListIsComplete();

  // Joining one.
  void Select(uint16_t room);
  void OnClick_GoRoom();
  void GoRoom(const Room_Info& room, const std::string& password);
  void InviteGoRoomInfo(uint16_t room, std::string password);  // as soon as a fresh list is there
  void OnClick_GoPracticeRoom();
  void reject(bool invitations);

  // The order. Filters hide nothing, they bring to the top what fits.
  void OnClick_DivisionRoomFilter();
  void OnClick_Filter_GameMode(int value, bool on);
  void OnClick_Filter_Status(int value, bool on);
  void OnClick_Filter_Intrusion(int value, bool on);
  void OnClick_SortStatus();  // each press brings something else to the top
  void OnClick_SortIntrusion();

 private:
  WaitingRoomOBJ* Find(uint16_t room) const;  // 0: a free row
  bool MayJoin(const Room_Info* room);        // else the player is told why not
  template <class Priority>
  void Sort(Priority priority);
  void PutFittingOnTop();
  void PutLast(WaitingRoomOBJ& row);
  Routine FollowInvitation(uint16_t room, std::string password);
  std::vector<Ref<WaitingRoomOBJ>> roomList;
  RoomFilter filter;
  uint16_t chosen = 0, invitedTo = 0;
  std::string invitedWith;  // the password
  bool changed = true, lateJoinOnTop = false;
  size_t sortedByState = 0;
};
