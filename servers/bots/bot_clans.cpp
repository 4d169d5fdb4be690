// The clans that exist from the start. Their members are bots with statistics, so that a player on their own can join
// one and play clan matches.
#include <algorithm>

#include "servers/bots/bots.h"

namespace servers {

namespace {

// The order of the members matters: CreateBotClans takes their grades from it, and PastOf their
// weapons.
struct ReadyClan {
  Clan clan;
  std::vector<const char*> members;  // master, officer, then regular members
};
// Used only until the clans have begun; later edits here don't reach a store that already has
// them. An account holds one clan, so a member listed twice would end up in the later one.
const ReadyClan readyClans[] = {
    {{.name = "High Tide",
      .founded = 20250314,
      .notice = "Clan night is Friday at nine. Bring smoke and snacks!",
      .introduction = "We play every night after eight. Good manners beat good aim.",
      .points = 7140,
      .wins = 212,
      .losses = 156},
     {"Tala", "Malee", "Kiet", "Bituin"}},
    {{.name = "Iron Gulls",
      .founded = 20240902,
      .notice = "High Tide thinks they own the cargo ship. Show them!",
      .introduction = "We're in second place, but not for long. Ask Datu.",
      .limitGrade = 1,
      .joinKind = ClanJoinKind::OnApproval,
      .points = 6985,
      .wins = 201,
      .losses = 191},
     {"Datu", "Lakan", "Narong", "Pim"}},
    {{.name = "Reef Rats",
      .founded = 20250721,
      .notice = "New knives for everyone. Don't tell the Gulls.",
      .introduction = "Small, loud and always late. You'll fit right in.",
      .limitGrade = 2,
      .joinKind = ClanJoinKind::OnApproval,
      .points = 3310,
      .wins = 88,
      .losses = 134},
     {"Mali", "Niran", "Bayani", "Dalisay"}},
    {{.name = "Salt Wolves",
      .founded = 20251105,
      .notice = "Meet us in the room Join the fight.",
      .introduction = "Team deathmatch all day. Preecha checks everyone first.",
      .joinKind = ClanJoinKind::OnApproval,
      .points = 1875,
      .wins = 54,
      .losses = 51},
     {"Preecha", "Somsak", "Manee", "Jun"}},
    {{.name = "Night Ferry",
      .founded = 20260830,
      .notice = "Nobody starts out as a pro. Ask us anything!",
      .introduction = "A patient clan for beginners.",
      .points = 345,
      .wins = 9,
      .losses = 15},
     {"Lek", "Fah", "Nok", "Amihan", "Rizal"}},
    {{.name = "Dockers",
      .founded = 20240115,
      .notice = "The harbor is ours.",
      .introduction = "The oldest clan in the harbor. We have each other's backs.",
      .joinKind = ClanJoinKind::OnApproval,
      .points = 2545,
      .wins = 75,
      .losses = 59},
     {"veteran", "Suda", "Arthit"}},
};

// A share of the member's own statistics, because clan matches count for both.
ClanRecord PastOf(const Clan& clan, const Account& account, uint32_t member) {
  const CharacterTotals all = account.Totals();
  // Keeps a member's wins and losses within 90% of the clan's and of their own. With 212 wins and
  // 156 losses for the clan and 400 and 100 for the member, the smallest ratio is 212 / 400 =
  // 0.53, the share 0.477, and the past has 190 wins and 47 losses. The max with 1 avoids dividing
  // by 0.
  const double share =
      0.9 * std::min({1., double(clan.wins) / std::max(1, all.win), double(clan.losses) / std::max(1, all.lose)});
  const auto part = [&](auto of) { return uint32_t(share * of); };
  ClanRecord past{.wins = part(all.win),
                  .losses = part(all.lose),
                  .kills = part(all.kill),
                  .deaths = part(all.death),
                  .assists = part(account.record.assists),
                  .hits = part(account.record.hits),
                  .hitsOnHeadAndBody = part(account.record.hitsOnHeadAndBody),
                  .headshotKills = part(account.record.headshotKills)};
  // The place in the list varies the weapons: of 60 kills, member 3 gets 36 with sniper rifles, 10
  // with grenades and 14 with rifles; member 0 gets 0, 5 and 55. The first two kinds take at most
  // 3/5 + 1/6 = 23/30, so the subtraction below can't wrap around.
  past.sniperKills = past.kills * (member % 4) / 5;
  past.grenadeKills = past.kills * (1 + member % 2) / 12;
  past.rifleKills = past.kills - past.sniperKills - past.grenadeKills;
  return past;
}

}  // namespace

void CreateBotClans(Shared& shared) {
  // Reading through -> doesn't mark the clans as changed, unlike Change below, so a later call
  // causes no needless storing.
  if (shared.clans->begun) return;
  Clans& clans = shared.clans.Change();
  clans.begun = true;
  for (const ReadyClan& ready : readyClans) {
    const std::string& name = ready.clan.name;
    // A clan that already has this name is overwritten.
    Clan* known = clans.Find(name);
    if (!known) known = &clans.all.emplace_back();
    *known = ready.clan;
    for (uint32_t i = 0; i < ready.members.size(); ++i) {
      using enum GradeInClan;
      const std::string_view memberName = ready.members[i];
      Account& member =
          memberName == "veteran" ? shared.accounts.ByTypedName(memberName) : shared.accounts.ByBotName(memberName);
      member.clan = {name, name, i == 0 ? GRADE_ADMIN : i == 1 ? GRADE_STEP : GRADE_REGULAR};
      // Needs the account's statistics to be in place: totals of 0 give a past of 0.
      member.clanData = {.record = PastOf(ready.clan, member, i)};
    }
  }
}

}  // namespace servers
