// Match statistics that bots start with. After that, their matches count like everybody's.
#include "messages/ranks.h"
#include "servers/bots/bots.h"

namespace servers {

void AddStatistics(Account& account, uint32_t index) {
  constexpr uint32_t pointsPerMatch = 420;
  XQ_CHARACTER& character = account.characters.characters.at(0);
  const int32_t rank = account.user.rank;
  // The rank's own range of points: from one above the previous rank's maximum, or 0 for the
  // lowest rank, to its own.
  const int32_t begins = rank ? rankMaxPoint[size_t(rank - 1)] + 1 : 0, ends = rankMaxPoint[size_t(rank)];
  const auto part = [&](uint32_t of, uint32_t min, uint32_t max) {  // in percent; differs from bot to bot
    // Gives min up to max - 1 percent: for 5 to 95, index 3 gives 5 + 111 % 90 = 26, and index 0
    // just 5.
    return of * (min + index * 37 % (max - min)) / 100;
  };
  character.exp = begins + int32_t(part(uint32_t(ends - begins), 5, 95));

  Record& record = account.record;
  // The added 1 rules out 0 matches: 2100 points give 2100 / 420 + 1 = 6. Wins stay below 70% of
  // them, so losses can't be negative.
  record.matches = uint32_t(character.exp) / pointsPerMatch + 1;
  const uint32_t kills = part(record.matches, 450, 900);
  character.win = int32_t(part(record.matches, 25, 70));
  character.lose = int32_t(record.matches) - character.win;
  character.kill = int32_t(kills);
  character.death = int32_t(part(kills, 70, 160));
  record.hits = kills * 5;
  record.hitsOnHeadAndBody = part(record.hits, 30, 65);
  record.headshotKills = part(kills, 8, 25);
  record.assists = part(kills, 10, 40);
  record.rounds = record.matches * 2;
  record.roundsSurvived = part(record.rounds, 20, 60);
  record.missions = record.matches / 9;
}

}  // namespace servers
