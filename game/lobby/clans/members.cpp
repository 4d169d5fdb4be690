/*
 * Shows the clan's members as rows and lets the master change their grades. List loads the members
 * into the stored clan, sorts them by grade and fills the rows from there. A press on a row opens
 * a profile, except within ClanGrades, where it selects the member. A change of grade goes to the
 * server with the selected member and the toggle's choice, and the list is loaded again if it
 * succeeds.
 */
#include "game/lobby/clans/members.h"

#include "engine/text/formatting.h"
#include "game/common/data/clan_data.h"
#include "game/common/data/texts.h"
#include "game/common/network/ask.h"
#include "game/lobby/channels/channel_names.h"
#include "game/lobby/clans/lobby_clan_ui.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/texts.h"
#include "game/lobby/people/profile.h"
#include "game/match/characters/faces.h"
#include "messages/channels.h"

COMPONENT(ClanPersonOBJ, PlayerCard, face, OnClick_Object)
COMPONENT(ClanMemberOBJ, ClanPersonOBJ, clan_member_server, clan_member_gradeinclan, clan_member_KDA,
          clan_member_select)
COMPONENT(ClanMembers, Component, memberContent, itemObj)
COMPONENT(ClanGrades, ClanMembers, gradingTaps, OnClick_GradingTap, OnClick_ClanMember_GradeUpdate)

// ---- a row

void ClanPersonOBJ::Init(const std::string& nickname, int rank, int country) {
  PlayerCard::Init({.rank = rank, .country = country, .nickname = nickname});
  face->SetSprite(FaceOf(nickname));
}
void ClanPersonOBJ::OnClick_Object() {
  // Must be set before the profile is requested, because the handlers of the replies use it as the
  // profile's nickname.
  lastSeen = nickText->text;
  ShowProfile(lastSeen);
}

static std::string LocationText(const ClanMemberItem& member) {
  // A channel of 0 means that the member is offline. The colour in Init follows the same rule, as
  // the number is converted to bool.
  if (!member.channelID) return GetText(Texts::offline);
  return ChannelName(member.channelID, TypeOfChannel(member.channelID));
}
void ClanMemberOBJ::Init(const ClanMemberItem& shown) {
  member = shown;
  ClanPersonOBJ::Init(member.nickName, member.rank, member.country);
  clan_member_server->SetText(LocationText(member));
  clan_member_server->SetColour(PresenceColour(member.channelID));
  clan_member_gradeinclan->SetText(ClanGradeName(member.gradeInClan));
  clan_member_gradeinclan->SetColour(ClanGradeColour(member.gradeInClan));
  Hide(clan_member_select);
  ShowRecord();
}
void ClanMemberOBJ::ShowRecord() {
  const ClanMemberKDAItem* known = UserInfo::Clan().clan_record.Find(member.nickName);
  // Members without a known record are shown with a default one.
  const ClanMemberKDAItem record = known ? *known : ClanMemberKDAItem();
  const float killsAndAssists = float(record.kill) + float(record.assist);
  // With 7 kills, 3 assists and 4 deaths this is 10 / 4 = 2.5. Without deaths, the sum itself is
  // shown, which avoids a division by zero.
  clan_member_KDA->SetText(FormatNumber(record.death ? killsAndAssists / float(record.death) : killsAndAssists, "F2"));
}
void ClanMemberOBJ::OnClick_Object() {
  // The same kind of row is used in both lists, so it finds out from its ancestors which one it is
  // in.
  if (auto grades = object().GetInAncestors<ClanGrades>()) grades->Select(member);
  else ClanPersonOBJ::OnClick_Object();
}

// ---- the list

Routine ClanMembers::List() {
  Spinner spinner;
  // This also fails if the player has lost the clan in the meantime, which is no timeout and isn't
  // reported as one.
  if (!co_await UpdateClanMembers()) co_return UserInfo::User().HasClan() ? ReportTimeout() : void();
  const auto members = SortedClanMembers([](auto& one, auto& other) { return one.gradeInClan > other.gradeInClan; });
  rows.Fill(memberContent, itemObj, members);
}

// ---- grades

void ClanGrades::Enabled() {
  // A selection from an earlier visit must not be the target of the next change.
  selected = {};
  gradingTaps[2]->Set(true);
  grading = 2;  // not reported by a toggle that was already on
  ClanMembers::Enabled();
}
void ClanGrades::OnClick_GradingTap(int choice, bool on) {
  // The toggle that goes off reports as well and must not overwrite the choice.
  if (on) grading = choice;
}
void ClanGrades::Select(const ClanMemberItem& member) {
  // Compared before the selection is replaced. With nothing selected and an empty member passed
  // in, the names match too, so the selection stays empty and all marks are hidden.
  const bool again = selected.nickName == member.nickName;
  selected = again ? ClanMemberItem() : member;
  for (auto& row : rows) Show(row->clan_member_select, !again && row->member.nickName == member.nickName);
}
void ClanGrades::OnClick_ClanMember_GradeUpdate() {
  using enum GradeInClan;
  // In the order of gradingTaps, whose index is the choice. GRADE_MAX is no real grade but asks
  // for the member's removal.
  constexpr GradeInClan choices[] = {GRADE_ADMIN, GRADE_STEP, GRADE_REGULAR, GRADE_MAX};
  if (selected.nickName.empty()) return OpenTextUI(Texts::clan, Texts::chooseMember);
  const GradeInClan grade = choices[size_t(grading)];
  // A regular member must be given another grade first before becoming master.
  if (grade == GRADE_ADMIN && selected.gradeInClan == GRADE_REGULAR)
    return OpenTextUI(Texts::clan, Texts::onlyOfficersBecomeMaster);
  if (selected.gradeInClan == GRADE_ADMIN) return OpenTextUI(Texts::clan, Texts::masterStaysMaster);
  // Not run by this page, which closes if the player makes somebody else master.
  object().GetInAncestors<LobbyClanUI>()->Run(ChangeGrade(selected, grade));
}
// Takes the member by value, so selecting somebody else during the wait doesn't change whom the
// request is about.
Routine ClanGrades::ChangeGrade(ClanMemberItem member, GradeInClan grade) {
  const auto reply = co_await Ask<ClanChangeMemberGradeAck>(
      ClanChangeMemberGradeReq{.page = member.index, .grade = uint16_t(grade), .nickname = member.nickName});
  // Happens before the reply is examined, so the selection is also dropped after a failure.
  Select(selected);  // deselects the member
  if (!reply) co_return;
  if (reply->result != ClanChangeMemberGradeAck::Changed) co_return OpenTextUI(Texts::clan, Texts::gradeNotChanged);
  OpenTextUI(Texts::clan, grade == GradeInClan::GRADE_MAX ? Texts::memberRemoved : Texts::gradeChanged);
  gradingTaps[2]->Set(true);
  co_await List();
}
