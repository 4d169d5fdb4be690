#include "game/lobby/clans/management.h"

#include "engine/core/text.h"
#include "game/common/data/clan_data.h"
#include "game/common/data/texts.h"
#include "game/common/network/ask.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/ui_base.h"
#include "game/lobby/clans/leaving.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/texts.h"

COMPONENT(ClanManagement, Component, manageTaps, manageModules, clanNotice, clanAnnouncement, uiLimitGrade, uiJoinKind,
          OnClick_ManageTap, OnClick_Clan_Topic_Update_Req, OnClick_Clan_Recruit_Update, OnClick_JoinKindArrow,
          OnClick_LimitGradeArrow, OnClick_Change_Limitgrade_JoinKind, Onclick_DeleteClan)

using UserInfo::Clan;

void ClanManagement::Reset() {
  manageTaps[0]->Set(true);
  clanAnnouncement->SetText("");
}
void ClanManagement::Init() {
  clanNotice->SetText(Clan().clan_topic);
  ShowSaved();
}
void ClanManagement::OnClick_ManageTap(int tab, bool on) {
  if (!on) return;
  ShowOnly(manageModules, tab);
  ShowSaved();
}
void ClanManagement::Onclick_DeleteClan() { Run(DisbandClan()); }

// ---- notice and recruiting text

static bool IsTooLong(const std::string& text) {
  constexpr size_t maxLength = 80;
  const bool tooLong = Utf16Length(text) > maxLength;
  if (tooLong) OpenTextUI(Texts::clan, Texts::noticeTooLong);
  return tooLong;
}
void ClanManagement::OnClick_Clan_Topic_Update_Req() {
  const std::string& text = clanNotice->text;
  if (!text.empty() && text != Clan().clan_topic && !IsTooLong(text)) Run(SaveNotice(text));
}
Routine ClanManagement::SaveNotice(std::string notice) {
  const auto reply = co_await Ask<ClanTopicEditAck>(ClanTopicEditReq{notice});
  if (!reply) co_return;
  const bool isSaved = reply->result == ClanTopicEditAck::Saved;
  OpenTextUI(Texts::clan, isSaved ? Texts::clanNoticeSaved : Texts::clanNoticeNotSaved);
  if (isSaved) Send(ClanInfoReq{});
}
void ClanManagement::OnClick_Clan_Recruit_Update() {
  const std::string& text = clanAnnouncement->text;
  if (!text.empty() && !IsTooLong(text)) Run(SaveRecruiting(text));
}
Routine ClanManagement::SaveRecruiting(std::string text) {
  const auto reply = co_await Ask<ClanWantedAdUpdateAck>(ClanWantedAdUpdateReq{text});
  if (!reply) co_return;
  const bool isSaved = reply->result == ClanWantedAdUpdateAck::Saved;
  OpenTextUI(Texts::clan, isSaved ? Texts::recruitingSaved : Texts::recruitingNotSaved);
}

// ---- who may join

void ClanManagement::ShowSaved() {
  limitGrade = Clan().clan_limit_grade;
  joinKind = int(Clan().clan_joinkind);
  ShowChosen();
}
void ClanManagement::ShowChosen() {
  uiJoinKind->SetText(GetText(joinKind == 0 ? Texts::openToAll : Texts::onApproval));
  uiLimitGrade->SetText(UIUtil::GetLanguageText(Texts::lowestRank, {LimitGradeName(limitGrade)}));
}
void ClanManagement::OnClick_JoinKindArrow(int) {
  joinKind = joinKind == 0;
  ShowChosen();
}
void ClanManagement::OnClick_LimitGradeArrow(int step) {
  constexpr int count = 5;
  limitGrade = (limitGrade + step + count) % count;
  ShowChosen();
}
void ClanManagement::OnClick_Change_Limitgrade_JoinKind() {
  if (!IsClanMaster()) return OpenTextUI(Texts::clan, Texts::onlyMasterMay);
  Run(SaveJoinSettings(uint16_t(limitGrade), ClanJoinKind(joinKind)));
}
Routine ClanManagement::SaveJoinSettings(uint16_t lowest, ClanJoinKind kind) {
  const auto reply = co_await Ask<ClanUpdateBaseInfoAck>(ClanUpdateBaseInfoReq{lowest, kind});
  if (!reply) co_return;
  if (reply->result != ClanUpdateBaseInfoAck::Saved) co_return OpenTextUI(Texts::clan, Texts::settingsNotSaved);
  Clan().clan_limit_grade = lowest;
  Clan().clan_joinkind = kind;
  OpenTextUI(Texts::clan, Texts::settingsSaved);
}
