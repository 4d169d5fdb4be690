#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/player_card.h"
#include "game/common/ui/ui_base.h"
#include "messages/room_records.h"

// A slot in the room, and the player in it.
struct PlayerSlotData : UIBase {
  Ref<PlayerCard> member;
  Ref<Object> free, teamMark, captainObj, readyObj, mine, chosen;
  Ref<Image> face;
  Ref<Label> clanText, stateText;
  Ref<Button> profileButton;
  uint16_t user = 0;  // 0 = free

  void ShowFree(bool open);  // a closed slot is hidden
  void Init(const XQ_GAMEROOM_USERINFO& who);
  void Choose(uint16_t chosenUser, bool offersProfile);
  void OnClick_PlayerObject();
  void OnClick_RequestProfile();
};
