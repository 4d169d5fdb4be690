// What an account has to do with clans. Whose member it is, and in which grade, stands in its `clan`.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "messages/fields.h"

namespace servers {

// What somebody has done for his clan in matches against others.
struct ClanRecord {
  uint32_t wins = 0;
  uint32_t losses = 0;
  uint32_t kills = 0;
  uint32_t deaths = 0;
  uint32_t assists = 0;
  uint32_t hits = 0;
  uint32_t hitsOnHeadAndBody = 0;
  uint32_t headshotKills = 0;
  uint32_t rifleKills = 0;
  uint32_t sniperKills = 0;
  uint32_t grenadeKills = 0;
  FIELDS(wins, losses, kills, deaths, assists, hits, hitsOnHeadAndBody, headshotKills, rifleKills, sniperKills,
         grenadeKills)
};

struct ClanRequest {
  std::string clan;
  int32_t date = 0;  // 20261224
  FIELDS(clan, date)
};

// Of an account.
struct ClanLife {
  ClanRecord record;                     // in his present clan
  std::vector<ClanRequest> requests;     // to join
  std::vector<std::string> invitations;  // of clans
  FIELDS(record, requests, invitations)
};

}  // namespace servers
