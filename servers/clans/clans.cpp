// Clans: finding and founding them, their members, records and ranking.
#include "servers/clans/clans.h"

#include <algorithm>
#include <cctype>

#include "messages/clan_names.h"
#include "messages/find.h"
#include "servers/shop/transactions.h"

namespace servers {

using enum GradeInClan;

namespace {

// Answers the clients' clan requests: finding, joining and founding clans, and showing a clan's
// members, records and ranking. The table at the end lists the request functions; each reads the
// shared clan list and sends its answer to the player who asked. A clan holds its own rules,
// points and match counts, while membership is kept in the accounts, so member counts and the
// master are worked out from the accounts by clan name. Changes to the clan list go through
// `Change()`, reads through `->`.
constexpr size_t entriesPerPage = 20;
constexpr int32_t clanPrice = 20000;

// Pages count from 1, and 0 is taken as 1. With 45 entries, page 2 gives indices 20 to 39, page 3
// gives 40 to 44 and page 4 is empty.
template <class Entry>
std::vector<Entry> Page(const std::vector<Entry>& all, uint16_t page) {
  // Capping at the size keeps both iterators inside the vector for a page past the end. The
  // maximum is taken before subtracting, since 0 - 1 would wrap around in an unsigned type.
  const size_t from = std::min(all.size(), (std::max<size_t>(page, 1) - 1) * entriesPerPage);
  return {all.begin() + long(from), all.begin() + long(std::min(all.size(), from + entriesPerPage))};
}

// Takes the first member with the admin grade; a clan without one, such as a clan with no members,
// gives an empty name.
std::string NameOfMaster(const People& members) {
  for (const Person* member : members)
    if (member->clan.clan_in_grade == GRADE_ADMIN) return member->user.nick;
  return "";
}

// The pointers lead into the shared clan list, so they hold only until a clan is added or removed.
// The stable sort leaves clans with equal points in list order, which keeps ranks and pages steady
// between requests.
std::vector<const Clan*> SortedByPoints(const Shared& shared) {  // best first
  std::vector<const Clan*> clans;
  for (const Clan& clan : shared.clans->all) clans.push_back(&clan);
  std::stable_sort(clans.begin(), clans.end(), [](auto* one, auto* other) { return one->points > other->points; });
  return clans;
}

// --- finding a clan

void ListClans(Player& player, const ClanWantedAdListReq& request) {
  std::vector<ClanRecuitItem> clans;
  for (const Clan* clan : SortedByPoints(player.shared)) {
    const People members = player.shared.accounts.MembersOf(clan->name);
    // Full clans are dropped before paging, so they leave no gaps in a page.
    if (members.size() < maxClanMembers)
      clans.push_back({clan->name, NameOfMaster(members), uint32_t(members.size()), clan->limitGrade, clan->joinKind});
  }
  player.Send(ClanWantedAdListAck{Page(clans, request.page)});
}

ClanTally TallyOf(const Shared& shared, const Clan& clan) {
  return {clan.Matches(), clan.wins, clan.losses, clan.points, RankOf(shared, clan)};
}
void Introduce(Player& player, const ClanIntroduceReq& request) {
  const Clan* clan = player.shared.clans->Find(request.clan);
  // An unknown clan still gets an answer, an empty one.
  if (!clan) return player.Send(ClanIntroduceAck{});
  ClanIntroduceAck answer{.founded = ClanDateText(clan->founded),
                          .introduction = clan->introduction,
                          .allTime = TallyOf(player.shared, *clan),
                          .members = uint32_t(player.shared.accounts.MembersOf(clan->name).size()),
                          .limitGrade = clan->limitGrade,
                          .joinKind = clan->joinKind};
  // A clan keeps a single set of totals, so the season shows the same numbers as all time.
  answer.season = answer.allTime;
  player.Send(answer);
}

constexpr int32_t minRanks[] = {0, 5, 20, 40, 55};  // by Clan::limitGrade

// With limitGrade 2, rank 19 is too low and rank 20 is enough. The size check comes first because
// it guards the array index; a grade beyond the table sets no limit.
bool IsRankTooLow(const Account& account, const Clan& clan) {
  return clan.limitGrade < std::size(minRanks) && account.user.rank < minRanks[clan.limitGrade];
}
// Decides without changing anything. An invitation skips the rank, duplicate and request limit
// checks, but not the checks for an existing clan or a full one.
ClanJoinAck::Result MayJoin(const Player& player, const Clan* clan, bool invited) {
  constexpr size_t maxRequests = 5;
  const Account& account = *player.account;
  using enum ClanJoinAck::Result;
  if (player.SimulatesRefusal() || HasClan(account)) return AskedAlready;
  // The null test must come before IsFull, and the checks below rely on it when they use the clan.
  if (!clan || IsFull(player, *clan)) return Full;
  if (invited) return Sent;
  if (IsRankTooLow(account, *clan)) return RankTooLow;
  if (FindBy(account.clanData.requests, &ClanRequest::clan, clan->name)) return AskedAlready;
  return account.clanData.requests.size() >= maxRequests ? TooManyRequests : Sent;
}
void AskToJoin(Player& player, const ClanJoinReq& request) {
  Account& account = *player.account;
  const Clan* clan = player.shared.clans->Find(request.clan);
  // The client's claim to be invited counts only if the account holds an invitation from that
  // clan.
  const bool invited = request.invited && Contains(account.clanData.invitations, request.clan);
  const auto result = MayJoin(player, clan, invited);
  player.Send(ClanJoinAck{result});
  // Sent also means that the clan was found, so it can be dereferenced from here on.
  if (result != ClanJoinAck::Sent) return;
  // An invitation or an open clan makes the player a member at once; otherwise the request is
  // stored with the account.
  if (invited || clan->joinKind == ClanJoinKind::Open) return AddMember(player.shared, account, *clan);
  account.clanData.requests.push_back({clan->name, player.shared.clock.Today()});
  // The clan names stay empty while the player waits, so CreateMissingClans finds no clan to
  // create for this account.
  account.clan = {"", "", GRADE_AWAITER};
}

// --- founding a clan

// Names that differ only in case and spaces count as the same.
std::string Normalised(std::string name) {
  std::erase(name, ' ');
  // The cast matters for letters outside ASCII: toupper is undefined for negative char values.
  for (char& letter : name) letter = char(std::toupper(uint8_t(letter)));
  return name;
}
// Used both for the name check and again when founding, so it must not charge or change anything.
// The first failing check decides the answer.
ClanOverlapNameAck::Result MayFound(const Player& player, const std::string& name) {
  using enum ClanOverlapNameAck::Result;
  const ClanNameError::Kind fault = CheckClanName(name).kind;
  if (fault == ClanNameError::Empty || fault == ClanNameError::TooLong || fault == ClanNameError::TooShort)
    return WrongLength;
  if (fault != ClanNameError::None) return WrongLetter;
  if (player.account->user.salary < clanPrice) return TooPoor;
  // "Sea Dogs" and "seadogs" both become "SEADOGS", so the second is taken.
  for (const Clan& clan : player.shared.clans->all)
    if (Normalised(clan.name) == Normalised(name)) return Taken;
  return player.SimulatesRefusal() ? RankTooLow : Free;
}
void CheckName(Player& player, const ClanOverlapNameReq& request) {
  player.Send(ClanOverlapNameAck{MayFound(player, request.name)});
}
void Found(Player& player, const ClanCreateReq& request) {
  Account& account = *player.account;
  // Pay has to stay last: the earlier checks short-circuit, so a refused request costs nothing.
  // The name is checked again because it may have been taken since the client asked about it.
  const bool may = !HasClan(account) && MayFound(player, request.name) == ClanOverlapNameAck::Free &&
                   AreValidJoinRules(request.limitGrade, request.joinKind) && Pay(account, Currency::Sp, clanPrice);
  if (may) {
    player.shared.clans.Change().all.push_back({.name = request.name,
                                                .founded = player.shared.clock.Today(),
                                                .limitGrade = request.limitGrade,
                                                .joinKind = request.joinKind});
    // This makes the founder a member and the master, as members are found through their accounts.
    account.clan = {request.name, request.name, GRADE_ADMIN};
    // Drops the founder's open requests and invitations, together with the record from before.
    account.clanData = {};
    TellMoney(player);
    TellRoomOfClan(player.shared, account);
  }
  player.Send(ClanCreateAck{may});
}

// --- the player's own clan

const Clan* ClanOf(Player& player) {
  // Callers must stop on null. A player without a clan is sent the account's clan state instead of
  // the requested answer.
  if (HasClan(*player.account)) return player.shared.clans->Find(player.account->clan.clan_name);
  player.Send(player.account->clan);  // was removed while the client couldn't receive notices
  return nullptr;
}

void TellClan(Player& player, const ClanInfoReq&) {
  const Clan* clan = ClanOf(player);
  if (!clan) return;
  const auto members = player.shared.accounts.MembersOf(clan->name);
  player.Send(OwnClanNotice{.clan_name = clan->name,
                            .clan_master_name = NameOfMaster(members),
                            .clan_member_count = uint32_t(members.size()),
                            .clan_regdate = ClanDateText(clan->founded),
                            .clan_total_count = clan->Matches(),
                            .clan_win_count = clan->wins,
                            .clan_lose_count = clan->losses,
                            .clan_clanpoint = clan->points,
                            .clan_rank = RankOf(player.shared, *clan),
                            .clan_limit_grade = clan->limitGrade,
                            .clan_joinkind = clan->joinKind,
                            .clan_topic = clan->notice});
}

ClanMemberItem MemberOf(Shared& shared, const Person& account) {
  ClanMemberItem member{.nickName = account.user.nick,
                        .rank = uint16_t(account.user.rank),
                        .gradeInClan = account.clan.clan_in_grade,
                        .country = account.user.nCode};
  // A member who isn't logged in has no player, so the server, channel and room keep their
  // defaults.
  if (const Player* player = FindPlayer(shared, account)) {
    member.serverID = player->server.number;
    member.channelID = player->channel;
    member.roomID = player->room ? player->room->id : 0;
  }
  return member;
}
// The totals cover the whole clan, but the member details and records cover only the requested
// page. Both messages list the same members in the same order.
void ListMembers(Player& player, const ClanUserListReq& request) {
  if (!ClanOf(player)) return player.Send(ClanUserListAck{});
  const People members = player.shared.accounts.MembersOf(player.account->clan.clan_name);
  ClanUserListAck answer{.total = uint16_t(members.size())};
  for (const Person* member : members) answer.loggedIn += FindPlayer(player.shared, *member) != nullptr;
  ClanUserListKdaNotice records;
  for (const Person* member : Page(members, request.page)) {
    answer.members.push_back(MemberOf(player.shared, *member));
    const ClanRecord& record = member->clanData.record;
    records.members.push_back({member->user.nick, record.kills, record.deaths, record.assists});
  }
  player.Send(answer);
  player.Send(records);
}

void TellRecord(Player& player, const ClanFightRecordReq&) {
  const Clan* clan = ClanOf(player);
  if (!clan) return;
  uint32_t kills = 0, deaths = 0, assists = 0;
  ClanTopRecordUserNotice best;
  for (const Person* member : player.shared.accounts.MembersOf(clan->name)) {
    const ClanRecord& record = member->clanData.record;
    kills += record.kills;
    deaths += record.deaths;
    assists += record.assists;
    // By ClanTopRecordUserNotice::At.
    const uint32_t counts[] = {record.rifleKills, record.sniperKills, record.grenadeKills, record.assists};
    // Only a higher count replaces the best, so the first member found keeps a tie and a count of
    // zero names nobody.
    for (size_t i = 0; i < best.allTime.size(); ++i)
      if (counts[i] > best.allTime[i].count) best.allTime[i] = {member->user.nick, counts[i]};
  }
  // Kills and assists are sent as ratios to the clan's deaths: 30 kills and 12 deaths give 2.5.
  // Counting at least one death avoids dividing by zero, so 30 kills without deaths give 30.
  const ClanFightRecord all{.rank = RankOf(player.shared, *clan),
                            .games = clan->Matches(),
                            .wins = clan->wins,
                            .losses = clan->losses,
                            .kills = float(kills) / float(std::max(deaths, 1u)),
                            .assists = float(assists) / float(std::max(deaths, 1u))};
  player.Send(ClanFightRecordAck{all, all});
  best.season = best.allTime;
  player.Send(best);
}

// The player's own clan, then the best ones.
void TellRanking(Player& player, const ClanRankReq& request) {
  constexpr size_t maxClans = 100;
  std::vector<ClanRankingItem> clans;
  const auto add = [&](const Clan& clan) {
    const People members = player.shared.accounts.MembersOf(clan.name);
    clans.push_back({.clanName = clan.name,
                     .clanMaster = NameOfMaster(members),
                     .clanMemberCnt = uint32_t(members.size()),
                     .clanRank = RankOf(player.shared, clan),
                     .clanPoint = clan.points,
                     .clanWin = clan.wins,
                     .clanLose = clan.losses});
  };
  // The player's own clan is listed even without matches, with rank 0.
  const Clan* own = HasClan(*player.account) ? player.shared.clans->Find(player.account->clan.clan_name) : nullptr;
  if (own) add(*own);
  // The own clan is skipped here so that it isn't listed twice, but it does count towards the 100.
  for (const Clan* clan : SortedByPoints(player.shared))
    if (clan != own && clan->Matches() && clans.size() < maxClans) add(*clan);
  player.Send(ClanRankAck{Page(clans, request.page)});
}

}  // namespace

// Grades 0 to 4 are valid, as they index minRanks; a longer table allows more grades here too.
bool AreValidJoinRules(uint16_t limitGrade, ClanJoinKind kind) {
  return limitGrade < std::size(minRanks) && kind <= ClanJoinKind::OnApproval;
}

std::string ClanDateText(int32_t date) {
  std::string text = std::to_string(date);
  // The later dot goes in first, so that it doesn't shift the position of the earlier one. A
  // number without eight digits is returned unchanged.
  return text.size() == 8 ? text.insert(6, ".").insert(4, ".") : text;
}

Clan* Clans::Find(const std::string& name) { return FindBy(all, &Clan::name, name); }
const Clan* Clans::Find(const std::string& name) const { return FindBy(all, &Clan::name, name); }

// The clan must be an element of the shared list, not a copy, because it is found by its address.
// Points of 50, 30 and 30 give ranks 1, 2 and 3, the earlier clan in the list going first.
uint32_t RankOf(const Shared& shared, const Clan& clan) {
  if (clan.Matches() == 0) return 0;
  const auto clans = SortedByPoints(shared);
  return uint32_t(std::find(clans.begin(), clans.end(), &clan) - clans.begin()) + 1;
}

void CreateMissingClans(Shared& shared) {
  const auto add = [&](const std::string& name) {
    // Looking up the name before each addition means that a clan named by several accounts is
    // created once. Empty names belong to accounts without a clan.
    if (!name.empty() && !shared.clans->Find(name))
      shared.clans.Change().all.push_back({.name = name, .founded = shared.clock.Today()});
  };
  for (const std::string& name : shared.options.clans) add(name);
  for (const Person* person : shared.accounts.All()) add(person->clan.clan_name);
}

// A new request function has no effect until it is listed here, since the unnamed namespace hides
// it from other files.
const Handlers clanHandlers = {On<ListClans>(), On<Introduce>(),   On<AskToJoin>(),  On<CheckName>(),  On<Found>(),
                               On<TellClan>(),  On<ListMembers>(), On<TellRecord>(), On<TellRanking>()};

}  // namespace servers
