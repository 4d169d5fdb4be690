// The clan screen: which side of it is shown, and what players without a clan do there. What members see is in
// own_clan_pages.cpp, what their master does in clan_master.cpp.
#include "game/clans/lobby_clan_ui.h"

#include <fmt/format.h>

#include "engine/text/tags.h"
#include "engine/text/words.h"
#include "game/clans/own_clan.h"
#include "game/clans/pages.h"
#include "game/clans/texts.h"
#include "game/data/user_info.h"
#include "game/messages/clan_names.h"
#include "game/people/faces.h"
#include "game/ui/button_sound.h"

RECORD(LobbyClanUI::CLANUIINFO, clanName, initial, clanMaster, clanMemberCnt, clanTotalGames, clanWinCnt, clanLoseCnt,
       clanClanPoint, clanRanking)
RECORD(LobbyClanUI::RECORDUIINFO, recordRanking, recordTotalGames, recordWinCnt, recordLoseCnt, recordKD, recordAR)
RECORD(LobbyClanUI::RANKINGUIINFO, rankingRanking, rankingClanName, initial, rankingMemberCnt, rankingPoint,
       rankingRecord)
COMPONENT(LobbyClanUI, UIBase, joinClanModule, hasClanModule, itemObj, joinTaps, joinKindTaps, joinModules,
          limitGradeTaps, joinContent, noClans, searchClanName, createClanName, newInitial, newName, OnClick_JoinTap,
          OnClick_JoinClanSearch, OnClick_JoinClanRefresh, NewName, OnClick_CreateClan, clanTaps, clanModules,
          manageTaps, manageModules, gradingTaps, masterPage, normalPage, masterTaps, infoPage, recordPage, gradingPage,
          memberContent, rankingContent, applyContent, noApplicants, clanNotice, clanAnnouncement, uiLimitGrade,
          uiJoinKind, uiClanNotice, clanInfo, recordInfo, bestNames, bestCounts, bestFaces, rankingInfo, rankingHead,
          people, mate, OnClick_ClanTap, OnClick_ManageTap, Clan_FightRecord_Req, OnClick_QuitClan,
          OnClick_Clan_Topic_Update_Req, OnClick_Clan_Recruit_Update, OnClick_JoinKindArrow, OnClick_LimitGradeArrow,
          OnClick_Change_Limitgrade_JoinKind, OnClick_GradingTap, OnClick_ClanMember_GradeUpdate, Onclick_DeleteClan)

void LobbyClanUI::OnOpen() {
  Show(joinClanModule, !HasClan());
  Show(hasClanModule, HasClan());
  if (HasClan()) {
    ShowClan();
    clanTaps[0]->Set(true);
    return void(Run(LearnClan()));
  }
  joinTaps[0]->Set(true);
  OnClick_JoinClanRefresh();
}

Routine LobbyClanUI::LearnClan() {
  Spinner spinner;
  if (!co_await Ask<OwnClanNotice>(ClanInfoReq{})) co_return;
  co_await LearnClanMates();
  ShowPeople();
}

// ---- finding a clan

void LobbyClanUI::OnClick_JoinTap(int tab, bool on) {
  if (!on) return;
  joinTaps[size_t(tab)]->SetQuietly(true);
  ShowOnly(joinModules, tab);
  if (tab == 0) {
    searchClanName->SetQuietly("");
    return ShowClans();
  }
  joinKindTaps[0]->Set(true);
  limitGradeTaps[0]->Set(true);
  createClanName->SetText("");
  NewName("");
}
void LobbyClanUI::OnClick_JoinClanSearch() { ShowClans(); }
void LobbyClanUI::OnClick_JoinClanRefresh() {
  searchClanName->SetQuietly("");
  Run(ListClans());
}
Routine LobbyClanUI::ListClans() {
  Spinner spinner;
  auto found = co_await AllPages<ClanWantedAdListReq>(&ClanWantedAdListAck::clans, &ClanRecuitItem::clanName);
  if (!found) co_return TellSilence();
  clans = std::move(*found);
  ShowClans();
}
void LobbyClanUI::ShowClans() {
  const std::string searched = UpperCase(searchClanName->text);
  std::vector<ClanRecuitItem> shown;
  for (const ClanRecuitItem& clan : clans)
    if (UpperCase(clan.clanName).find(searched) != std::string::npos) shown.push_back(clan);
  clanRows.Fill(joinContent, itemObj, shown, [](auto& row, const ClanRecuitItem& clan) { row.RecruitInit(clan); });
  Show(noClans, shown.empty());
}

// ---- founding one

void LobbyClanUI::NewName(std::string name) {
  newName->SetText(name);
  newInitial->SetText(FirstLetter(name));
}

static Text WhyNot(int text, const std::string& part) {
  return Text::Tagged(fmt::format("{}\n\n<color=#ff0000>[{}]</color>", GetText(text), Harmless(part)));
}
static std::optional<Text> WhyNotFound(const std::string& name) {
  constexpr int price = 20000;
  if (UserInfo::User().salary < price) return Texts::needMoneyToFound;
  if (HasClan()) return Texts::inClanAlready;
  const ClanNameFault fault = FaultOfClanName(name);
  switch (fault.kind) {
    case ClanNameFault::None:
      return {};
    case ClanNameFault::Empty:
      return Texts::enterClanName;
    case ClanNameFault::TooLong:
      return Texts::clanNameTooLong;
    case ClanNameFault::TooShort:
      return Texts::clanNameTooShort;
    case ClanNameFault::Korean:
      return Texts::noKoreanName;
    default:
      return WhyNot(Texts::wrongClanName, fault.part);
  }
}
static size_t ChosenOf(const auto& toggles) {
  for (size_t i = 0; i < toggles.size(); ++i)
    if (toggles[i]->isOn) return i;
  return 0;
}
static std::string WithoutBlanksAround(const std::string& text) {
  const size_t first = text.find_first_not_of(' ');
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(' ') + 1 - first);
}
void LobbyClanUI::OnClick_CreateClan() {
  const std::string name = WithoutBlanksAround(createClanName->text);
  if (const auto why = WhyNotFound(name)) return OpenTextUI(Texts::clan, *why);
  Run(Found(name, uint16_t(ChosenOf(limitGradeTaps)), ClanJoinKind(ChosenOf(joinKindTaps))));
}
Routine LobbyClanUI::Found(std::string name, uint16_t lowest, ClanJoinKind kind) {
  const auto checked = co_await Ask<ClanOverlapNameAck>(ClanOverlapNameReq{name});
  if (!checked) co_return;
  using enum ClanOverlapNameAck::Result;
  TellResult(Texts::clan, checked->result,
             {{WrongLetter, Texts::wrongClanName},
              {Taken, Texts::clanNameTaken},
              {WrongLength, Texts::wrongClanNameLength},
              {TooPoor, Texts::tooPoorToFound},
              {RankTooLow, Texts::rankTooLowToFound}});
  if (checked->result != Free) co_return;
  const auto reply = co_await Ask<ClanCreateAck>(ClanCreateReq{name, lowest, kind});
  if (!reply) co_return;
  if (!reply->founded) co_return OpenTextUI(Texts::clan, Texts::clanNotFounded);
  UserInfo::User().clan_in_grade = GradeInClan::GRADE_ADMIN;
  OpenTextUI(Texts::clan, Texts::clanFounded);
  PlayLobbySound("clan_news");
  OnOpen();
}
