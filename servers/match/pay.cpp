/*
 * Settles what fighters get from a match, either when one leaves early or for everybody at the
 * end. PayAll stores each result in the player's account as unclaimed, together with the highest
 * reward that may be claimed for it, and then makes the claims for bots, which have no client to
 * do so. Both ways count for missions and, in clan modes, for the clan records.
 */
#include "servers/match/pay.h"

#include <algorithm>

#include "messages/match_start.h"
#include "servers/events/missions.h"

namespace servers {

namespace {

void CountForMissions(const MatchState& state, const Fighter& fighter, bool stayed) {
  // Observers and players whose client hasn't loaded count for nothing.
  Player* player = fighter.isObserver || !fighter.clientHasLoaded ? nullptr : state.PlayerOf(fighter);
  if (!player) return;
  CountMatch(*player, {int32_t(state.Now() - fighter.joinedAt), fighter.kills,
                       int32_t(fighter.clanRecord.headshotKills), stayed});
}

// The highest reward that a client may claim. Its counts of players, missions and seconds can differ a little from
// ours.
Reward MaxRewardFor(const MatchState& state, const Fighter& fighter, const Account& account) {
  constexpr float outfitBonus = 100, clockTolerance = 10;  // percent; seconds
  const auto hasItem = [&](uint32_t item) {
    return FindBy(account.webItems.items, &XQ_WEBITEM_DATA::item_code, item) != nullptr;
  };
  // The rank is one more than the number of better fighters on the same side, so kills of 7, 5 and
  // 5 give ranks 1, 2 and 2. Without teams everybody is compared.
  const auto isBetter = [&](const Fighter& one) {
    return state.SideOf(one) == state.SideOf(fighter) && one.kills > fighter.kills;
  };
  // All rounds played, whoever won them. They serve as both round wins and missions below, which
  // keeps the limit high enough for any share of them.
  const int rounds = state.scores[0] + state.scores[1];
  RewardFactors factors{.mode = state.Mode(),
                        .kills = fighter.kills,
                        .roundWins = rounds,
                        .missions = rounds,
                        .rank = 1 + int(std::count_if(state.fighters.begin(), state.fighters.end(), isBetter)),
                        .round = rounds + 1,
                        .timeLeft = float(state.clockEndsAt - state.Now()) - clockTolerance,
                        .pointUp = hasItem(WebItem::DoublePoints),
                        .doubleUp = hasItem(WebItem::DoubleUp),
                        .addPoint = outfitBonus};
  Reward best;
  // Tries each number of players from those present to the most there have been: with 5 left of 8
  // it tries 5, 6, 7 and 8. Points and SP are maximised separately, so they can come from
  // different numbers.
  for (factors.players = int(state.fighters.size()); factors.players <= int(state.maxFighters); ++factors.players) {
    const Reward reward = RewardFor(factors);
    best = {std::max(best.point, reward.point), std::max(best.SP, reward.SP)};
  }
  return best;
}

// Bots report their results as clients do.
void TellResult(Player& player, const MatchResult& result) {
  // Bots claim the highest points allowed, since no client has worked out a figure of its own.
  player.server.Ask(player, SaveGamePointInDbReq{.character = player.account->user.fg_usn,
                                                 .roundWins = result.hasWon,
                                                 .kills = int16_t(result.kills),
                                                 .deaths = int16_t(result.deaths),
                                                 .checkConstant = result.maxReward.point,
                                                 .headshotKills = uint8_t(result.headshots)});
}

void CountFor(const std::string& clan, const MatchState& state, Fighter& fighter, bool hasWon) {
  Player* player = fighter.isObserver ? nullptr : state.PlayerOf(fighter);
  if (!player || player->account->clan.clan_name != clan) return;  // the player has left the clan since
  ++(hasWon ? fighter.clanRecord.wins : fighter.clanRecord.losses);
  fighter.clanRecord.deaths = uint32_t(fighter.deaths);
  AddClanRecord(*player, fighter.clanRecord);
}

// Each side is a clan. A clan that is left alone has won.
void CountClans(MatchState& state) {
  const auto isThere = [&](eTEAMFLAG side) {
    return std::any_of(state.fighters.begin(), state.fighters.end(),
                       [&](const Fighter& one) { return !one.isObserver && state.SideOf(one) == side; });
  };
  const bool red = isThere(eTEAMFLAG::REDTEAM), blue = isThere(eTEAMFLAG::BLUETEAM);
  const auto& [redScore, blueScore] = state.scores;
  // A draw leaves no record, but only while both clans are still there.
  if (redScore == blueScore && red && blue) return;
  // Presence comes before score: if blue leads 5 to 3 but has left, red wins.
  const bool blueWins = !red || (blue && blueScore > redScore);
  // The winner goes first. The flags serve as indices, 0 for red and 1 for blue.
  AddClanResult(state.server.shared, state.clans[blueWins], state.clans[!blueWins]);
  for (Fighter& fighter : state.fighters) {
    const bool isBlue = IsBlue(state.SideOf(fighter));
    CountFor(state.clans[isBlue], state, fighter, isBlue == blueWins);
  }
}

int32_t WornSet(const MatchState& state, const Fighter& fighter) {
  // Where there are rounds, someone who joined but never spawned has worn out nothing. The result
  // is then -1, as it is in event mode, instead of a weapon set.
  const bool hasOnlyWaited = HasRounds(state.Mode()) && fighter.spawnedAt == 0;
  return state.Mode() == EGameModeType::MODETYPE_EVENT || hasOnlyWaited ? -1 : fighter.weaponSet;
}

}  // namespace

// Call this once for a leaver, who must then be gone from the fighters before PayAll runs, or the
// match would count twice.
void PayLeaver(MatchState& state, Fighter& fighter) {
  CountForMissions(state, fighter, false);
  if (Player* player = state.PlayerOf(fighter); player && !fighter.isObserver && fighter.clientHasLoaded)
    ApplyMissingWear(*player, WornSet(state, fighter));
  // Leaving counts as a loss for the clan record, whatever the score is.
  if (IsForClans(state.Mode())) CountFor(state.clans[IsBlue(state.SideOf(fighter))], state, fighter, false);
}

void PayAll(MatchState& state) {
  for (const Fighter& fighter : state.fighters) {
    CountForMissions(state, fighter, true);
    Player* player = state.PlayerOf(fighter);
    // Bots are accepted without a loaded client.
    if (player && !fighter.isObserver && (fighter.clientHasLoaded || fighter.bot))
      player->account->unclaimedResult = {state.HasWon(fighter),
                                          fighter.kills,
                                          fighter.deaths,
                                          int32_t(fighter.clanRecord.headshotKills),
                                          MaxRewardFor(state, fighter, *player->account),
                                          WornSet(state, fighter)};
  }
  // Comes after the loop, because it changes the clan records of the fighters.
  if (IsForClans(state.Mode())) CountClans(state);
  // A second pass, so that no bot makes its claim before everybody's result is stored. TellResult
  // gets a copy, which stays intact whatever the claim does to the account.
  for (const Fighter& fighter : state.fighters)
    if (Player* player = state.PlayerOf(fighter);
        player && player->FightsWithoutClient() && player->account->unclaimedResult)
      TellResult(*player, MatchResult(*player->account->unclaimedResult));
}

}  // namespace servers
