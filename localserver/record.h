// What somebody has done in all his matches, beside what stands in his characters.
#pragma once
#include "game/messages/match_start.h"

namespace localserver {

struct Record {
  uint32_t matches = 0;
  uint32_t hits = 0;
  uint32_t hitsOnHeadAndBody = 0;
  uint32_t headshotKills = 0;
  uint32_t assists = 0;
  uint32_t rounds = 0;
  uint32_t roundsSurvived = 0;
  uint32_t missions = 0;
  FIELDS(matches, hits, hitsOnHeadAndBody, headshotKills, assists, rounds, roundsSurvived, missions)

  void Count(const SaveGamePointInDbReq& result) {
    ++matches;
    hits += result.hits;
    hitsOnHeadAndBody += result.hitsOnHeadAndBody;
    headshotKills += result.headshotKills;
    assists += result.assists;
    rounds += result.rounds;
    roundsSurvived += result.roundsSurvived;
    missions += result.missions;
  }
};

}  // namespace localserver
