#pragma once
#include <optional>

#include "messages/profile.h"

// Everything that the server sends about a player.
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
  std::optional<PerDeath> inClan;  // nullopt unless the server sent it

  // Only in the messages of id_card_handlers.cpp.
  std::string text;  // written by the player
  uint32_t teamKills = 0;
  std::optional<float> assistsPerRound;
};

void ShowProfile(const std::string& nickname);         // opens the player's profile once it has arrived
void SearchProfile(const std::string& nickname);       // the same for a typed name, which may not exist
void WarnIfPlayerIsGone(const std::string& nickname);  // runs without a spinner
