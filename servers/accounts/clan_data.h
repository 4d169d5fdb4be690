// An account's data about clans. Its clan and grade are in `Person::clan`.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "messages/fields.h"

namespace servers {

// A member's statistics in clan matches.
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
  int32_t date = 0;  // e.g. 20261224
  FIELDS(clan, date)
};

struct ClanData {
  ClanRecord record;                     // in the current clan
  std::vector<ClanRequest> requests;     // to join clans
  std::vector<std::string> invitations;  // from clans
  FIELDS(record, requests, invitations)
};

}  // namespace servers
