// What the master of a clan does on its screen.
#include "game/clans/lobby_clan_ui.h"
#include "game/clans/own_clan.h"
#include "game/clans/pages.h"
#include "game/clans/texts.h"
#include "game/data/user_info.h"
#include "game/data/util.h"

using UserInfo::Clan;

void LobbyClanUI::OnClick_ManageTap(int tab, bool on) {
  if (!on) return;
  ShowOnly(manageModules, tab);
  limitGrade = Clan().clan_limit_grade;
  joinKind = int(Clan().clan_joinkind);
  ShowJoinSettings();
}

// ---- what the clan says

static size_t LengthOf(const std::string& text) {  // in UTF-16 units
  size_t length = 0;
  for (const char byte : text) length += (byte & 0xc0) != 0x80 ? 1 + ((byte & 0xf8) == 0xf0) : 0;
  return length;
}
static bool IsTooLong(const std::string& text) {
  constexpr size_t most = 80;
  const bool tooLong = LengthOf(text) > most;
  if (tooLong) OpenTextUI(Texts::clan, Texts::noticeTooLong);
  return tooLong;
}
void LobbyClanUI::OnClick_Clan_Topic_Update_Req() {
  const std::string& text = clanNotice->text;
  if (!text.empty() && text != Clan().clan_topic && !IsTooLong(text)) Run(SaveNotice(text));
}
Routine LobbyClanUI::SaveNotice(std::string notice) {
  const auto reply = co_await Ask<ClanTopicEditAck>(ClanTopicEditReq{notice});
  if (!reply) co_return;
  OpenTextUI(Texts::clan, reply->result == 0 ? Texts::clanNoticeSaved : Texts::clanNoticeNotSaved);
  if (reply->result == 0) Send(ClanInfoReq{});
}
void LobbyClanUI::OnClick_Clan_Recruit_Update() {
  const std::string& text = clanAnnouncement->text;
  if (!text.empty() && !IsTooLong(text)) Run(SaveRecruiting(text));
}
Routine LobbyClanUI::SaveRecruiting(std::string text) {
  const auto reply = co_await Ask<ClanWantedAdUpdateAck>(ClanWantedAdUpdateReq{text});
  if (reply) OpenTextUI(Texts::clan, reply->result == 1 ? Texts::recruitingSaved : Texts::recruitingNotSaved);
}

// ---- who may join

void LobbyClanUI::ShowJoinSettings() {
  uiJoinKind->SetText(GetText(joinKind == 0 ? Texts::openToAll : Texts::onApproval));
  uiLimitGrade->SetText(UIUtil::GetLanguageText(Texts::lowestRank, {LimitGradeName(limitGrade)}));
}
void LobbyClanUI::OnClick_JoinKindArrow(int) {
  joinKind = joinKind == 0;
  ShowJoinSettings();
}
void LobbyClanUI::OnClick_LimitGradeArrow(int step) {
  constexpr int count = 5;
  limitGrade = (limitGrade + step + count) % count;
  ShowJoinSettings();
}
void LobbyClanUI::OnClick_Change_Limitgrade_JoinKind() {
  if (!IsClanMaster()) return OpenTextUI(Texts::clan, Texts::onlyMasterMay);
  Run(SaveJoinSettings(uint16_t(limitGrade), ClanJoinKind(joinKind)));
}
Routine LobbyClanUI::SaveJoinSettings(uint16_t lowest, ClanJoinKind kind) {
  const auto reply = co_await Ask<ClanUpdateBaseInfoAck>(ClanUpdateBaseInfoReq{lowest, kind});
  if (!reply) co_return;
  if (reply->result != 0) co_return OpenTextUI(Texts::clan, Texts::settingsNotSaved);
  Clan().clan_limit_grade = lowest;
  Clan().clan_joinkind = kind;
  OpenTextUI(Texts::clan, Texts::settingsSaved);
}

// ---- grades

void LobbyClanUI::OnClick_GradingTap(int choice, bool on) {
  if (on) grading = choice;
}
void LobbyClanUI::Select(ClanRecruitOBJ& row) {
  const bool again = selected.nickName == row.nickname;
  selected = again ? ClanMemberItem() : row.member;
  for (auto& one : memberRows) Show(one->clan_member_select, one.get() == &row && !again);
}
void LobbyClanUI::OnClick_ClanMember_GradeUpdate() {
  using enum GradeInClan;
  constexpr GradeInClan choices[] = {GRADE_ADMIN, GRADE_STEP, GRADE_REGULAR, GRADE_MAX};
  if (selected.nickName.empty()) return OpenTextUI(Texts::clan, Texts::chooseMember);
  const GradeInClan grade = choices[size_t(grading)];
  if (grade == GRADE_ADMIN && selected.gradeInClan == GRADE_REGULAR)
    return OpenTextUI(Texts::clan, Texts::onlyOfficersBecomeMaster);
  if (selected.gradeInClan == GRADE_ADMIN) return OpenTextUI(Texts::clan, Texts::masterStaysMaster);
  Run(ChangeGrade(selected, grade));
}
Routine LobbyClanUI::ChangeGrade(ClanMemberItem member, GradeInClan grade) {
  const auto reply = co_await Ask<ClanChangeMemberGradeAck>(
      ClanChangeMemberGradeReq{.page = member.index, .grade = uint16_t(grade), .nickname = member.nickName});
  selected = {};
  if (!reply) co_return;
  if (reply->result != 0) co_return OpenTextUI(Texts::clan, Texts::gradeNotChanged);
  OpenTextUI(Texts::clan, grade == GradeInClan::GRADE_MAX ? Texts::memberRemoved : Texts::gradeChanged);
  gradingTaps[2]->Set(true);
  co_await ListMembers();
}

// ---- applicants

Routine LobbyClanUI::ListApplicants() {
  Spinner spinner;
  const auto applicants =
      co_await AllPages<ClanApplyMemberListReq>(&ClanApplyMemberListAck::applicants, &ClanApplyItem::nickname, 1);
  if (!applicants) co_return TellSilence();
  applicantRows.Fill(applyContent, itemObj, *applicants, [](auto& row, auto& one) { row.ApplyMemberInit(one); });
  Show(noApplicants, applicants->empty());
}
void LobbyClanUI::Answer(std::string applicant, bool yes) {
  Send(ClanJoinAcceptReq{applicant, !yes});
  OpenTextUI(Texts::clan,
             UIUtil::GetLanguageText(yes ? Texts::applicantAccepted : Texts::applicantRefused, {applicant}));
  Run(ListApplicants());
}

// ---- the end

void LobbyClanUI::Onclick_DeleteClan() { Run(AskToClose()); }
Routine LobbyClanUI::AskToClose() {
  if (co_await Confirm(Texts::disbandClan, Texts::wantToDisbandClan, Texts::yes, Texts::no)) co_await Close();
}
Routine LobbyClanUI::Close() {
  const auto reply = co_await Ask<ClanCloseAck>(ClanCloseReq{});
  if (!reply) co_return;
  if (reply->result != 0) co_return OpenTextUI(Texts::clan, Texts::clanNotDisbanded);
  ForgetClan();
  OnOpen();
}
