#pragma once
#include "game/ground/data/user_info.h"
#include "messages/clans.h"

// The player's clan, as UserInfo::Clan has it.
struct ClanData : OwnClanNotice {
  OrderedMap<std::string, ClanMemberItem> clan_member;     // by nickname
  OrderedMap<std::string, ClanMemberKDAItem> clan_record;  // theirs
};
