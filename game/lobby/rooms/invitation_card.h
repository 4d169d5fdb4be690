#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "messages/rooms.h"

// An invitation that comes while the player is at home, in a corner of the lobby's bar. It lapses by itself.
struct InvitationCard : Component {
  Ref<Label> inviteHostName;
  Ref<Image> inviteTimeGauge;

  static void InviteRoom_ACK(const InvitationAck& invitation);
  void OnClick_InviteMessageView();
  void Frame() override;

 private:
  InvitationAck invited;
  float timeRemaining = 0;
};
