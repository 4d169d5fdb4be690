// What members see of their clan.
#include "engine/text/words.h"
#include "game/clans/clan_popups.h"
#include "game/clans/lobby_clan_ui.h"
#include "game/clans/own_clan.h"
#include "game/clans/pages.h"
#include "game/clans/texts.h"
#include "game/data/user_info.h"
#include "game/people/faces.h"

using UserInfo::Clan;

// The values are also the int that OnClick_ClanTap() receives and the indices of clanModules, so a
// new tab needs the same position in all three: 4 is Grades and clanModules[4].
enum class Tab { Info, Members, Record, Ranking, Grades, Applicants };

// Fills the page from what Clan() holds at this moment; the counts and the rank are not asked for
// here.
void LobbyClanUI::ShowClan() {
  const ClanData& clan = Clan();
  clanInfo.clanName->SetText(clan.clan_name);
  clanInfo.initial->SetText(FirstLetter(clan.clan_name));
  clanInfo.clanMaster->SetText(clan.clan_master_name);
  clanInfo.clanMemberCnt->SetText(std::to_string(clan.clan_member_count));
  clanInfo.clanTotalGames->SetText(std::to_string(clan.clan_total_count) + GetText(Texts::gamesPlayed));
  clanInfo.clanWinCnt->SetText(std::to_string(clan.clan_win_count) + GetText(Texts::gamesWon));
  clanInfo.clanLoseCnt->SetText(std::to_string(clan.clan_lose_count) + GetText(Texts::gamesLost));
  clanInfo.clanClanPoint->SetText(std::to_string(clan.clan_clanpoint) + " P");
  clanInfo.clanRanking->SetText(PlaceText(clan.clan_rank));
  Show(masterTaps, IsClanMaster());
  Show(masterPage, IsClanMaster());
  Show(normalPage, !IsClanMaster());
  // An empty topic is replaced by a grey hint here, while clanNotice below gets the topic itself,
  // so the hint can't be mistaken for the clan's own words.
  uiClanNotice->SetText(clan.clan_topic.empty() ? GetText(Texts::noClanNotice) : clan.clan_topic);
  uiClanNotice->SetColour(clan.clan_topic.empty() ? Colour(.5f, .5f, .5f) : Colour(1, 1, 1));
  clanNotice->SetText(clan.clan_topic);
  // Set before ShowJoinSettings(), which is passed nothing.
  limitGrade = clan.clan_limit_grade;
  joinKind = int(clan.clan_joinkind);
  ShowJoinSettings();
  ShowPeople();
}

// A call with `on` false changes nothing, so only the tab being switched on swaps pages and sends
// requests.
void LobbyClanUI::OnClick_ClanTap(int tab, bool on) {
  if (!on) return;
  // Hide all first, then show one. If Members showed clanModules[1] and the others were hidden
  // afterwards, hiding clanModules[4] would take the shared page away again.
  for (auto& page : clanModules) Hide(page);  // members and grades share one
  Show(clanModules[size_t(tab)]);
  const Tab shown = Tab(tab);
  Show(infoPage, shown == Tab::Info || shown == Tab::Members || shown == Tab::Ranking);
  Show(recordPage, shown == Tab::Record);
  Show(gradingPage, shown == Tab::Grades);
  selected = {};
  // Run() starts these routines; the page is already switched while their answers are awaited.
  if (shown == Tab::Members || shown == Tab::Grades) Run(ListMembers());
  if (shown == Tab::Record) Clan_FightRecord_Req();
  if (shown == Tab::Ranking) Run(ListRanking());
  if (shown == Tab::Applicants) Run(ListApplicants());
  if (shown == Tab::Grades) gradingTaps[2]->Set(true);
}

// ---- members

template <class Better>
static std::vector<ClanMemberItem> Mates(Better better) {
  // Sorts copies, so the clan's own map keeps its order. The sort is stable: members whom `better`
  // puts level stay in the order of the map.
  std::vector<ClanMemberItem> members;
  for (auto& [name, member] : Clan().clan_member) members.push_back(member);
  std::stable_sort(members.begin(), members.end(), better);
  return members;
}
// Must stay a strict comparison: two equal grades give false both ways, as std::stable_sort
// requires.
static bool IsHigher(const ClanMemberItem& one, const ClanMemberItem& other) {
  return one.gradeInClan > other.gradeInClan;
}

// A few of them, first those who are here.
void LobbyClanUI::ShowPeople() {
  // Whoever has a channelID other than 0 counts as here. With 3 members here and 10 away, the list
  // shows those 3 by grade and then the 4 highest of the others.
  constexpr size_t most = 7;
  auto members = Mates([](auto& one, auto& other) {
    const bool here = one.channelID, otherHere = other.channelID;
    return here == otherHere ? IsHigher(one, other) : here;
  });
  // Cut only after sorting, or somebody who is here could be dropped in favour of somebody who
  // isn't.
  if (members.size() > most) members.resize(most);
  mates.Fill(people, mate, members, [](ClanMateOBJ& one, const ClanMemberItem& member) { one.Init(member); });
}

