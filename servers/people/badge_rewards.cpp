// Emblems and titles for match statistics.
#include "servers/people/badge_rewards.h"

#include <algorithm>

#include "messages/find.h"
#include "messages/lobby.h"
#include "messages/profile.h"

namespace servers {

namespace {

// Everything that a player has ever achieved, as counts.
struct Career {
  explicit Career(const Account& account)
      : matches(account.record.matches),
        headshots(account.record.headshotKills),
        assists(account.record.assists),
        survived(account.record.roundsSurvived),
        missions(account.record.missions),
        rank(uint32_t(account.user.rank)),
        wins(uint32_t(account.Totals().win)),
        kills(uint32_t(account.Totals().kill)) {}
  uint32_t matches, headshots, assists, survived, missions, rank, wins, kills;
};

struct Reward {
  int32_t id;
  uint32_t Career::*count;
  uint32_t min;
};
constexpr Reward emblems[] = {
    {1, &Career::matches, 1},   {2, &Career::matches, 5},      {3, &Career::kills, 25},
    {4, &Career::survived, 10}, {5, &Career::assists, 10},     {6, &Career::wins, 5},
    {7, &Career::kills, 100},   {8, &Career::matches, 25},     {9, &Career::headshots, 25},
    {10, &Career::wins, 15},    {11, &Career::missions, 5},    {12, &Career::kills, 300},
    {13, &Career::assists, 75}, {14, &Career::headshots, 75},  {15, &Career::missions, 20},
    {16, &Career::kills, 750},  {17, &Career::wins, 50},       {18, &Career::matches, 150},
    {19, &Career::rank, 20},    {20, &Career::headshots, 400}, {21, &Career::survived, 400},
    {22, &Career::wins, 200},   {23, &Career::rank, 40},
};
constexpr Reward titles[] = {
    {1, &Career::matches, 2},     {2, &Career::kills, 10},        {3, &Career::survived, 5},
    {4, &Career::headshots, 5},   {5, &Career::wins, 3},          {6, &Career::missions, 2},
    {7, &Career::missions, 10},   {8, &Career::survived, 50},     {9, &Career::headshots, 50},
    {10, &Career::kills, 200},    {11, &Career::assists, 40},     {12, &Career::kills, 500},
    {13, &Career::survived, 150}, {14, &Career::wins, 30},        {15, &Career::matches, 100},
    {16, &Career::assists, 150},  {17, &Career::wins, 75},        {18, &Career::headshots, 200},
    {19, &Career::survived, 300}, {20, &Career::wins, 120},       {21, &Career::rank, 30},
    {22, &Career::kills, 5000},   {23, &Career::headshots, 1000},
};

template <class Owned>
bool IsIn(const Owned& owned, const Reward& reward) {
  return std::any_of(owned.begin(), owned.end(), [&](auto& one) { return one.define_id == reward.id; });
}
template <class Owned, size_t Many>
uint32_t CountOf(const Reward (&rewards)[Many], const Owned& owned) {
  return uint32_t(std::count_if(std::begin(rewards), std::end(rewards), [&](auto& one) { return IsIn(owned, one); }));
}
// The next one that the player has earned and doesn't own yet.
template <class Owned, size_t Many>
const Reward* Next(const Reward (&rewards)[Many], const Owned& owned, const Career& career) {
  const auto next = std::find_if(std::begin(rewards), std::end(rewards), [&](const Reward& reward) {
    return career.*reward.count >= reward.min && !IsIn(owned, reward);
  });
  return next == std::end(rewards) ? nullptr : next;
}

// Requested when the player returns to the lobby. Gives one at a time, and no more than the player has played matches,
// so that they are spread out and none comes right after signing in.
void GiveNextBadge(Player& player, const EmblemStateReq&) {
  const Account& account = *player.account;
  const auto& ownEmblems = account.emblems.emblems;
  const auto& ownTitles = account.titles.titles;
  const Career career(account);
  if (CountOf(emblems, ownEmblems) + CountOf(titles, ownTitles) >= career.matches) return;
  const auto* emblem = Next(emblems, ownEmblems, career);
  const auto* title = Next(titles, ownTitles, career);
  if (emblem && (!title || ownEmblems.size() <= ownTitles.size())) {
    GiveEmblem(player, emblem->id);
  } else if (title) {
    GiveTitle(player, title->id);
  }
}

}  // namespace

void GiveEmblem(Player& player, int32_t id) {
  auto& owned = player.account->emblems.emblems;
  if (FindBy(owned, &XQ_EMBLEM::define_id, id)) return;
  owned.push_back({id, true, permanentDays, 0});
  player.Send(EmblemAcquireNotice{id, permanentDays});
}
void GiveTitle(Player& player, int32_t id) {
  auto& owned = player.account->titles.titles;
  if (FindBy(owned, &XQ_TITLE::define_id, id)) return;
  owned.push_back({id, true, permanentDays});
  player.Send(TitleAcquireNotice{id, permanentDays});
}

const Handlers badgeHandlers = {On<GiveNextBadge>()};

}  // namespace servers
