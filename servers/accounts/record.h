// An account's match statistics, apart from those in its characters.
#pragma once
#include "messages/match_start.h"
#include "messages/reward.h"

namespace servers {

// The servers' own result of a match that a player has finished. The client reports the reward once; the servers accept
// no more than the maximum stored here.
struct MatchResult {
  bool hasWon = false;
  int32_t kills = 0, deaths = 0, headshots = 0;
  Reward maxReward;
  int32_t set = 0;  // the last weapon set; -1 = the mode has its own weapons
};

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

  void Count(const SaveGamePointInDbReq& claim, const MatchResult& result) {
    ++matches;
    hits += claim.hits;
    hitsOnHeadAndBody += claim.hitsOnHeadAndBody;
    headshotKills += uint32_t(result.headshots);
    assists += claim.assists;
    rounds += claim.rounds;
    roundsSurvived += claim.roundsSurvived;
    missions += claim.missions;
  }
};

}  // namespace servers
