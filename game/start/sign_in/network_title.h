#pragma once
#include "game/ground/network/handlers.h"
#include "messages/account.h"
#include "messages/sign_in.h"

// The way from the title into the lobby: the session server knows the account and names a game server, which sends all
// that the account has and lets the player into a channel.
struct Network_Title : Component {
  void Initialize();  // a new beginning: connects to the session server
  bool IsConnected() const;
  void PlatformLogin();  // the player is signed in somewhere and wants to play
  void Reconnect();      // to the same server, as it wants it
  void Frame() override;

 private:
  Routine SignIn();
  Routine ComeAgain();
  // Each says whether it led on; where it didn't, the player has been told.
  RoutineOf<bool> FindAccount();
  RoutineOf<bool> FindServer();
  RoutineOf<bool> EnterLobby();
  RoutineOf<bool> ChooseNickname();
  RoutineOf<bool> FindChannel();

  void ConnectLoginServer();
  bool Refused();  // says so and gives the start button back
  Running signingIn;
  struct {
    std::string address;  // empty: none was named yet
    XQ_SERVER server;
  } gameServer;
};
