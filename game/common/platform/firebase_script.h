#pragma once
#include "game/common/data/singleton.h"

// Uses the phone's cloud services, which become available a moment after the start.
struct FirebaseScript : MonoSingleTon<FirebaseScript> {
  bool CF = false;          // true once they are available
  std::string DynamicLink;  // the latest short link to the game, for invitations; "" if there is none yet

  void Created() override { Run(Connect()); }
  void DynamicLinksShare() { Run(RequestLink()); }
  void RemoteConfig() { Run(FetchVersion()); }  // logs the newest version for Android phones

 private:
  Routine Connect();
  Routine RequestLink();
  static Routine FetchVersion();
};
