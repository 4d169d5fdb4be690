// The results of clan matches, for the clans and for their members.
#include <algorithm>

#include "messages/match_rounds.h"
#include "servers/clans/clans.h"
#include "servers/server/game_server.h"

namespace servers {

namespace {

// Books what a clan match leaves behind: statistics for the members, wins and points for the
// clans. CountKill fills a ClanRecord, AddClanRecord adds one to the player's account and permits
// one report, and CountReported uses that permission up to add what the client counted. A report
// without a preceding AddClanRecord is dropped.
void Add(ClanRecord& record, const ClanRecord& more) {
  record.wins += more.wins;
  record.losses += more.losses;
  record.kills += more.kills;
  record.deaths += more.deaths;
  record.headshotKills += more.headshotKills;
  record.rifleKills += more.rifleKills;
  record.sniperKills += more.sniperKills;
  record.grenadeKills += more.grenadeKills;
}

// Only the client can count these. The servers know everything else.
void CountReported(Player& player, const PlatformSaveClanPointReq& request) {
  if (!std::exchange(player.mayReportClanMatch, false)) return;  // nothing to report, or not a member any more
  ClanRecord& record = player.account->clanData.record;
  record.assists += request.assists;
  record.hits += request.hits;
  // Capped by the hits of the same report: 12 out of 10 hits count as 10.
  record.hitsOnHeadAndBody += std::min(request.hitsOnHeadAndBody, request.hits);
}

}  // namespace

void CountKill(const WeaponRow* weapon, bool head, ClanRecord& record) {
  ++record.kills;
  record.headshotKills += head;
  // Each kill lands in one of three groups; an unknown weapon (null) counts as a rifle.
  if (weapon && weapon->IsThrown()) ++record.grenadeKills;
  else if (weapon && weapon->group == WeaponGroup::Sniper) ++record.sniperKills;
  else ++record.rifleKills;
}

void AddClanRecord(Player& player, const ClanRecord& match) {
  if (!HasClan(*player.account)) return;
  Add(player.account->clanData.record, match);
  player.mayReportClanMatch = true;
}

void AddClanResult(Shared& shared, const std::string& winner, const std::string& loser) {
  constexpr uint32_t forVictory = 30, forDefeat = 5;
  // A name without a clan is skipped, and the other side still gets its points.
  if (Clan* clan = shared.clans.Change().Find(winner)) {
    ++clan->wins;
    clan->points += forVictory;
  }
  if (Clan* clan = shared.clans.Change().Find(loser)) {
    ++clan->losses;
    clan->points += forDefeat;
  }
}

const Handlers clanMatchHandlers = {On<CountReported>()};

}  // namespace servers
