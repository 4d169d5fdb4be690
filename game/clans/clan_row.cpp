#include "game/clans/clan_row.h"

#include "engine/text/words.h"
#include "game/channels/channel_names.h"
#include "game/clans/clan_popups.h"
#include "game/clans/lobby_clan_ui.h"
#include "game/clans/own_clan.h"
#include "game/clans/texts.h"
#include "game/data/language.h"
#include "game/people/faces.h"
#include "game/people/profile.h"

COMPONENT(ClanMateOBJ, UIBase, face, rank, nickname, OnClick)
COMPONENT(ClanRecruitOBJ, UIBase, HeadObj, clan_name, initial, clan_master_name, clan_member_count, clan_limit_grade,
          clan_join_kind, master_face, apply_member_nickname, apply_member_date, apply_face, apply_member_country,
          apply_member_rank, clan_member_nickname, clan_member_server, clan_member_gradeinclan, clan_member_KDA,
          member_face, clan_member_country, clan_member_rank, clan_member_select, ranking_clan_ranking,
          ranking_clan_name, ranking_initial, ranking_clan_member_count, ranking_clan_rank_point, ranking_clan_record,
          OnClick_Object, OnClick_ApplyMember_Accept, OnClick_ApplyMember_Reject, OnClick_ClanJoin_Req)

static const Colour here(.49f, .83f, .55f), away(.62f, .68f, .76f);

void ClanMateOBJ::Init(const ClanMemberItem& member) {
  face->SetSprite(FaceOf(member.nickName));
  rank->SetSprite(GetImage(member.rank, "RankImage", 120));
  nickname->SetText(member.nickName);
  nickname->SetColour(member.channelID ? here : away);
}
void ClanMateOBJ::OnClick() { ShowProfile(nickname->text); }

void ClanRecruitOBJ::Become(const char* kind) {
  for (auto& part : HeadObj) Show(part, part->name == kind);
  Hide(clan_member_select);
}

void ClanRecruitOBJ::RecruitInit(const ClanRecuitItem& shown) {
  Become("Recruit");
  clan = shown.clanName;
  master = shown.clanMaster;
  clan_name->SetText(clan);
  initial->SetText(FirstLetter(clan));
  clan_master_name->SetText(master);
  master_face->SetSprite(FaceOf(master));
  clan_member_count->SetText(std::to_string(shown.clanMemberCnt));
  clan_limit_grade->SetText(LimitGradeName(shown.limitGrade));
  clan_join_kind->SetText(shown.joinKind == ClanJoinKind::Open ? "Y" : "N");
}

static std::string DateText(int32_t date) {  // 20260714
  std::string text = std::to_string(date);
  if (text.size() == 8) text.insert(6, ".").insert(4, ".");
  return text;
}
void ClanRecruitOBJ::ApplyMemberInit(const ClanApplyItem& applicant) {
  Become("ApplyMember");
  nickname = applicant.nickname;
  apply_face->SetSprite(FaceOf(nickname));
  apply_member_nickname->SetText(nickname);
  apply_member_date->SetText(DateText(applicant.date));
  apply_member_country->SetSprite(GetFlag(applicant.country));
  apply_member_rank->SetSprite(GetImage(applicant.rank, "RankImage", 120));
}

static std::string PlaceOf(const ClanMemberItem& member) {
  if (!member.channelID) return GetText(Texts::offline);
  constexpr int lastGeneral = 10, lastOfBeginners = 12;
  const auto type = member.channelID > lastOfBeginners ? CHANNEL_TYPE::CT_CLAN_CHANNEL
                    : member.channelID > lastGeneral   ? CHANNEL_TYPE::CT_RANK_CHANNEL
                                                       : CHANNEL_TYPE::CT_GENERAL;
  return ChannelName(member.channelID, type);
}
void ClanRecruitOBJ::ClanMemberInit(const ClanMemberItem& shown) {
  Become("ClanMember");
  member = shown;
  nickname = member.nickName;
  member_face->SetSprite(FaceOf(nickname));
  clan_member_nickname->SetText(nickname);
  clan_member_server->SetText(PlaceOf(member));
  clan_member_server->SetColour(member.channelID ? here : away);
  clan_member_gradeinclan->SetText(ClanGradeName(member.gradeInClan));
  clan_member_gradeinclan->SetColour(ClanGradeColour(member.gradeInClan));
  clan_member_country->SetSprite(GetFlag(member.country));
  clan_member_rank->SetSprite(GetImage(member.rank, "RankImage", 120));
  ClanMemberKDA_Init({});
}
void ClanRecruitOBJ::ClanMemberKDA_Init(const ClanMemberKDAItem& record) {
  const float deeds = float(record.kill) + float(record.assist);
  clan_member_KDA->SetText(FormatNumber(record.death ? deeds / float(record.death) : deeds, "F2"));
}

void ClanRecruitOBJ::ClanRankingInit(const ClanRankingItem& shown) {
  Become("Ranking");
  clan = shown.clanName;
  master = shown.clanMaster;
  ranking_clan_ranking->SetText(PlaceText(shown.clanRank));
  ranking_clan_name->SetText(clan);
  ranking_initial->SetText(FirstLetter(clan));
  ranking_clan_member_count->SetText(std::to_string(shown.clanMemberCnt));
  ranking_clan_rank_point->SetText(std::to_string(shown.clanPoint));
  ranking_clan_record->SetText(WinsText(shown.clanWin, shown.clanLose));
}

// ---- what its buttons do

void ClanRecruitOBJ::OnClick_Object() {
  auto screen = object().GetAbove<LobbyClanUI>();
  if (nickname.empty()) return Popup_SelectClanInfoUI::Ask(clan, master);
  lastSeen = nickname;
  if (screen->gradingPage->IsActive()) return screen->Select(*this);
  ShowProfile(nickname);
}
void ClanRecruitOBJ::OnClick_ApplyMember_Accept() { object().GetAbove<LobbyClanUI>()->Answer(nickname, true); }
void ClanRecruitOBJ::OnClick_ApplyMember_Reject() { object().GetAbove<LobbyClanUI>()->Answer(nickname, false); }
void ClanRecruitOBJ::OnClick_ClanJoin_Req() { object().GetAbove<LobbyClanUI>()->Run(AskToJoin(clan)); }
