#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_base.h"
#include "messages/rooms.h"

// A user of the channel who can be invited.
struct InviteOBJ : Component {
  Ref<Image> face, emblemImage;
  Ref<Label> nickText;
  Ref<Object> SelectUI;
  uint16_t user = 0;
  void OnClick_SelectUser();
};

// Invites a player to the room, with a message.
struct Popup_InviteUI : UIBase {
  Ref<InputField> inputField;
  Ref<Object> contentTrans, nobody;
  Prototype<InviteOBJ> inviteObject;

  void OnOpen() override;
  void OnClose() override;
  void Select(uint16_t user);
  void OnClick_Invite();

 private:
  void ShowUsers();  // of the channel
  Rows<InviteOBJ> inviteObjs;
  uint16_t selectUser = 0;
};

// A received invitation. It expires by itself, but not while something covers it.
struct Popup_InviteMessageUI : UIBase {
  static constexpr float timeMax = 5;
  Ref<Image> mapImage, timeGauge;
  Ref<Label> inviteIdText, inviteMessageText, gameTypeText, conditionText, mapTypeText, intrudeText;
  InvitationAck invitation;

  void OnOpen(const InvitationAck& of, float seconds = timeMax);
  void Frame() override;
  void OnClick_GoRoom();

 private:
  float timeRemaining = 0;
};
