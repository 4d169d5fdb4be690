/*
 * Lets the master edit the clan's notice, its recruiting text and the conditions for joining.
 * Clicks check the input and send a request, while the replies are dealt with by separate
 * handlers, registered at the end. The conditions exist twice: as saved in the clan's record, and
 * as chosen on the page, where the arrows change them. Saving sends the chosen ones and copies
 * them to the record once the server agrees.
 */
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
  // The record has no recruiting text to restore in this page, so the field starts empty. The
  // notice is filled by Init.
  clanAnnouncement->SetText("");
}
void ClanManagement::Init() {
  clanNotice->SetText(Clan().clan_topic);
  ShowSaved();
}
void ClanManagement::OnClick_ManageTap(int tab, bool on) {
  if (!on) return;
  ShowOnly(manageModules, tab);
  // Changing tabs thus discards a choice that wasn't saved.
  ShowSaved();
}
void ClanManagement::Onclick_DeleteClan() { Run(DisbandClan()); }

// ---- notice and recruiting text

static bool IsTooLong(const std::string& text) {
  constexpr size_t maxLength = 80;
  // Counts UTF-16 units, so a character outside the basic plane, such as most emoji, counts as
  // two. A text of 80 units passes, one of 81 is refused with a message.
  const bool tooLong = Utf16Length(text) > maxLength;
  if (tooLong) OpenTextUI(Texts::clan, Texts::noticeTooLong);
  return tooLong;
}
void ClanManagement::OnClick_Clan_Topic_Update_Req() {
  const std::string& text = clanNotice->text;
  // An empty or unchanged notice is ignored without a message.
  if (!text.empty() && text != Clan().clan_topic && !IsTooLong(text))
    Run(Ask<ClanTopicEditAck>(ClanTopicEditReq{text}));
}
static void OnNotice(const ClanTopicEditAck& reply) {
  const bool isSaved = reply.result == ClanTopicEditAck::Saved;
  OpenTextUI(Texts::clan, isSaved ? Texts::clanNoticeSaved : Texts::clanNoticeNotSaved);
  // The reply doesn't bring the new notice into the record, so the record is requested again.
  if (isSaved) Send(ClanInfoReq{});
}
void ClanManagement::OnClick_Clan_Recruit_Update() {
  const std::string& text = clanAnnouncement->text;
  if (!text.empty() && !IsTooLong(text)) Run(Ask<ClanWantedAdUpdateAck>(ClanWantedAdUpdateReq{text}));
}
static void OnRecruiting(const ClanWantedAdUpdateAck& reply) {
  const bool isSaved = reply.result == ClanWantedAdUpdateAck::Saved;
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
  // The comparison turns 0 into 1 and anything else into 0. With two choices, both arrows do the
  // same.
  joinKind = joinKind == 0;
  ShowChosen();
}
void ClanManagement::OnClick_LimitGradeArrow(int step) {
  constexpr int count = 5;
  // Adding count keeps the remainder from being negative: from 0, a step of -1 gives (0 - 1 + 5) %
  // 5 = 4, and from 4, a step of 1 gives 0.
  limitGrade = (limitGrade + step + count) % count;
  ShowChosen();
}
// Outlives the page's routine, so OnJoinSettings can still read it when a reply is late.
static ClanUpdateBaseInfoReq requested;  // the reply doesn't repeat it
void ClanManagement::OnClick_Change_Limitgrade_JoinKind() {
  if (!IsClanMaster()) return OpenTextUI(Texts::clan, Texts::onlyMasterMay);
  // Stored before sending, since the handler copies it into the record. The choice on the page may
  // have moved on by then.
  requested = {uint16_t(limitGrade), ClanJoinKind(joinKind)};
  Run(Ask<ClanUpdateBaseInfoAck>(requested));
}
static void OnJoinSettings(const ClanUpdateBaseInfoAck& reply) {
  if (reply.result != ClanUpdateBaseInfoAck::Saved) return OpenTextUI(Texts::clan, Texts::settingsNotSaved);
  // Written to the record directly, so no new request is needed, and ShowSaved shows these values
  // from now on.
  Clan().clan_limit_grade = requested.limitGrade;
  Clan().clan_joinkind = requested.joinKind;
  OpenTextUI(Texts::clan, Texts::settingsSaved);
}

// These replies count even after a timeout.
const Handlers managementHandlers = {On<OnNotice>(), On<OnRecruiting>(), On<OnJoinSettings>()};
