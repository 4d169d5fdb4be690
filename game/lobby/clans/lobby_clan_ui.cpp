/*
 * Runs the clan screen, which shows one of two modules depending on whether the player has a clan.
 * For members it first shows the stored record, then requests a new one and the list of members,
 * and refreshes the parts that depend on them. ShowClan writes the whole record and ends with
 * ShowMembers, which can also be called alone when just the people have changed.
 */
#include "game/lobby/clans/lobby_clan_ui.h"

#include "game/common/data/clan_data.h"
#include "game/common/network/ask.h"
#include "game/lobby/clans/board.h"
#include "game/lobby/clans/leaving.h"
#include "game/lobby/clans/management.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/record.h"
#include "game/lobby/clans/search.h"
#include "game/lobby/clans/texts.h"
#include "game/match/characters/faces.h"

RECORD(LobbyClanUI::CLANUIINFO, clanName, initial, clanMaster, clanMemberCnt, clanTotalGames, clanWinCnt, clanLoseCnt,
       clanClanPoint, clanRanking)
COMPONENT(LobbyClanUI, UIBase, joinClanModule, hasClanModule, joinTaps, joinModules, clanTaps, clanModules, masterTaps,
          officerTap, infoPage, clanInfo, search, board, record, OnClick_JoinTap, OnClick_ClanTap, OnClick_QuitClan)

void LobbyClanUI::OnOpen() {
  Show(joinClanModule, !UserInfo::User().HasClan());
  Show(hasClanModule, UserInfo::User().HasClan());
  if (UserInfo::User().HasClan()) {
    board->masterPage->Reset();
    // Shows what is already known, so the page isn't blank while LoadClan waits.
    ShowClan();
    clanTaps[0]->Set(true);
    return void(Run(LoadClan()));
  }
  joinTaps[0]->Set(true);
  search->OnClick_JoinClanRefresh();
}
void LobbyClanUI::OnClose() {
  if (UserInfo::User().HasClan()) clanTaps[0]->Set(true);
  UIBase::OnClose();
}
Routine LobbyClanUI::LoadClan() {
  Spinner spinner;
  // Must exist before the request is sent, so that the notice can't arrive unobserved.
  const Expected clan(OwnClanNotice::id);
  Send(ClanInfoReq{});
  // There is no reply if the player was removed in the meantime.
  if (!co_await InTime([&] { return clan || !UserInfo::User().HasClan(); }) || !clan) co_return;
  // If this fails, the stored members are unchanged, and the next line shows them as they were.
  co_await UpdateClanMembers();
  ShowMembers();
}

void LobbyClanUI::OnClick_JoinTap(int tab, bool on) {
  // The tab being left reports too, with on being false. Only the one being entered may change the
  // page.
  if (!on) return;
  joinTaps[size_t(tab)]->SetQuietly(true);
  ShowOnly(joinModules, tab);
}
void LobbyClanUI::OnClick_ClanTap(int tab, bool on) {
  // The order must match clanTaps and clanModules, since the tab is an index into both.
  enum Tab { Info, Members, Record, Ranking, Grades, Applicants };
  if (!on) return;
  ShowMembers();
  ShowOnly(clanModules, tab);
  Show(infoPage, tab == Info || tab == Members || tab == Ranking);  // the other pages need its space
}
void LobbyClanUI::OnClick_QuitClan() { Run(LeaveClan()); }

void LobbyClanUI::ShowClan() {
  const ClanData& clan = UserInfo::Clan();
  clanInfo.clanName->SetText(clan.clan_name);
  clanInfo.initial->SetText(FirstLetter(clan.clan_name));
  clanInfo.clanMaster->SetText(clan.clan_master_name);
  clanInfo.clanTotalGames->SetText(std::to_string(clan.clan_total_count) + GetText(Texts::gamesPlayed));
  clanInfo.clanWinCnt->SetText(std::to_string(clan.clan_win_count) + GetText(Texts::gamesWon));
  clanInfo.clanLoseCnt->SetText(std::to_string(clan.clan_lose_count) + GetText(Texts::gamesLost));
  clanInfo.clanClanPoint->SetText(std::to_string(clan.clan_clanpoint) + " P");
  clanInfo.clanRanking->SetText(PlaceText(clan.clan_rank));
  Show(masterTaps, IsClanMaster());
  // This relies on the order of the enum: GRADE_STEP and whatever lies above it see the tab.
  Show(officerTap, UserInfo::User().clan_in_grade >= GradeInClan::GRADE_STEP);
  board->Init();
  ShowMembers();
}
void LobbyClanUI::ShowMembers() {
  // The number comes from the stored clan, so it must have been updated before this call.
  clanInfo.clanMemberCnt->SetText(std::to_string(UserInfo::Clan().clan_member_count));
  board->ShowPeople();
}
