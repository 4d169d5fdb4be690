#include "localserver/match/pay.h"

#include <algorithm>

#include "game/messages/match_start.h"
#include "localserver/missions.h"

namespace localserver {

namespace {

void CountDeeds(const Battle& battle, const Fighter& fighter, bool stayed) {
  Player* player = fighter.watches || !fighter.loaded ? nullptr : battle.PlayerOf(fighter);
  if (!player) return;
  CountMatch(*player,
             {int32_t(battle.Now() - fighter.since), fighter.kills, int32_t(fighter.forClan.headshotKills), stayed});
}

// The most is what he would get as the best of all. Clients have their own counts of players, rounds and seconds, which
// differ a little.
MatchResult ResultOf(const Battle& battle, const Fighter& fighter, const Account& account) {
  const auto had = [&](uint32_t item) {
    return FindBy(account.webItems.items, &XQ_WEBITEM_DATA::item_code, item) != nullptr;
  };
  constexpr int many = 8;
  constexpr float forClothes = 100;  // percent
  const int rounds = battle.scores[0] + battle.scores[1];
  Merits best{.mode = battle.Mode(),
              .players = many,
              .kills = fighter.kills,
              .roundWins = rounds,
              .missions = rounds,
              .rank = 1,
              .round = rounds + 1,
              .pointUp = had(WebItem::DoublePoints),
              .doubleUp = had(WebItem::DoubleUp),
              .addPoint = forClothes};
  const Reward ofFew = RewardFor(best);
  best.players = std::max(many, int(battle.fighters.size()));
  const Reward ofAll = RewardFor(best);
  return {battle.HasWon(fighter),
          fighter.kills,
          fighter.deaths,
          int32_t(fighter.forClan.headshotKills),
          {std::max(ofFew.point, ofAll.point), std::max(ofFew.SP, ofAll.SP)}};
}

// Clients tell their results themselves.
void TellResultOf(const Battle& battle, const Fighter& bot, Player& player) {
  constexpr int32_t forPlaying = 30, forKill = 30;
  battle.server.Ask(player, SaveGamePointInDbReq{.character = player.account->user.fg_usn,
                                                 .roundWins = battle.HasWon(bot),
                                                 .kills = int16_t(bot.kills),
                                                 .deaths = int16_t(bot.deaths),
                                                 .checkConstant = forPlaying + forKill * bot.kills,
                                                 .headshotKills = uint8_t(bot.forClan.headshotKills)});
}

void CountFor(const std::string& clan, const Battle& battle, Fighter& fighter, bool hasWon) {
  Player* player = fighter.watches ? nullptr : battle.PlayerOf(fighter);
  if (!player || player->account->clan.clan_name != clan) return;  // it let him go meanwhile
  ++(hasWon ? fighter.forClan.wins : fighter.forClan.losses);
  fighter.forClan.deaths = uint32_t(fighter.deaths);
  CountForClan(*player, fighter.forClan);
}

// Each side is a clan; who is left alone has won.
void CountClans(Battle& battle) {
  const auto isThere = [&](eTEAMFLAG side) {
    return std::any_of(battle.fighters.begin(), battle.fighters.end(),
                       [&](const Fighter& one) { return battle.SideOf(one) == side; });
  };
  const bool red = isThere(eTEAMFLAG::REDTEAM), blue = isThere(eTEAMFLAG::BLUETEAM);
  const auto& [redScore, blueScore] = battle.scores;
  if (redScore == blueScore && red && blue) return;
  const bool blueWins = !red || (blue && blueScore > redScore);
  CountForClans(battle.server.world, battle.clans[blueWins], battle.clans[!blueWins]);
  for (Fighter& fighter : battle.fighters) {
    const bool isBlue = IsBlue(battle.SideOf(fighter));
    CountFor(battle.clans[isBlue], battle, fighter, isBlue == blueWins);
  }
}

}  // namespace

void PayWhoLeaves(Battle& battle, Fighter& fighter) {
  CountDeeds(battle, fighter, false);
  if (IsForClans(battle.Mode())) CountFor(battle.clans[IsBlue(battle.SideOf(fighter))], battle, fighter, false);
}

void PayAll(Battle& battle) {
  for (const Fighter& fighter : battle.fighters) {
    CountDeeds(battle, fighter, true);
    Player* player = battle.PlayerOf(fighter);
    if (player && !fighter.watches && (fighter.loaded || fighter.bot))
      player->account->unpaid = ResultOf(battle, fighter, *player->account);
  }
  if (IsForClans(battle.Mode())) CountClans(battle);
  for (const Fighter& fighter : battle.fighters)
    if (Player* player = battle.PlayerOf(fighter); player && player->FightsByHimself() && !fighter.watches)
      TellResultOf(battle, fighter, *player);
}

}  // namespace localserver
