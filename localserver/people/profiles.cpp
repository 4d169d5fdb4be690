// Who a player is: what others see when they look at his card.
#include "game/messages/profile.h"

#include "game/messages/find.h"
#include "localserver/server/game_server.h"

namespace localserver {

namespace {

const Account* Find(const Player& player, const std::string& nickname) {
  return player.shared.accounts.FindNickname(nickname);
}

void Check(Player& player, const UserProfileCheckReq& request) {
  player.Send(UserProfileCheckAck{Find(player, request.nickname) != nullptr});
}

void ShowCard(Player& player, const UserProfileReq& request) {
  const Account* found = Find(player, request.nickname);
  if (!found) return player.Send(UserProfileInfoNotice{});
  const Account& account = *found;
  UserProfileInfoNotice info{.nickname = account.user.nick,
                             .rank = account.user.rank,
                             .emblem = account.emblems.current,
                             .title = account.titles.current,
                             .hit = account.record.hits,
                             .round = account.record.rounds,
                             .headchest_hit = account.record.hitsOnHeadAndBody,
                             .headshot_kill = account.record.headshotKills,
                             .assist_count = account.record.assists,
                             .total_survival_round = account.record.roundsSurvived,
                             .total_round = account.record.rounds,
                             .success_mission = account.record.missions,
                             .nCode = account.user.nCode};
  UserProfileCharacterInfoNotice looks;
  if (const XQ_CHARACTER* character = account.MainCharacter()) {
    info.win = character->win;
    info.lose = character->lose;
    info.kill = character->kill;
    info.death = character->death;
    looks = {character->army, character->equip_status};
  }
  UserProfileItemInfoNotice items;  // those that he wears or bears
  const auto add = [&](int64_t serial) {
    const XQ_ITEM* item = account.FindItem(serial);
    if (item && !FindBy(items.items, &XQ_ITEM::iasn, item->iasn)) items.items.push_back(*item);
  };
  for (const int64_t serial : looks.equip_status) add(serial);
  for (const XQ_WARE& ware : account.wares.wares)
    for (const int32_t serial : ware.iware) add(serial);

  player.Send(info);
  player.Send(looks);
  player.Send(UserProfileWareInfoNotice{account.wares.wares});
  player.Send(items);
  player.Send(UserClanIdCardEtcInfoNotice{account.clan.clan_id, account.clan.clan_name});
  const ClanRecord& inClan = account.clanLife.record;
  player.Send(PlatformClanUserRecordNotice{.win = int32_t(inClan.wins),
                                           .lose = int32_t(inClan.losses),
                                           .kill = int32_t(inClan.kills),
                                           .death = int32_t(inClan.deaths),
                                           .assist = int32_t(inClan.assists),
                                           .hit = int32_t(inClan.hits),
                                           .headchest_hit = int32_t(inClan.hitsOnHeadAndBody),
                                           .headshot_kill = int32_t(inClan.headshotKills),
                                           .match_count = int32_t(inClan.wins + inClan.losses)});
}

}  // namespace

const Handlers profileHandlers = {On<Check>(), On<ShowCard>()};

}  // namespace localserver
