#pragma once
#include "game/common/data/user_info.h"
#include "messages/clans.h"

// The player's clan; see UserInfo::Clan().
struct ClanData : OwnClanNotice {
  OrderedMap<std::string, ClanMemberItem> clan_member;     // by nickname
  OrderedMap<std::string, ClanMemberKDAItem> clan_record;  // match records, by nickname
};
