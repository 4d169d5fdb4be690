#include "game/lobby/clans/applicants.h"

#include "game/common/data/clan_data.h"
#include "game/common/data/texts.h"
#include "game/common/scenes/util.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/pages.h"
#include "game/lobby/clans/texts.h"

COMPONENT(ClanApplyOBJ, ClanPersonOBJ, apply_member_date, OnClick_ApplyMember_Accept, OnClick_ApplyMember_Reject)
COMPONENT(ClanApplicants, Component, applyContent, noApplicants, itemObj)

static std::string DateText(int32_t date) {  // such as 20260714
  std::string text = std::to_string(date);
  if (text.size() == 8) text.insert(6, ".").insert(4, ".");
  return text;
}
void ClanApplyOBJ::Init(const ClanApplyItem& applicant) {
  ClanPersonOBJ::Init(applicant.nickname, applicant.rank, applicant.country);
  apply_member_date->SetText(DateText(applicant.date));
}
void ClanApplyOBJ::OnClick_ApplyMember_Accept() {
  ClanApplicants& list = *object().GetInAncestors<ClanApplicants>();
  list.Run(list.Answer(nickText->text, true));
}
void ClanApplyOBJ::OnClick_ApplyMember_Reject() {
  ClanApplicants& list = *object().GetInAncestors<ClanApplicants>();
  list.Run(list.Answer(nickText->text, false));
}

Routine ClanApplicants::List() {
  Spinner spinner;
  applicants =
      co_await AllPages<ClanApplyMemberListReq>(&ClanApplyMemberListAck::applicants, &ClanApplyItem::nickname, 1);
  if (!applicants) co_return ReportTimeout();
  rows.Fill(applyContent, itemObj, *applicants);
  Show(noApplicants, applicants->empty());
}
static RoutineOf<bool> IsMember(std::string nickname) {
  if (!UserInfo::Clan().clan_member.Has(nickname)) co_await UpdateClanMembers();
  co_return UserInfo::Clan().clan_member.Has(nickname);
}
// There is no reply to the request. If an accepted player is still in the list, the clan is full. Players who are
// neither in the list nor members have joined another clan in the meantime, or have changed their name.
Routine ClanApplicants::Answer(std::string applicant, bool yes) {
  Spinner spinner;
  Send(ClanJoinAcceptReq{applicant, !yes});
  co_await List();
  if (!applicants) co_return;
  int text = Texts::applicantRefused;
  if (yes && FindBy(*applicants, &ClanApplyItem::nickname, applicant)) text = Texts::clanFull;
  else if (yes) text = co_await IsMember(applicant) ? Texts::applicantAccepted : Texts::noLongerApplicant;
  else if (UserInfo::Clan().clan_member.Has(applicant)) text = Texts::noLongerApplicant;  // accepted by somebody else
  OpenTextUI(Texts::clan, UIUtil::GetLanguageText(text, {applicant}));
}
