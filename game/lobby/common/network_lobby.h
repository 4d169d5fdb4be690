#pragma once
#include "game/common/network/handlers.h"
#include "messages/records.h"

// Handles the game server's messages while the player is in the lobby.
struct Network_Lobby : Component {
  void Frame() override;
  void GoToServer(const XQ_SERVER& server);
  static bool IsChangingServer() { return bool(changingServer); }
  static inline bool hasChangedServer = false;  // the last change has succeeded

 private:
  void DetectHangUp();
  double connectedUntil = 0;
  Routine ChangeServer(XQ_SERVER server);
  static inline RoutineHandle changingServer;
};
