#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"
#include "messages/room_records.h"

// Asks for the password of a private room, then joins it.
struct Popup_RoomPasswordUI : UIBase {
  Ref<InputField> password;

  void OnOpen(const Room_Info& of);
  void OnClick_OK();

 private:
  uint16_t room = 0;
};

// Asks the captain for confirmation before a member is removed.
struct Popup_SelectForcedExitUI : UIBase {
  Ref<Label> userIDText;

  void OnOpen(const XQ_GAMEROOM_USERINFO& member);
  void OnClick_KickOK();

 private:
  uint16_t user = 0;
};

// Tells players that they were removed from the room.
struct Popup_ForcedExitMessageUI : UIBase {};

// Shown while searching for a match. Closing it cancels the search.
struct Popup_QuickStartUI : UIBase {
  Ref<Label> timer;
  Ref<Object> loadingRect;
  float imageRotSpeed = 150;  // degrees per second

  void OnOpen() override;
  void OnClose() override;
  void Frame() override;

 private:
  double openedAt = 0;
};
