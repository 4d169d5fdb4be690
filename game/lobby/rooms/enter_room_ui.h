#pragma once
#include "game/lobby/rooms/player_slot.h"
#include "game/lobby/rooms/room_settings.h"

// The room, where players gather before a match. It shows the room's record; code that changes the record calls
// ShowRoom or ShowMembers.
struct Lobby_EnterRoomUI : UIBase {
  std::vector<Ref<PlayerSlotData>> slotList;  // by position: odd ones are blue, even ones red
  std::vector<Ref<Object>> teamBG;            // only shown in team modes
  Ref<Object> seats, ObserverBack;
  Ref<Label> roomName, startText;
  Ref<GameRoom_Mode> gameRoomMode;
  Ref<Object> waitForCaptain;
  Ref<Button> startButton, readyButton, cancelReadyButton, kickButton, inviteButton, teamChangeButton;

  void OnCreate() override;
  void OnOpen() override;
  void OnClose() override;  // when the player has left the room
  void ShowRoom();
  void ShowMembers();
  void OnRevealed() override { ShowMembers(); }  // the player may have chosen another badge
  void InvitePopup_ACK();                        // the channel's users have arrived

  // Ready and start.
  void OnClick_Ready();
  void CancelReady();
  void GameServer_GameStart_Req();
  void GameRoomStatus_Notice(Room_Info::Status status);
  void BlockStart();  // blocks the start button for a second after a change
  void EnsurePlayableMap();
  void ReadyAnswered();

  // Members.
  void SeatPressed(PlayerSlotData& seat);
  void RequestProfile();
  void OnClick_Kick_User();
  void OnClick_Invite_Req();
  void OnClick_InventoryGo();
  void OnClick_ClanTeamChange();

 private:
  void ShowSelection();
  void ArrangeSlots();
  void ShowActions();
  Routine UnblockStartLater();
  Routine Start();
  Routine JoinLate();
  Routine ChangeTeams();
  Routine Invite();
  uint16_t selectuser_id = 0;
  bool offersProfile = false;  // of the selected member, until the button is pressed: it covers their rank
  double readyAskedAt = 0;     // time of the unanswered ready request; 0 = none
  RoutineHandle startBlock, changingTeams;
};

// No-ops if the player isn't in a room.
void ShowRoom();
void ShowMembers();
