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

UserProfileInfoNotice CareerOf(const Account& account) {
  const Record& record = account.record;
  UserProfileInfoNotice career{.nickname = account.user.nick,
                               .rank = account.user.rank,
                               .emblem = account.emblems.current,
                               .title = account.titles.current,
                               .hit = record.hits,
                               .round = record.rounds,
                               .headchest_hit = record.hitsOnHeadAndBody,
                               .headshot_kill = record.headshotKills,
                               .assist_count = record.assists,
                               .total_survival_round = record.roundsSurvived,
                               .total_round = record.rounds,
                               .success_mission = record.missions,
                               .nCode = account.user.nCode};
  if (const XQ_CHARACTER* character = account.MainCharacter()) {
    career.win = character->win;
    career.lose = character->lose;
    career.kill = character->kill;
    career.death = character->death;
  }
  return career;
}

PlatformClanUserRecordNotice CareerInClan(const ClanRecord& record) {
  return {.win = int32_t(record.wins),
          .lose = int32_t(record.losses),
          .kill = int32_t(record.kills),
          .death = int32_t(record.deaths),
          .assist = int32_t(record.assists),
          .hit = int32_t(record.hits),
          .headchest_hit = int32_t(record.hitsOnHeadAndBody),
          .headshot_kill = int32_t(record.headshotKills),
          .match_count = int32_t(record.wins + record.losses)};
}

// What he wears or bears.
UserProfileItemInfoNotice ItemsOf(const Account& account, const UserProfileCharacterInfoNotice& looks) {
  UserProfileItemInfoNotice items;
  const auto add = [&](int64_t serial) {
    const XQ_ITEM* item = account.FindItem(serial);
    if (item && !FindBy(items.items, &XQ_ITEM::iasn, item->iasn)) items.items.push_back(*item);
  };
  for (const int64_t serial : looks.equip_status) add(serial);
  for (const XQ_WARE& ware : account.wares.wares)
    for (const int32_t serial : ware.iware) add(serial);
  return items;
}

void ShowCard(Player& player, const UserProfileReq& request) {
  const Account* account = Find(player, request.nickname);
  if (!account) return player.Send(UserProfileInfoNotice{});
  UserProfileCharacterInfoNotice looks;
  if (const XQ_CHARACTER* character = account->MainCharacter()) looks = {character->army, character->equip_status};
  player.Send(CareerOf(*account));
  player.Send(looks);
  player.Send(UserProfileWareInfoNotice{account->wares.wares});
  player.Send(ItemsOf(*account, looks));
  player.Send(UserClanIdCardEtcInfoNotice{account->clan.clan_id, account->clan.clan_name});
  player.Send(CareerInClan(account->clanLife.record));
}

}  // namespace

const Handlers profileHandlers = {On<Check>(), On<ShowCard>()};

}  // namespace localserver
