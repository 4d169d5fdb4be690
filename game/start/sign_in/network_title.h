#pragma once
#include "game/common/network/handlers.h"
#include "messages/account.h"
#include "messages/sign_in.h"

// The way from the title into the lobby. The session server identifies the account and names a game server, which sends
// the account's data and lets the player into a channel.
struct Network_Title : Component {
  void Initialize();  // starts again: connects to the session server
  bool IsConnected() const;
  void PlatformLogin();  // for a signed-in player who has pressed start
  void Reconnect();      // to the same server, at its request
  void Frame() override;

 private:
  Routine SignIn();
  Routine SignInAgain();
  // Each returns whether it succeeded. If not, the player has been told.
  RoutineOf<bool> FindAccount();
  RoutineOf<bool> FindServer();
  RoutineOf<bool> EnterLobby();
  RoutineOf<bool> ChooseNickname();
  RoutineOf<bool> FindChannel();

  void ConnectLoginServer();
  bool Fail();  // reports the failure and shows the start button again
  RoutineHandle signingIn;
  struct {
    std::string address;  // empty until the session server has named one
    XQ_SERVER server;
  } gameServer;
};
