// Profiles that the server sends unasked, for the player last pressed in a clan list. A profile opens when all of its
// parts have arrived. If it is already open, each part updates it.
#include <set>

#include "game/common/network/handlers.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/clans/members.h"
#include "game/lobby/people/user_profile_ui.h"
#include "messages/clan_cards.h"
#include "messages/rooms.h"

namespace {

// Collects the parts of a profile that isn't open yet. The set holds message ids, so a part that
// arrives twice counts once.
struct PartialProfile {
  Profile card;
  std::set<uint16_t> parts;
};
// Shared by all versions of Take, and emptied when the profile opens.
PartialProfile partial;

// Profiles have counts where these messages have rates in percent. A rate thus becomes a count out of this.
constexpr int hundredPercent = 100;

// These messages lack the items' serials. Negative ones don't collide with those of an open profile.
int32_t Add(Profile& to, const std::string& code) {
  // The first item gets -1, and with three items in the list the next gets -4. The serials stay
  // unique because the list only grows here.
  const int32_t serial = -1 - int32_t(to.items.items.size());
  to.items.items.push_back({.iasn = serial, .itemcode = code});
  return serial;
}

void Fill(Profile& to, const ClanUserIdCardGameNotice& part) {
  // Replaces the whole record, so anything not listed falls back to its default. The message has
  // no nCode to offer, so the old one is carried over; it is read before the assignment takes
  // place. A survival rate of 57 becomes 57 of 100 rounds.
  to.info = {.nickname = ClanPersonOBJ::lastSeen,
             .rank = part.rank,
             .emblem = part.emblem,
             .title = part.title,
             .win = part.wins,
             .lose = part.losses,
             .kill = part.kills,
             .death = part.deaths,
             .hit = uint32_t(part.hits),
             .headchest_hit = uint32_t(part.hitsOnHeadAndChest),
             .headshot_kill = part.headshotKills,
             .assist_count = uint32_t(part.assists),
             .total_survival_round = part.aliveRate,
             .total_round = hundredPercent,
             .success_mission = part.missions,
             .nCode = to.info.nCode};
  to.character.army = part.army;
  to.text = part.text;
  to.teamKills = part.teamKills;
  to.assistsPerRound = part.assistsPerRound;
}
void Fill(Profile& to, const ClanUserIdCardArmsNotice& part) {
  // Empties the slots first, so that those beyond the end of a shorter message don't keep old
  // items. The loop stops at the shorter of the two lists.
  auto& worn = to.character.equip_status = {};
  for (size_t i = 0; i < std::min(worn.size(), part.worn.size()); ++i) worn[i] = Add(to, part.worn[i]);
}
void Fill(Profile& to, const ClanUserIdCardWeaponNotice& part) {
  to.wares.wares.clear();
  for (const auto& set : part.sets) {
    // The reference stays valid through the inner loop because Add appends to the items, not to
    // the wares. A weapon keeps its position in the set, and those beyond the last slot are
    // dropped.
    XQ_WARE& ware = to.wares.wares.emplace_back();
    for (size_t i = 0; i < std::min(ware.iware.size(), set.weapons.size()); ++i)
      ware.iware[i] = Add(to, set.weapons[i].code);
  }
}
void Fill(Profile& to, const ClanUserIdCardEtcInfoNotice& part) {
  to.clan = {.clan_id = part.clanId, .clan_name = part.clanName};
}
// Nothing is taken from this message, but Take needs an overload for it, since its arrival counts
// as one of the parts.
void Fill(Profile&, const ClanUserIdCardMatchTeamNotice&) {}
void Fill(Profile& to, const ClanUserIdCardClanGameInfoNotice& part) {
  const auto& record = part.allTime;
  // The hit rate becomes a count out of 100 hits, while wins and losses are real counts: 12 and 8
  // give 20 matches.
  to.clanRecord = {.win = int32_t(record.wins),
                   .lose = int32_t(record.losses),
                   .hit = hundredPercent,
                   .headchest_hit = record.hitRate,
                   .headshot_kill = int32_t(record.headshots),
                   .match_count = int32_t(record.wins + record.losses)};
  to.inClan = {record.killsPerDeath, record.assistsPerDeath};
}

// Handles one part. If the open profile belongs to the player last pressed, a copy of it is
// changed and handed back; otherwise the part goes into the shared partial profile.
template <class Part>
void Take(const Part& part) {
  // Must equal the number of Take handlers registered at the end. If it were higher, the profile
  // would never open; if lower, it would open with parts missing.
  constexpr size_t partCount = 6;
  const auto open = UIManager::GetOpen<Popup_UserProfileUI>();
  if (open && open->Shown().info.nickname == ClanPersonOBJ::lastSeen) {
    Profile updated = open->Shown();
    Fill(updated, part);
    return open->Update(updated);
  }
  Fill(partial.card, part);
  partial.parts.insert(Part::id);
  // The exchange leaves an empty partial profile behind before the popup opens, so the next player
  // starts without any parts.
  if (partial.parts.size() == partCount) UIManager::ShowUI<Popup_UserProfileUI>(std::exchange(partial, {}).card);
}

// A player on the same server, in one message. It has the ratio of kills to deaths but not their numbers.
void ShowMember(const CharacterInfoCAck& member) {
  // The message is translated into the separate parts so that the same Fill functions can be used.
  // They are called directly, not through Take, because everything is here at once and there is
  // nothing to wait for.
  ClanUserIdCardArmsNotice clothes;
  for (const XQ_PROFILE_ITEM& item : member.items) clothes.worn.push_back(item.itemcode);
  ClanUserIdCardWeaponNotice weapons;
  for (const ProfileWareSet& set : member.wares) {
    auto& to = weapons.sets.emplace_back().weapons;
    for (const XQ_PROFILE_WARE& weapon : set.wares) to.push_back({weapon.itemcode});
  }
  Profile card;
  // A ratio of 1.5 becomes 150 kills to 100 deaths, which gives the same ratio when divided again.
  // The upper bound of a million keeps the product at 100 million, within the range of int32_t.
  Fill(card, ClanUserIdCardGameNotice{.rank = int8_t(member.rank),
                                      .text = member.text,
                                      .army = member.army,
                                      .emblem = member.emblem,
                                      .title = member.title,
                                      .wins = member.wins,
                                      .losses = member.losses,
                                      .kills = int32_t(std::clamp(member.killsPerDeath, 0.f, 1e6f) * hundredPercent),
                                      .deaths = hundredPercent,
                                      .hits = hundredPercent,
                                      .hitsOnHeadAndChest = member.accuracy,
                                      .aliveRate = member.survivalRate,
                                      .assistsPerRound = member.assistsPerRound,
                                      .headshotKills = member.headshotKills,
                                      .teamKills = member.teamKills,
                                      .missions = member.missions,
                                      .assists = member.assists});
  Fill(card, clothes);
  Fill(card, weapons);
  // The message has a single clan field, which serves as both id and name.
  Fill(card, ClanUserIdCardEtcInfoNotice{member.clan, member.clan});
  // Must come after the first Fill, which puts the nickname last pressed here.
  card.info.nickname = member.nickname;
  UIManager::ShowUI<Popup_UserProfileUI>(card);
}

}  // namespace

const Handlers idCardHandlers = {On<ShowMember>(),
                                 On<Take<ClanUserIdCardGameNotice>>(),
                                 On<Take<ClanUserIdCardArmsNotice>>(),
                                 On<Take<ClanUserIdCardWeaponNotice>>(),
                                 On<Take<ClanUserIdCardEtcInfoNotice>>(),
                                 On<Take<ClanUserIdCardMatchTeamNotice>>(),
                                 On<Take<ClanUserIdCardClanGameInfoNotice>>()};
