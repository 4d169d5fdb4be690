// Membership of clans: joining, grades, leaving, and who is notified of it.
#include <algorithm>

#include "messages/find.h"
#include "servers/clans/clans.h"
#include "servers/rooms/rooms.h"
#include "servers/server/game_server.h"

namespace servers {

using enum GradeInClan;

// Takes accounts through clan membership, from request or invitation to admission, new grades,
// leaving and the end of the clan. An account holds this in two parts: `clan` has the name and
// grade, `clanData` the record, requests and invitations. The request handlers check the sender's
// grade and leave most changes to AddMember, RemoveMember, SetGrade and CloseClan, which also
// notify the players concerned. Since members are looked up by clan name, code that clears a name
// first copies it for the notices that follow.
bool IsFull(const Player& asking, const Clan& clan) {
  return asking.SimulatesFull() || asking.shared.accounts.MembersOf(clan.name).size() >= maxClanMembers;
}

// Call this after account.clan has changed, because it passes on the name found there. An empty
// name is announced as leaving the clan.
void TellRoomOfClan(Shared& shared, const Account& account) {
  Player* player = FindPlayer(shared, account);
  if (!player || !player->room) return;
  const std::string& clan = account.clan.clan_name;
  // The room keeps its own copy of the name for each member, and rules such as Bots::IsCrowded
  // count by that copy.
  player->room->Find(player->id)->clan_name = clan;
  if (clan.empty()) player->server.TellRoom(*player->room, PlatformClanCloseNotice{account.user.nick});
  else player->server.TellRoom(*player->room, PlatformClanJoinNotice{account.user.nick, clan});
  // Comes last, so that the room has heard of the change before the player may have to leave it.
  LeaveForeignClanRoom(*player);
}

void LeaveForeignClanRoom(Player& player) {
  Room* room = player.room;
  // Once the room's status is no longer Waiting, the player stays, so a change of clan doesn't
  // pull anybody out of a match.
  if (!room || !IsForClans(room->state.room_type) || room->status != Room_Info::Waiting) return;
  if (HasClan(*player.account) && room->MayTakeSeat(player.account->clan.clan_name, room->Find(player.id)->pos)) return;
  LeaveRoom(player);
  player.Send(ForcedLeaveRoomAck{});
}

namespace {

void SetGrade(Shared& shared, Account& account, GradeInClan grade) {
  account.clan.clan_in_grade = grade;
  // The popup carries the grade as a decimal number in text form.
  Tell(FindPlayer(shared, account), ClanPopupNotice{ClanPopupNotice::NewGrade, std::to_string(int(grade))});
}

// Withdraws a request to join. Returns false if there was none.
bool ForgetRequest(Account& account, const std::string& clan) {
  const bool wasFound = std::erase_if(account.clanData.requests, [&](auto& request) { return request.clan == clan; });
  // The grade falls back only with the last request: of two requests, withdrawing one leaves the
  // player a GRADE_AWAITER. The grade of a clan member isn't touched.
  if (account.clanData.requests.empty() && account.clan.clan_in_grade == GRADE_AWAITER)
    account.clan.clan_in_grade = GRADE_NOCLAN;
  return wasFound;
}

template <class Notice>
void TellMates(Shared& shared, const Account& account, const std::string& clan, const Notice& notice) {
  // The account is recognized by its address, so it must be the stored one and not a copy.
  for (const Person* member : shared.accounts.MembersOf(clan))
    if (member != &account) Tell(FindPlayer(shared, *member), notice);
}

}  // namespace

void AddMember(Shared& shared, Account& account, const Clan& clan) {
  account.clan = {clan.name, clan.name, GRADE_REGULAR};
  // Drops the requests to other clans too, so their masters can't admit the player any more:
  // Answer finds no request.
  account.clanData = {};
  Tell(FindPlayer(shared, account), ClanPopupNotice{ClanPopupNotice::Joined, clan.name});
  TellRoomOfClan(shared, account);
  MessengerExAddClanMemberNotice notice{.nickname = account.user.nick};
  // Looked up after TellRoomOfClan, which may have made the player leave a room. For an account
  // without a connected player, the notice keeps its default place.
  if (const Player* player = FindPlayer(shared, account)) {
    notice.server = player->server.number;
    notice.channel = player->channel;
    notice.room = player->room ? player->room->id : 0;
  }
  TellMates(shared, account, clan.name, notice);
}

void RemoveMember(Shared& shared, Account& account, ClanPopupNotice::Reason reason) {
  const std::string clan = account.clan.clan_name;
  account.clan = {"", "", GRADE_NOCLAN};
  // Unlike in AddMember, requests and invitations survive; CloseClan removes those that concern
  // its clan.
  account.clanData.record = {};
  Tell(FindPlayer(shared, account), ClanPopupNotice{reason, clan});
  TellRoomOfClan(shared, account);
}

// Pass a copy of the name: the members' names are cleared and the Clan itself is erased along the
// way, so a reference into either wouldn't last.
void CloseClan(Shared& shared, const std::string& clan) {
  for (const Person* member : shared.accounts.MembersOf(clan))
    RemoveMember(shared, shared.accounts.Touch(*member), ClanPopupNotice::Closed);
  for (const Person* one : shared.accounts.All()) {
    const ClanData& data = one->clanData;
    // Accounts that don't mention the clan are skipped, so that Touch is called just for those
    // that change.
    if (!FindBy(data.requests, &ClanRequest::clan, clan) && !Contains(data.invitations, clan)) continue;
    Account& account = shared.accounts.Touch(*one);
    ForgetRequest(account, clan);
    std::erase(account.clanData.invitations, clan);
  }
  std::erase_if(shared.clans.Change().all, [&](const Clan& one) { return one.name == clan; });
}

void LeaveClanOfDeletedAccount(Shared& shared, Account& account) {
  if (!HasClan(account)) return;
  const std::string clan = account.clan.clan_name;
  const bool wasMaster = account.clan.clan_in_grade == GRADE_ADMIN;
  // Cleared before the members are listed, so that the list holds those who remain and the deleted
  // account can't become its own successor.
  account.clan = {"", "", GRADE_NOCLAN};
  const auto members = shared.accounts.MembersOf(clan);
  if (members.empty()) return CloseClan(shared, clan);
  TellMates(shared, account, clan, PlatformClanCloseNotice{account.user.nick});
  const auto hasLowerGrade = [](const Person* one, const Person* other) {
    return one->clan.clan_in_grade < other->clan.clan_in_grade;
  };
  // The list isn't empty here, so there is an element to dereference. Among equal grades,
  // max_element picks the first in the list.
  const Person& next = **std::max_element(members.begin(), members.end(), hasLowerGrade);
  if (wasMaster) SetGrade(shared, shared.accounts.Touch(next), GRADE_ADMIN);
}

namespace {

// --- leaving

void RemoveMemberAndTellMates(Shared& shared, Account& account, ClanPopupNotice::Reason reason) {
  // RemoveMember clears the name, but the mates still have to be found by it. They are told
  // afterwards, when the account is no longer one of them.
  const std::string clan = account.clan.clan_name;
  RemoveMember(shared, account, reason);
  TellMates(shared, account, clan, PlatformClanCloseNotice{account.user.nick});
}

void Quit(Player& player, const ClanQuitReq&) {
  // A master can't quit, which would leave the clan without one. ChangeGrade can hand the clan
  // over first, or Close ends it.
  const bool may = HasClan(*player.account) && player.account->clan.clan_in_grade != GRADE_ADMIN;
  const bool refused = !may || player.SimulatesRefusal();
  player.Send(ClanQuitAck{refused ? ClanQuitAck::Refused : ClanQuitAck::Left});
  if (!refused) RemoveMemberAndTellMates(player.shared, *player.account, ClanPopupNotice::Left);
}

// --- what the master can do

Clan* ClanOfMaster(Player& player) {
  // Null means refusal to the handlers below, whether the player isn't the master, the clan is
  // gone or a refusal is simulated.
  const bool isMaster = player.account->clan.clan_in_grade == GRADE_ADMIN && !player.SimulatesRefusal();
  return isMaster ? player.shared.clans.Change().Find(player.account->clan.clan_name) : nullptr;
}

// The master gets a reply, everybody else a notice.
void Close(Player& player, const ClanCloseReq&) {
  const Clan* clan = ClanOfMaster(player);
  player.Send(ClanCloseAck{clan ? ClanCloseAck::Closed : ClanCloseAck::Refused});
  if (!clan) return;
  // CloseClan erases the Clan that `clan` points to, so the name must be copied.
  const std::string name = clan->name;
  // The master leaves before CloseClan runs and so gets no popup from it. That is also why the
  // room has to be told separately here.
  player.account->clan = {"", "", GRADE_NOCLAN};
  player.account->clanData = {};
  TellRoomOfClan(player.shared, *player.account);
  CloseClan(player.shared, name);
}

bool IsTooLong(const std::string& text) {
  constexpr size_t maxSize = 80 * 3;  // bytes: eighty characters of any script
  return text.size() > maxSize;
}
void WriteNotice(Player& player, const ClanTopicEditReq& request) {
  Clan* clan = IsTooLong(request.topic) ? nullptr : ClanOfMaster(player);
  if (clan) clan->notice = request.topic;
  player.Send(ClanTopicEditAck{clan ? ClanTopicEditAck::Saved : ClanTopicEditAck::Refused});
}
void WriteIntroduction(Player& player, const ClanWantedAdUpdateReq& request) {
  Clan* clan = IsTooLong(request.text) ? nullptr : ClanOfMaster(player);
  if (clan) clan->introduction = request.text;
  player.Send(ClanWantedAdUpdateAck{clan ? ClanWantedAdUpdateAck::Saved : ClanWantedAdUpdateAck::Refused});
}
void ChangeJoining(Player& player, const ClanUpdateBaseInfoReq& request) {
  // Both values are checked together and saved together, so a refused request changes neither.
  Clan* clan = AreValidJoinRules(request.limitGrade, request.joinKind) ? ClanOfMaster(player) : nullptr;
  if (clan) {
    clan->limitGrade = request.limitGrade;
    clan->joinKind = request.joinKind;
  }
  player.Send(ClanUpdateBaseInfoAck{clan ? ClanUpdateBaseInfoAck::Saved : ClanUpdateBaseInfoAck::Refused});
}

Account* ClanMate(const Player& player, const std::string& nickname) {
  Account* mate = player.shared.accounts.FindNickname(nickname);
  // Equal names alone aren't enough, since two players without a clan would match as well.
  const bool isMate = mate && HasClan(*mate) && mate->clan.clan_name == player.account->clan.clan_name;
  // Excluding the sender keeps masters from changing their own grade or removing themselves.
  return isMate && mate != player.account ? mate : nullptr;
}
bool MayHave(const Account& member, GradeInClan grade) {
  // Only a GRADE_STEP member can become master, so a GRADE_REGULAR one has to be promoted twice.
  if (grade == GRADE_ADMIN) return member.clan.clan_in_grade == GRADE_STEP;
  return grade == GRADE_REGULAR || grade == GRADE_STEP || grade == GRADE_MAX;
}
void ChangeGrade(Player& player, const ClanChangeMemberGradeReq& request) {
  const auto grade = GradeInClan(request.grade);
  Account* mate = ClanOfMaster(player) ? ClanMate(player, request.nickname) : nullptr;
  const bool may = mate && MayHave(*mate, grade);
  player.Send(ClanChangeMemberGradeAck{may ? ClanChangeMemberGradeAck::Changed : ClanChangeMemberGradeAck::Refused});
  if (!may) return;
  // In this request, GRADE_MAX isn't a grade to be given but asks for the member's removal.
  if (grade == GRADE_MAX) return RemoveMemberAndTellMates(player.shared, *mate, ClanPopupNotice::Removed);
  if (grade == GRADE_ADMIN) SetGrade(player.shared, *player.account, GRADE_STEP);  // a clan has one master
  SetGrade(player.shared, *mate, grade);
}

// --- applicants

bool MayAdmit(const Player& player) { return player.account->clan.clan_in_grade >= GRADE_STEP; }

void ListApplicants(Player& player, const ClanApplyMemberListReq& request) {
  constexpr size_t perPage = 20;
  ClanApplyMemberListAck answer;
  size_t seen = 0;
  const std::string& clan = player.account->clan.clan_name;
  for (const Person* person : player.shared.accounts.ApplicantsOf(clan)) {
    // Pages start at 1: applicants 1 to 20 give 0 / 20 + 1 up to 19 / 20 + 1 = 1, and the 21st
    // gives page 2. A player who may not admit anybody gets an empty list.
    if (!MayAdmit(player) || seen++ / perPage + 1 != request.page) continue;
    // Dereferenced unchecked, which relies on ApplicantsOf returning only people with a request to
    // this clan.
    const int32_t date = FindBy(person->clanData.requests, &ClanRequest::clan, clan)->date;
    answer.applicants.push_back({person->user.nick, uint16_t(person->user.rank), date, person->user.nCode});
  }
  player.Send(answer);
}
void Answer(Player& player, const ClanJoinAcceptReq& request) {
  if (!MayAdmit(player)) return;  // the master has just removed or demoted the player
  const Clan* clan = player.shared.clans->Find(player.account->clan.clan_name);
  Account* applicant = player.shared.accounts.FindNickname(request.nickname);
  // The list on the client may be outdated: the request is gone if the applicant has joined
  // another clan meanwhile.
  if (!clan || !applicant || !FindBy(applicant->clanData.requests, &ClanRequest::clan, clan->name)) return;
  if (request.rejected) return void(ForgetRequest(*applicant, clan->name));
  // If the clan is full, the request stays and can be accepted later.
  if (!IsFull(player, *clan)) AddMember(player.shared, *applicant, *clan);
}

// --- invitations

PlatformClanInviteAck::Result Invite(Player& player, Account* guest) {
  using enum PlatformClanInviteAck::Result;
  const Clan* clan = player.shared.clans->Find(player.account->clan.clan_name);
  if (!MayAdmit(player) || !clan || player.SimulatesRefusal()) return Refused;
  // Covers an unknown nickname as well as a guest who already has a clan.
  if (!guest || HasClan(*guest)) return NotThisOne;
  Player* there = FindPlayer(player.shared, *guest);
  const auto members = player.shared.accounts.MembersOf(clan->name);
  const bool plays = there && there->room && there->room->Plays(there->id);
  if (!there || !there->channel || plays || members.size() >= maxClanMembers) return NotNow;
  auto& invitations = guest->clanData.invitations;
  // Inviting again doesn't add a second entry, but the guest is still sent the message below.
  if (!Contains(invitations, clan->name)) invitations.push_back(clan->name);
  const ClanInviteAck::Past past{RankOf(player.shared, *clan), clan->wins, clan->losses, clan->points};
  there->Send(ClanInviteAck{.inviter = player.account->user.nick,
                            .clan = clan->name,
                            .members = uint32_t(members.size()),
                            .founded = ClanDateText(clan->founded),
                            .allTime = past,
                            .season = past});
  return Sent;
}
void InviteByName(Player& player, const PlatformClanInviteReq& request) {
  player.Send(PlatformClanInviteAck{Invite(player, player.shared.accounts.FindNickname(request.nickname))});
}
void InviteById(Player& player, const ClanInviteReq& request) {
  // Finds guests on the sender's server only and drops the result, so unlike InviteByName it sends
  // the sender no reply.
  if (Player* guest = player.server.FindPlayer(request.user)) Invite(player, &*guest->account);
}

}  // namespace

// The handlers are local to this file and are reached through this list, so a new one has to be
// added here.
const Handlers clanPeopleHandlers = {
    On<Quit>(),        On<Close>(),          On<WriteNotice>(), On<WriteIntroduction>(), On<ChangeJoining>(),
    On<ChangeGrade>(), On<ListApplicants>(), On<Answer>(),      On<InviteByName>(),      On<InviteById>()};

}  // namespace servers
