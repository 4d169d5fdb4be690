#include "servers/match/pay.h"

#include <algorithm>

#include "messages/match_start.h"
#include "servers/events/missions.h"

namespace servers {

namespace {

void CountDeeds(const Battle& battle, const Fighter& fighter, bool stayed) {
  Player* player = fighter.isObserver || !fighter.clientHasLoaded ? nullptr : battle.PlayerOf(fighter);
  if (!player) return;
  CountMatch(*player, {int32_t(battle.Now() - fighter.joinedAt), fighter.kills,
                       int32_t(fighter.clanRecord.headshotKills), stayed});
}

// The highest reward that a client may claim. Its counts of players, missions and seconds can differ a little from
// ours.
Reward MaxRewardFor(const Battle& battle, const Fighter& fighter, const Account& account) {
  constexpr float outfitBonus = 100, clockTolerance = 10;  // percent; seconds
  const auto hasItem = [&](uint32_t item) {
    return FindBy(account.webItems.items, &XQ_WEBITEM_DATA::item_code, item) != nullptr;
  };
  const auto isBetter = [&](const Fighter& one) {
    return battle.SideOf(one) == battle.SideOf(fighter) && one.kills > fighter.kills;
  };
  const int rounds = battle.scores[0] + battle.scores[1];
  Merits merits{.mode = battle.Mode(),
                .kills = fighter.kills,
                .roundWins = rounds,
                .missions = rounds,
                .rank = 1 + int(std::count_if(battle.fighters.begin(), battle.fighters.end(), isBetter)),
                .round = rounds + 1,
                .timeLeft = float(battle.clockEndsAt - battle.Now()) - clockTolerance,
                .pointUp = hasItem(WebItem::DoublePoints),
                .doubleUp = hasItem(WebItem::DoubleUp),
                .addPoint = outfitBonus};
  Reward best;
  for (merits.players = int(battle.fighters.size()); merits.players <= int(battle.maxFighters); ++merits.players) {
    const Reward reward = RewardFor(merits);
    best = {std::max(best.point, reward.point), std::max(best.SP, reward.SP)};
  }
  return best;
}

// Bots report their results as clients do.
void TellResult(Player& player, const MatchResult& result) {
  player.server.Ask(player, SaveGamePointInDbReq{.character = player.account->user.fg_usn,
                                                 .roundWins = result.hasWon,
                                                 .kills = int16_t(result.kills),
                                                 .deaths = int16_t(result.deaths),
                                                 .checkConstant = result.most.point,
                                                 .headshotKills = uint8_t(result.headshots)});
}

void CountFor(const std::string& clan, const Battle& battle, Fighter& fighter, bool hasWon) {
  Player* player = fighter.isObserver ? nullptr : battle.PlayerOf(fighter);
  if (!player || player->account->clan.clan_name != clan) return;  // the player has left the clan since
  ++(hasWon ? fighter.clanRecord.wins : fighter.clanRecord.losses);
  fighter.clanRecord.deaths = uint32_t(fighter.deaths);
  AddClanRecord(*player, fighter.clanRecord);
}

// Each side is a clan. A clan that is left alone has won.
void CountClans(Battle& battle) {
  const auto isThere = [&](eTEAMFLAG side) {
    return std::any_of(battle.fighters.begin(), battle.fighters.end(),
                       [&](const Fighter& one) { return !one.isObserver && battle.SideOf(one) == side; });
  };
  const bool red = isThere(eTEAMFLAG::REDTEAM), blue = isThere(eTEAMFLAG::BLUETEAM);
  const auto& [redScore, blueScore] = battle.scores;
  if (redScore == blueScore && red && blue) return;
  const bool blueWins = !red || (blue && blueScore > redScore);
  AddClanResult(battle.server.shared, battle.clans[blueWins], battle.clans[!blueWins]);
  for (Fighter& fighter : battle.fighters) {
    const bool isBlue = IsBlue(battle.SideOf(fighter));
    CountFor(battle.clans[isBlue], battle, fighter, isBlue == blueWins);
  }
}

}  // namespace

void PayLeaver(Battle& battle, Fighter& fighter) {
  CountDeeds(battle, fighter, false);
  if (IsForClans(battle.Mode())) CountFor(battle.clans[IsBlue(battle.SideOf(fighter))], battle, fighter, false);
}

void PayAll(Battle& battle) {
  for (const Fighter& fighter : battle.fighters) {
    CountDeeds(battle, fighter, true);
    Player* player = battle.PlayerOf(fighter);
    if (player && !fighter.isObserver && (fighter.clientHasLoaded || fighter.bot))
      player->account->unpaid = {battle.HasWon(fighter),
                                 fighter.kills,
                                 fighter.deaths,
                                 int32_t(fighter.clanRecord.headshotKills),
                                 MaxRewardFor(battle, fighter, *player->account),
                                 battle.Mode() == EGameModeType::MODETYPE_EVENT ? -1 : fighter.weaponSet};
  }
  if (IsForClans(battle.Mode())) CountClans(battle);
  for (const Fighter& fighter : battle.fighters)
    if (Player* player = battle.PlayerOf(fighter); player && player->FightsByHimself() && player->account->unpaid)
      TellResult(*player, MatchResult(*player->account->unpaid));
}

}  // namespace servers
