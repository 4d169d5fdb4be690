#pragma once
#include <string>

// The phone's game services, which become available a moment after the start.
struct FirebaseScript {
  static bool CF();                         // true once they are available
  static void DynamicLinksShare();          // requests a short link to the game, for invitations
  static const std::string& DynamicLink();  // the latest link, or the store page if there is none yet
  static std::string RemoteConfig();        // the newest version for Android phones
};
