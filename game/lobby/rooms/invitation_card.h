#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "messages/rooms.h"

// An invitation that arrives while the player is on the home screen, in a corner of the lobby's bar. It expires by
// itself, but not while a popup covers it.
struct InvitationCard : Component {
  Ref<Label> inviteHostName;
  Ref<Image> inviteTimeGauge;

  static void InviteRoom_ACK(const InvitationAck& invitation);
  static void Expire();
  static void RoomClosed(uint16_t room);  // ends an invitation to it: another room may get its number
  void OnClick_InviteMessageView();
  void Frame() override;

 private:
  InvitationAck invited;
  float timeRemaining = 0;
};
