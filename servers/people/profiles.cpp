// Player profiles, as other players see them.
#include "messages/profile.h"

#include <algorithm>

#include "messages/find.h"
#include "messages/rooms.h"
#include "servers/server/game_server.h"

namespace servers {

namespace {

const Account* Find(const Player& player, const std::string& nickname) {
  return player.shared.accounts.FindNickname(nickname);
}

void Check(Player& player, const UserProfileCheckReq& request) {
  using enum UserProfileCheckAck::Result;
  player.Send(UserProfileCheckAck{Find(player, request.nickname) ? Known : Nobody});
}

UserProfileInfoNotice CareerOf(const Account& account) {
  const Record& record = account.record;
  const CharacterTotals totals = account.Totals();
  return {.nickname = account.user.nick,
          .rank = account.user.rank,
          .emblem = account.emblems.current,
          .title = account.titles.current,
          .win = totals.win,
          .lose = totals.lose,
          .kill = totals.kill,
          .death = totals.death,
          .hit = record.hits,
          .round = record.rounds,
          .headchest_hit = record.hitsOnHeadAndBody,
          .headshot_kill = record.headshotKills,
          .assist_count = record.assists,
          .total_survival_round = record.roundsSurvived,
          .total_round = record.rounds,
          .success_mission = record.missions,
          .nCode = account.user.nCode};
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

// Everything that the player wears or carries.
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
  player.Send(CareerInClan(account->clanData.record));
}

// For a player on the same server.
void ShowMember(Player& player, const CharacterInfoCReq& request) {
  const Player* shown = player.server.FindPlayer(uint16_t(request.user));
  if (!shown) return player.Complain("requests the profile of an unknown player");
  const Account& account = *shown->account;
  CharacterInfoCAck card;
  card.rank = uint8_t(account.user.rank);
  card.clan = account.clan.clan_name;
  card.emblem = account.emblems.current;
  card.title = account.titles.current;
  card.nickname = account.user.nick;
  card.characterType = account.wareInUse;
  const CharacterTotals totals = account.Totals();
  card.wins = totals.win;
  card.losses = totals.lose;
  card.winRate = uint8_t(100 * totals.win / std::max(1, totals.win + totals.lose));
  card.killsPerDeath = float(totals.kill) / float(std::max(1, totals.death));
  const Record& record = account.record;
  const auto percent = [](uint64_t part, uint64_t all) { return uint8_t(all ? 100 * part / all : 0); };
  card.accuracy = percent(record.hitsOnHeadAndBody, record.hits);
  card.survivalRate = percent(record.roundsSurvived, record.rounds);
  card.assists = int32_t(record.assists);
  card.assistsPerRound = float(record.assists) / float(std::max(1u, record.rounds));
  card.headshotKills = record.headshotKills;
  card.missions = record.missions;
  if (const XQ_CHARACTER* character = account.MainCharacter()) {
    card.army = character->army;
    for (const int64_t serial : character->equip_status)
      if (const XQ_ITEM* item = account.FindItem(serial)) card.items.push_back({item->itemcode});
  }
  for (const XQ_WARE& ware : account.wares.wares) {
    ProfileWareSet& set = card.wares.emplace_back();
    for (int32_t serial : ware.iware)
      if (const XQ_ITEM* item = account.FindItem(serial)) set.wares.push_back({item->itemcode});
  }
  player.Send(card);
}

}  // namespace

const Handlers profileHandlers = {On<Check>(), On<ShowCard>(), On<ShowMember>()};

}  // namespace servers
