#include "game/lobby/clans/applicants.h"

#include "game/common/data/texts.h"
#include "game/common/scenes/util.h"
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
// There is no reply to the request. If an accepted player is still in the list, the clan is full.
Routine ClanApplicants::Answer(std::string applicant, bool yes) {
  Send(ClanJoinAcceptReq{applicant, !yes});
  co_await List();
  if (!applicants) co_return;
  const bool isFull = yes && FindBy(*applicants, &ClanApplyItem::nickname, applicant);
  const int text = isFull ? Texts::clanFull : yes ? Texts::applicantAccepted : Texts::applicantRefused;
  OpenTextUI(Texts::clan, UIUtil::GetLanguageText(text, {applicant}));
}
