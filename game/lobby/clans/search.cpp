#include "game/lobby/clans/search.h"

#include "engine/text/formatting.h"
#include "game/common/data/language.h"
#include "game/lobby/clans/clan_popups.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/pages.h"
#include "game/lobby/clans/texts.h"
#include "game/match/characters/faces.h"

COMPONENT(ClanJoinKindOBJ, Component, clan_join_kind, signs)
COMPONENT(ClanRecruitOBJ, Component, clan_name, initial, clan_master_name, clan_member_count, clan_limit_grade,
          joinText, joining, master_face, OnClick_Object, OnClick_ClanJoin_Req)
COMPONENT(ClanSearch, Component, joinContent, noClans, searchClanName, itemObj, OnClick_JoinClanSearch,
          OnClick_JoinClanRefresh)

// ---- a row

void ClanJoinKindOBJ::Init(ClanJoinKind kind) {
  clan_join_kind->SetText(kind == ClanJoinKind::Open ? "Y" : "N");
  ShowOnly(signs, kind);
}
std::string JoinText(ClanJoinKind kind) {
  return GetText(kind == ClanJoinKind::Open ? Texts::joinClan : Texts::askToJoin);
}

void ClanRecruitOBJ::Init(const ClanRecuitItem& shown) {
  clan_name->SetText(shown.clanName);
  initial->SetText(FirstLetter(shown.clanName));
  clan_master_name->SetText(shown.clanMaster);
  master_face->SetSprite(FaceOf(shown.clanMaster));
  clan_member_count->SetText(std::to_string(shown.clanMemberCnt));
  clan_limit_grade->SetText(LimitGradeName(shown.limitGrade));
  joining->Init(shown.joinKind);
  joinText->SetText(JoinText(shown.joinKind));
}
void ClanRecruitOBJ::OnClick_Object() { Run(ShowClanInfo(clan_name->text, clan_master_name->text)); }
void ClanRecruitOBJ::OnClick_ClanJoin_Req() { Run(AskToJoin(clan_name->text)); }

// ---- the list

void ClanSearch::Enabled() {
  searchClanName->SetQuietly("");
  OnClick_JoinClanSearch();
}
void ClanSearch::OnClick_JoinClanRefresh() {
  searchClanName->SetQuietly("");
  Run(List());
}
Routine ClanSearch::List() {
  Spinner spinner;
  Hide(noClans);  // not known before the reply
  auto found = co_await AllPages<ClanWantedAdListReq>(&ClanWantedAdListAck::clans, &ClanRecuitItem::clanName);
  if (!found) co_return ReportTimeout();
  clans = std::move(*found);
  OnClick_JoinClanSearch();
}
void ClanSearch::OnClick_JoinClanSearch() {
  const std::string searched = UpperCase(searchClanName->text);
  std::vector<ClanRecuitItem> shown;
  for (const ClanRecuitItem& clan : clans)
    if (UpperCase(clan.clanName).find(searched) != std::string::npos) shown.push_back(clan);
  rows.Fill(joinContent, itemObj, shown);
  Show(noClans, shown.empty());
}
