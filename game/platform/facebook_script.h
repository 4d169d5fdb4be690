#pragma once
#include <string>
#include <vector>

// The social network, which a phone's own library speaks to: who is signed in there, and which friends play, too.
struct FacebookScript {
  struct Friend {
    std::string uid, name;
  };
  static bool IsSignedIn();                  // also by having entered the game with that account
  static bool FacebookLoginToggle(bool on);  // false: there is no such account on this device
  static std::vector<Friend> Friends();
};
