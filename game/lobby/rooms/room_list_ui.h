#pragma once
#include "game/common/ui/ui_base.h"
#include "game/lobby/rooms/room_row.h"

// The rooms of the player's channel. The list is also kept up to date while it is hidden.
struct Lobby_WaitingRoomUI : UIBase {
  Ref<Object> roomListParentTrans, filterPage;
  std::vector<Ref<Object>> noRooms;  // shown if the list is empty
  Ref<Object> offer;                 // offers to create a room; after the last row
  Ref<Button> join;
  Prototype<WaitingRoomOBJ> waitingRoomOBJ;
  Ref<Toggle> refuse;
  static constexpr const char* practiceRoom = "Tutorial_Rractice_GameRoom";  // for a single player; not listed
  Room_Info SelectRoomInfo;                                                  // the room that the player is joining

  void OnCreate() override;
  void OnOpen() override;
  void OnClose() override;
  bool CloseInner() override;
  void Frame() override;

  // Updates from the server.
  void RoomListObjOff();  // clears the list
  void Add_Room_Dictionary(const Room_Info& room);
  void Delete_Room_Dictionary(uint16_t room);
  template <class Change>
  void ChangeRoom(uint16_t id, Change change) {
    WaitingRoomOBJ* row = id ? Find(id) : nullptr;
    if (!row) return;
    const int oldScore = filter.Score(row->info);
    change(row->info);
    row->Init(row->info);
    changed = changed || filter.Score(row->info) != oldScore;
  }
  void MoveToEnd(uint16_t room);
  const Room_Info* Info(uint16_t room) const;

  // Joining a room.
  void Select(uint16_t room);
  bool MayJoin(const Room_Info* room);  // shows the reason if not
  void OnClick_GoRoom();
  void GoRoom(const Room_Info& room, const std::string& password);
  void InviteGoRoomInfo(uint16_t room, std::string password);  // joins after the list has been refreshed
  void OnClick_GoPracticeRoom();
  void reject(bool invitations);

  // Sorting. Filters don't hide rooms; they move matching ones to the top.
  void OnClick_DivisionRoomFilter();
  void OnClick_Filter_GameMode(int value, bool on);
  void OnClick_Filter_Status(int value, bool on);
  void OnClick_Filter_Intrusion(int value, bool on);
  void OnClick_SortStatus();  // each press moves another status to the top
  void OnClick_SortIntrusion();

 private:
  WaitingRoomOBJ* Find(uint16_t room) const;  // 0 = an unused row
  template <class Priority>
  void Sort(Priority priority);
  void MoveMatchingToTop();
  void PutLast(WaitingRoomOBJ& row);
  Routine FollowInvitation(uint16_t number, std::string password);
  std::vector<Ref<WaitingRoomOBJ>> roomList;
  RoomFilter filter;
  uint16_t chosen = 0;
  bool changed = true, lateJoinOnTop = false;
  size_t sortedByState = 0;
};
