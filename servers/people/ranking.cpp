// Rankings of all players by points, wins and fights.
#include <algorithm>
#include <optional>

#include "messages/profile.h"
#include "messages/ranks.h"
#include "servers/server/game_server.h"

namespace servers {

namespace {

constexpr size_t maxShown = 100;
constexpr int minKills = 50;  // with fewer, the ratio is mostly luck

float PerDeath(const CharacterTotals& all) { return float(all.kill) / float(std::max(1, all.death)); }
float WinRate(const CharacterTotals& all) { return 100.f * float(all.win) / float(std::max(1, all.win + all.lose)); }

template <class Entry>
void FillPlayer(Entry& entry, const Person& account) {
  entry.rank = account.user.rank;
  entry.nickName = account.user.nick;
  entry.clanName = account.clan.clan_name;
  entry.country = account.user.nCode;
}

// For each kind of entry, Fill sets its values and returns whether the player is ranked, and SortKey is what they are
// sorted by.
bool Fill(RankedByPoints& entry, const CharacterTotals& all, const Record& record) {
  entry.point = int32_t(std::min<int64_t>(all.exp, rankMaxPoint.back()));
  entry.kda = PerDeath(all);
  return record.matches > 0;
}
bool Fill(RankedByWins& entry, const CharacterTotals& all, const Record&) {
  entry.win = all.win;
  entry.lose = all.lose;
  entry.winRate = WinRate(all);
  return all.win > 0;
}
bool Fill(RankedByFights& entry, const CharacterTotals& all, const Record& record) {
  entry.kda = PerDeath(all);
  entry.headshot = int32_t(record.headshotKills);
  entry.assist = int32_t(record.assists);
  return all.kill >= minKills;
}
auto SortKey(const RankedByPoints& entry) { return std::pair(float(entry.point), entry.kda); }
auto SortKey(const RankedByWins& entry) { return std::pair(float(entry.win), entry.winRate); }
auto SortKey(const RankedByFights& entry) { return std::pair(entry.kda, float(entry.headshot)); }

template <class Entry>
std::optional<Entry> EntryOf(const Person& person) {
  Entry entry;
  const bool isRanked = !person.banned && person.user.nick != noNickname && Fill(entry, person.Totals(), person.record);
  return isRanked ? std::optional(entry) : std::nullopt;
}

// Best first.
template <class Entry>
People Sorted(const Shared& shared) {
  std::vector<std::pair<decltype(SortKey(Entry())), const Person*>> all;
  for (const Person* person : shared.accounts.All())
    if (const auto entry = EntryOf<Entry>(*person)) all.emplace_back(SortKey(*entry), person);
  std::stable_sort(all.begin(), all.end(), [](auto& a, auto& b) { return a.first > b.first; });
  People people;
  for (auto& [key, person] : all) people.push_back(person);
  return people;
}
template <class Entry>
const People& RankingOf(Shared& shared, RankingType type) {
  constexpr double lifetime = 5;
  Ranking& ranking = shared.rankings[type];
  const double now = shared.network.Now();
  if (now >= ranking.validUntil) ranking = {now + lifetime, Sorted<Entry>(shared)};
  return ranking.people;
}

// Empty if the player is no longer ranked, for example because the account was deleted.
template <class Entry>
std::optional<Entry> Place(const People& ranking, size_t place) {
  std::optional<Entry> entry = EntryOf<Entry>(*ranking[place]);
  if (!entry) return {};
  FillPlayer(*entry, *ranking[place]);
  entry->ranking = int32_t(place + 1);
  return entry;
}

template <class Entry>
void TellOwn(Player& player, RankingType type, Entry PlatformMyRankingListAck::*part) {
  PlatformMyRankingListAck answer{.type = type};
  const People& ranking = RankingOf<Entry>(player.shared, type);
  const auto own = std::find(ranking.begin(), ranking.end(), &*std::as_const(player.account));
  const auto entry = own == ranking.end() ? std::nullopt : Place<Entry>(ranking, size_t(own - ranking.begin()));
  if (entry) {
    answer.*part = *entry;
  } else {  // not ranked yet
    const Person& person = *std::as_const(player.account);
    Fill(answer.*part, person.Totals(), person.record);
    FillPlayer(answer.*part, person);
  }
  player.Send(answer);
}
void TellOwnPlace(Player& player, const PlatformMyRankingListReq& request) {
  using Answer = PlatformMyRankingListAck;
  if (request.type == RankingType::Points) return TellOwn(player, request.type, &Answer::points);
  if (request.type == RankingType::Wins) return TellOwn(player, request.type, &Answer::wins);
  if (request.type == RankingType::Fights) return TellOwn(player, request.type, &Answer::fights);
  player.Complain("requests an unknown ranking");
}

template <class Entry>
void TellBest(Player& player, RankingType type, std::vector<Entry> PlatformRankingListAck::*part) {
  PlatformRankingListAck answer{.type = type};
  const People& ranking = RankingOf<Entry>(player.shared, type);
  for (size_t i = 0; i < std::min(ranking.size(), maxShown); ++i)
    if (const auto entry = Place<Entry>(ranking, i)) (answer.*part).push_back(*entry);
  player.Send(answer);
}
void TellRanking(Player& player, const PlatformRankingListReq& request) {
  using Answer = PlatformRankingListAck;
  if (request.type == RankingType::Points) return TellBest(player, request.type, &Answer::points);
  if (request.type == RankingType::Wins) return TellBest(player, request.type, &Answer::wins);
  if (request.type == RankingType::Fights) return TellBest(player, request.type, &Answer::fights);
  player.Complain("requests an unknown ranking");
}

}  // namespace

const Handlers rankingHandlers = {On<TellOwnPlace>(), On<TellRanking>()};

}  // namespace servers
