#pragma once
#include "game/lobby/rooms/player_slot.h"
#include "game/lobby/rooms/room_settings.h"

// The room, where players gather before a match. What it shows is what the room's record says; whoever changes that
// calls ShowRoom or ShowMembers.
struct Lobby_EnterRoomUI : UIBase {
  std::vector<Ref<PlayerSlotData>> slotList;  // by position: odd ones are blue, even ones red
  std::vector<Ref<Object>> teamBG;            // only where there are teams
  Ref<Object> seats, ObserverBack;
  Ref<Label> roomName, startText;
  Ref<GameRoom_Mode> gameRoomMode;
  Ref<Object> waitForCaptain;
  Ref<Button> startButton, readyButton, cancelReadyButton, kickButton, inviteButton, teamChangeButton;

  void OnCreate() override;
  void OnOpen() override;
  void OnClose() override;  // the player has left the room
  void ShowRoom();
  void ShowMembers();
  void ShownAgain() override { ShowMembers(); }  // the player may wear another badge now
  void InvitePopup_ACK();                        // the users of the channel have come

  // Ready and start.
  void OnClick_Ready();
  void GameServer_GameStart_Req();
  void GameRoomStatus_Notice(Room_Info::Status status);
  void HoldStart();  // for a second: something has changed
  void KeepToPlayableMaps();
  void ReadyAnswered() { readyAskedAt = 0; }

  // Members.
  void SeatPressed(PlayerSlotData& seat);
  void RequestProfile();
  void OnClick_Kick_User();
  void OnClick_Invite_Req();
  void OnClick_InventoryGo();
  void OnClick_ClanTeamChange();

 private:
  void PlaceSeats();
  void ShowActions();
  Routine Hold();
  Routine Start();
  Routine JoinLate();
  Routine ChangeTeams();
  uint16_t selectuser_id = 0;
  double readyAskedAt = 0;  // 0: answered
  Running holding, changingTeams;
};

// If the player is in one.
void ShowRoom();
void ShowMembers();
