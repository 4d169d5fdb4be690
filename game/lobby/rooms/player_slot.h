#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/player_card.h"
#include "game/ground/ui/ui_base.h"
#include "messages/room_records.h"

// A seat of the room, and who has it.
struct PlayerSlotData : UIBase {
  Ref<PlayerCard> member;
  Ref<Object> free, teamMark, captainObj, readyObj, mine, chosen;
  Ref<Image> face;
  Ref<Label> clanText, stateText;
  Ref<Button> profileButton;
  uint16_t user = 0;  // 0: nobody

  void ShowFree(bool open);  // a closed one is not to be seen
  void Init(const XQ_GAMEROOM_USERINFO& who);
  void Choose(uint16_t chosenUser);
  void OnClick_PlayerObject();
  void OnClick_RequestProfile();
};
