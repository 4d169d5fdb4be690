#pragma once
#include <vector>

#include "engine/core/event.h"
#include "game/common/data/singleton.h"
#include "game/common/platform/account_script.h"

// The social network. The player signs in to the game with an account there, or links it to another account, and sees
// which friends play the game.
struct FacebookScript : MonoSingleTon<FacebookScript>, AccountScript {
  struct Friend {
    std::string uid, name;
  };
  bool isInitialized = false;
  void FacebookInitialize();          // call before the player signs in or links an account
  void FacebookAutoLogin();           // signs in to the game
  void FacebookLoginToggle(bool on);  // links or unlinks the account
  Event<> linked;                     // after linking or unlinking, successful or not
  bool IsSignedIn() const;
  std::vector<Friend> Friends() const;
  void Created() override;

 private:
  Routine AutoLogin();
  Routine Link();
  RoutineHandle linking;
};
