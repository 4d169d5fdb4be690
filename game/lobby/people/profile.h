#pragma once
#include <optional>

#include "messages/profile.h"

// All that is told of a player.
struct Profile {
  UserProfileInfoNotice info;
  UserProfileCharacterInfoNotice character;
  UserProfileWareInfoNotice wares;
  UserProfileItemInfoNotice items;
  UserClanIdCardEtcInfoNotice clan;
  PlatformClanUserRecordNotice clanRecord;
  struct PerDeath {
    float kills = 0, assists = 0;
  };
  std::optional<PerDeath> inClan;  // where the server has counted that itself
};

void ShowProfile(const std::string& nickname);    // anybody's card, once it has come
void SearchProfile(const std::string& nickname);  // the same for a name that somebody typed
void TellIfGone(const std::string& nickname);  // in case that nobody is called so any longer; no spinner turns for it
