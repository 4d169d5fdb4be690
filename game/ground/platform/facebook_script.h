#pragma once
#include <vector>

#include "engine/core/event.h"
#include "game/ground/data/singleton.h"
#include "game/ground/platform/account_script.h"

// The social network: the player enters the game with his account there, or links it beside another one, and finds
// those of his friends who play, too.
struct FacebookScript : MonoSingleTon<FacebookScript>, AccountScript {
  struct Friend {
    std::string uid, name;
  };
  void FacebookAutoLogin();           // into the game
  void FacebookLoginToggle(bool on);  // links or unlinks it
  Event<> linked;                     // the player has linked or unlinked his account, or has tried to
  bool IsSignedIn() const;
  std::vector<Friend> Friends() const;

 private:
  Routine AutoLogin();
  Routine Link();
  Running linking;
};
