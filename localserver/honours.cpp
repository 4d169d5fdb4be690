// Emblems and titles for what a player has done in his matches.
#include <algorithm>

#include "game/messages/lobby.h"
#include "game/messages/profile.h"
#include "localserver/game_server.h"

namespace localserver {

namespace {

// What has been done, and how often.
struct Deeds {
  explicit Deeds(const Account& account)
      : matches(account.record.matches),
        headshots(account.record.headshotKills),
        assists(account.record.assists),
        survived(account.record.roundsSurvived),
        missions(account.record.missions),
        rank(uint32_t(account.user.rank)) {
    for (const XQ_CHARACTER& character : account.characters.characters) {
      wins += uint32_t(character.win);
      kills += uint32_t(character.kill);
    }
  }
  uint32_t matches, headshots, assists, survived, missions, rank, wins = 0, kills = 0;
};

struct Reward {
  int32_t id;
  uint32_t Deeds::*deed;
  uint32_t least;
};
constexpr Reward emblems[] = {
    {1, &Deeds::matches, 1},     {2, &Deeds::matches, 5},     {3, &Deeds::kills, 25},     {4, &Deeds::survived, 10},
    {5, &Deeds::assists, 10},    {6, &Deeds::wins, 5},        {7, &Deeds::kills, 100},    {8, &Deeds::matches, 25},
    {9, &Deeds::headshots, 25},  {10, &Deeds::wins, 15},      {11, &Deeds::missions, 5},  {12, &Deeds::kills, 300},
    {13, &Deeds::assists, 75},   {14, &Deeds::headshots, 75}, {15, &Deeds::missions, 20}, {16, &Deeds::kills, 750},
    {17, &Deeds::wins, 50},      {18, &Deeds::matches, 150},  {19, &Deeds::rank, 20},     {20, &Deeds::headshots, 400},
    {21, &Deeds::survived, 400}, {22, &Deeds::wins, 200},     {23, &Deeds::rank, 40},
};
constexpr Reward titles[] = {
    {1, &Deeds::matches, 2},     {2, &Deeds::kills, 10},        {3, &Deeds::survived, 5},
    {4, &Deeds::headshots, 5},   {5, &Deeds::wins, 3},          {6, &Deeds::missions, 2},
    {7, &Deeds::missions, 10},   {8, &Deeds::survived, 50},     {9, &Deeds::headshots, 50},
    {10, &Deeds::kills, 200},    {11, &Deeds::assists, 40},     {12, &Deeds::kills, 500},
    {13, &Deeds::survived, 150}, {14, &Deeds::wins, 30},        {15, &Deeds::matches, 100},
    {16, &Deeds::assists, 150},  {17, &Deeds::wins, 75},        {18, &Deeds::headshots, 200},
    {19, &Deeds::survived, 300}, {20, &Deeds::wins, 120},       {21, &Deeds::rank, 30},
    {22, &Deeds::kills, 5000},   {23, &Deeds::headshots, 1000},
};

// The next one that he has earned and doesn't own yet.
template <class Owned, size_t Many>
const Reward* Next(const Reward (&rewards)[Many], const Owned& owned, const Deeds& deeds) {
  const auto next = std::find_if(std::begin(rewards), std::end(rewards), [&](const Reward& reward) {
    const auto isIt = [&](auto& one) { return one.define_id == reward.id; };
    return deeds.*reward.deed >= reward.least && std::none_of(owned.begin(), owned.end(), isIt);
  });
  return next == std::end(rewards) ? nullptr : next;
}

// One at a time, whenever the player comes back to the lobby: each has its moment.
void Honour(Player& player, const EmblemStateReq&) {
  Account& account = *player.account;
  const Deeds deeds(account);
  const auto* emblem = Next(emblems, account.emblems.emblems, deeds);
  const auto* title = Next(titles, account.titles.titles, deeds);
  if (emblem && (!title || account.emblems.emblems.size() <= account.titles.titles.size())) {
    account.emblems.emblems.push_back({emblem->id, true, forEver, 0});
    player.Send(EmblemAcquireNotice{emblem->id, forEver});
  } else if (title) {
    account.titles.titles.push_back({title->id, true, forEver});
    player.Send(TitleAcquireNotice{title->id, forEver});
  }
}

}  // namespace

const Handlers honourHandlers = {On<Honour>()};

}  // namespace localserver
