#pragma once
#include "game/messages/profile.h"

// All that is told of a player.
struct Profile {
  UserProfileInfoNotice info;
  UserProfileCharacterInfoNotice character;
  UserProfileWareInfoNotice wares;
  UserProfileItemInfoNotice items;
  UserClanIdCardEtcInfoNotice clan;
  PlatformClanUserRecordNotice clanRecord;
};

void ShowProfile(const std::string& nickname);    // anybody's card, once it has come
void SearchProfile(const std::string& nickname);  // the same for a name that somebody typed