// The records are cleared before the wait, because they arrive while the members are being
// fetched; clearing them afterwards would lose them.
Routine LobbyClanUI::ListMembers() {
  Spinner spinner;
  records.clear();
  // Without an answer the old rows stay. The player is told only if he still has a clan.
  if (!co_await LearnClanMates()) co_return HasClan() ? TellSilence() : void();
  const auto members = Mates(IsHigher);
  memberRows.Fill(memberContent, itemObj, members, [](auto& row, auto& member) { row.ClanMemberInit(member); });
  // Adds no records, but hands those that came before the rows existed to the rows just made.
  ShowRecords({});
}
// They come with each page of the members, before or after it.
void LobbyClanUI::ShowRecords(const std::vector<ClanMemberKDAItem>& more) {
  // Records pile up over several calls, and each call goes through all rows again. A row whose
  // record hasn't come yet is left as it is.
  records.insert(records.end(), more.begin(), more.end());
  for (auto& row : memberRows)
    if (auto* record = FindBy(records, &ClanMemberKDAItem::nickName, row->nickname)) row->ClanMemberKDA_Init(*record);
}

// ---- the record

void LobbyClanUI::Clan_FightRecord_Req() { Run(Ask<ClanFightRecordAck>(ClanFightRecordReq{})); }
void LobbyClanUI::ShowRecord(const ClanFightRecord& record) {
  recordInfo.recordRanking->SetText(PlaceText(record.rank));
  recordInfo.recordTotalGames->SetText(std::to_string(record.games) + GetText(Texts::gamesPlayed));
  recordInfo.recordWinCnt->SetText(std::to_string(record.wins) + GetText(Texts::gamesWon));
  recordInfo.recordLoseCnt->SetText(std::to_string(record.losses) + GetText(Texts::gamesLost));
  // The format asks for at most two decimals, so 1.5 isn't padded to 1.50. Both values are shown
  // as received; nothing is divided here.
  recordInfo.recordKD->SetText(FormatNumber(record.kills, "0.##"));
  recordInfo.recordAR->SetText(FormatNumber(record.assists, "0.##"));
}
void LobbyClanUI::ShowBest(const std::array<ClanTopRecordUserNotice::Best, 4>& best) {
  for (size_t i = 0; i < best.size(); ++i) {
    const bool none = best[i].nickname.empty();
    bestNames[i]->SetText(none ? "-" : best[i].nickname);
    bestCounts[i]->SetText((none ? "-" : std::to_string(best[i].count)) + " KILL");
    bestFaces[i]->SetSprite(none ? AssetCache::Load<Picture>("Images/UI/friend") : FaceOf(best[i].nickname));
    // The colour is set in both cases because the pictures are reused: a face following an empty
    // place would otherwise keep its opacity of 0.08.
    bestFaces[i]->SetColour(none ? Colour(1, 1, 1, .08f) : Colour(1, 1, 1));
  }
}

// ---- the ranking of clans

Routine LobbyClanUI::ListRanking() {
  constexpr uint16_t mostPages = 10;
  Spinner spinner;
  auto ranking = co_await AllPages<ClanRankReq>(&ClanRankAck::clans, &ClanRankingItem::clanName, 2, mostPages);
  // No answer leaves the old rows alone. An empty ranking is an answer: it hides the head and
  // fills the list with nothing.
  if (!ranking) co_return TellSilence();
  Show(rankingHead, !ranking->empty());
  if (!ranking->empty()) {
    // The head shows the first entry as received, whatever its rank. It has to be read before the
    // list is thinned out and sorted, since `first` refers into that list.
    const ClanRankingItem& first = ranking->front();
    rankingInfo.rankingRanking->SetText(PlaceText(first.clanRank));
    rankingInfo.rankingClanName->SetText(first.clanName);
    rankingInfo.initial->SetText(FirstLetter(first.clanName));
    rankingInfo.rankingMemberCnt->SetText(std::to_string(first.clanMemberCnt));
    rankingInfo.rankingPoint->SetText(std::to_string(first.clanPoint));
    rankingInfo.rankingRecord->SetText(WinsText(first.clanWin, first.clanLose));
  }
  // Rank 0 would sort above the first place, so such clans are left out: ranks 0, 3, 1 become 1,
  // 3.
  std::erase_if(*ranking, [](auto& clan) { return clan.clanRank == 0; });
  std::stable_sort(ranking->begin(), ranking->end(),
                   [](auto& one, auto& other) { return one.clanRank < other.clanRank; });
  rankingRows.Fill(rankingContent, itemObj, *ranking, [](auto& row, auto& clan) { row.ClanRankingInit(clan); });
}

// ---- leaving

void LobbyClanUI::OnClick_QuitClan() { Run(Quit()); }
Routine LobbyClanUI::Quit() {
  if (!co_await Confirm(Texts::leaveClan, Texts::wantToLeaveClan, Texts::yes, Texts::no)) co_return;
  if (IsClanMaster()) {  // with whom the clan ends, unless somebody has come meanwhile
    // Asks anew, as the count in Clan() may be out of date. With 2 members the master is told that
    // he can't leave, with 1 he goes on to Close(), and without an answer nothing happens. He
    // doesn't get as far as ClanQuitReq.
    const auto now = co_await Ask<OwnClanNotice>(ClanInfoReq{});
    if (now && now->clan_member_count > 1) OpenTextUI(Texts::clan, Texts::masterCannotLeave);
    if (now && now->clan_member_count <= 1) co_await Close();
    co_return;
  }
  const auto reply = co_await Ask<ClanQuitAck>(ClanQuitReq{});
  // Only a reply with a result other than 0 opens the popup; after success or silence this routine
  // does nothing more.
  if (reply && reply->result != 0) OpenTextUI(Texts::clan, Texts::clanNotLeft);
}
