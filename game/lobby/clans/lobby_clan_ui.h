#pragma once
#include "engine/ui/toggle.h"
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_base.h"

struct ClanBoard;
struct ClanRecordPage;
struct ClanSearch;

// The clan screen. Players without a clan can join or found one; members see pages about their clan. Each page is a
// component that requests its own data when it opens.
struct LobbyClanUI : UIBase {
  struct CLANUIINFO {
    Ref<Label> clanName, initial, clanMaster, clanMemberCnt, clanTotalGames, clanWinCnt, clanLoseCnt, clanClanPoint,
        clanRanking;
  };

  Ref<Object> joinClanModule, hasClanModule;  // without a clan, with one
  std::array<Ref<Toggle>, 2> joinTaps;
  std::array<Ref<Object>, 2> joinModules;
  std::array<Ref<Toggle>, 6> clanTaps;
  std::array<Ref<Object>, 6> clanModules;
  Ref<Object> masterTaps, officerTap, infoPage;
  CLANUIINFO clanInfo;
  Ref<ClanSearch> search;
  Ref<ClanBoard> board;
  Ref<ClanRecordPage> record;

  void OnOpen() override;
  void OnClose() override;
  void OnClick_JoinTap(int tab, bool on);
  void OnClick_ClanTap(int tab, bool on);
  void OnClick_QuitClan();
  void ShowClan();     // after the clan's record has changed
  void ShowMembers();  // after a member has joined or left

 private:
  Routine LoadClan();
};
