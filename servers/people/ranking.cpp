// Where the players stand among all, by points, wins and fights.
#include <algorithm>

#include "messages/profile.h"
#include "servers/server/game_server.h"

namespace servers {

namespace {

constexpr size_t shown = 100;
constexpr int leastKills = 50;  // before that, how they fight is chance

float PerDeath(const XQ_CHARACTER& who) { return float(who.kill) / float(std::max(1, who.death)); }
float WinRate(const XQ_CHARACTER& who) { return 100.f * float(who.win) / float(std::max(1, who.win + who.lose)); }

template <class Entry>
void Introduce(Entry& entry, const Person& account) {
  entry.rank = account.user.rank;
  entry.nickName = account.user.nick;
  entry.clanName = account.clan.clan_name;
  entry.country = account.user.nCode;
}

// Each kind of entry: who is ranked at all, what is told of him, and what comes first.
bool Fill(RankedByPoints& entry, const XQ_CHARACTER& who, const Record&) {
  entry.point = who.exp;
  entry.kda = PerDeath(who);
  return who.exp > 0;
}
bool Fill(RankedByWins& entry, const XQ_CHARACTER& who, const Record&) {
  entry.win = who.win;
  entry.lose = who.lose;
  entry.winRate = WinRate(who);
  return who.win > 0;
}
bool Fill(RankedByFights& entry, const XQ_CHARACTER& who, const Record& record) {
  entry.kda = PerDeath(who);
  entry.headshot = int32_t(record.headshotKills);
  entry.assist = int32_t(record.assists);
  return who.kill >= leastKills;
}
auto Worth(const RankedByPoints& entry) { return std::pair(float(entry.point), entry.kda); }
auto Worth(const RankedByWins& entry) { return std::pair(float(entry.win), entry.winRate); }
auto Worth(const RankedByFights& entry) { return std::pair(entry.kda, float(entry.headshot)); }

template <class Entry>
std::vector<Entry> Ranking(const Shared& shared) {
  std::vector<Entry> all;
  for (const Person* person : shared.accounts.All()) {
    const XQ_CHARACTER* who = person->MainCharacter();
    Entry entry;
    if (!who || person->banned || person->user.nick == noNickname || !Fill(entry, *who, person->record)) continue;
    Introduce(entry, *person);
    all.push_back(std::move(entry));
  }
  std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return Worth(a) > Worth(b); });
  for (size_t i = 0; i < all.size(); ++i) all[i].ranking = int32_t(i + 1);
  return all;
}

template <class Entry>
void TellOwn(Player& player, RankingType type, Entry PlatformMyRankingListAck::*part) {
  PlatformMyRankingListAck answer{.type = type};
  Entry& own = answer.*part;
  for (const Entry& entry : Ranking<Entry>(player.shared))
    if (entry.nickName == player.account->user.nick) own = entry;
  if (own.ranking == 0) Introduce(own, *player.account);  // not ranked yet
  player.Send(answer);
}
void TellOwnPlace(Player& player, const PlatformMyRankingListReq& request) {
  using Answer = PlatformMyRankingListAck;
  if (request.type == RankingType::Points) return TellOwn(player, request.type, &Answer::points);
  if (request.type == RankingType::Wins) return TellOwn(player, request.type, &Answer::wins);
  if (request.type == RankingType::Fights) return TellOwn(player, request.type, &Answer::fights);
  player.Complain("wants a ranking that there isn't");
}

template <class Entry>
void TellBest(Player& player, RankingType type, std::vector<Entry> PlatformRankingListAck::*part) {
  PlatformRankingListAck answer{.type = type};
  answer.*part = Ranking<Entry>(player.shared);
  (answer.*part).resize(std::min((answer.*part).size(), shown));
  player.Send(answer);
}
void TellRanking(Player& player, const PlatformRankingListReq& request) {
  using Answer = PlatformRankingListAck;
  if (request.type == RankingType::Points) return TellBest(player, request.type, &Answer::points);
  if (request.type == RankingType::Wins) return TellBest(player, request.type, &Answer::wins);
  if (request.type == RankingType::Fights) return TellBest(player, request.type, &Answer::fights);
  player.Complain("wants a ranking that there isn't");
}

}  // namespace

const Handlers rankingHandlers = {On<TellOwnPlace>(), On<TellRanking>()};

}  // namespace servers
