#pragma once
#include "engine/ui/toggle.h"
#include "engine/ui/widgets.h"
#include "game/clans/clan_row.h"
#include "game/ui/rows.h"

// Without a clan: which ones look for people, and how to found one. With a clan: its life.
struct LobbyClanUI : UIBase {
  struct CLANUIINFO {
    Ref<Label> clanName, initial, clanMaster, clanMemberCnt, clanTotalGames, clanWinCnt, clanLoseCnt, clanClanPoint,
        clanRanking;
  };
  struct RECORDUIINFO {
    Ref<Label> recordRanking, recordTotalGames, recordWinCnt, recordLoseCnt, recordKD, recordAR;
  };
  struct RANKINGUIINFO {
    Ref<Label> rankingRanking, rankingClanName, initial, rankingMemberCnt, rankingPoint, rankingRecord;
  };

  Ref<Object> joinClanModule, hasClanModule;
  Prototype<ClanRecruitOBJ> itemObj;  // a row of any list
  void OnOpen() override;

  // Finding a clan or founding one.
  std::array<Ref<Toggle>, 2> joinTaps, joinKindTaps;
  std::array<Ref<Object>, 2> joinModules;
  std::array<Ref<Toggle>, 5> limitGradeTaps;
  Ref<Object> joinContent, noClans;
  Ref<InputField> searchClanName, createClanName;
  Ref<Label> newInitial, newName;
  void OnClick_JoinTap(int tab, bool on);
  void OnClick_JoinClanSearch();
  void OnClick_JoinClanRefresh();
  void NewName(std::string name);
  void OnClick_CreateClan();

  // The own clan.
  std::array<Ref<Toggle>, 6> clanTaps;
  std::array<Ref<Object>, 6> clanModules;
  std::array<Ref<Toggle>, 2> manageTaps;
  std::array<Ref<Object>, 2> manageModules;
  std::array<Ref<Toggle>, 4> gradingTaps;  // the grades to give, the last one is none
  Ref<Object> masterPage, normalPage, masterTaps, infoPage, recordPage, gradingPage, memberContent, rankingContent,
      applyContent, noApplicants;
  Ref<InputField> clanNotice, clanAnnouncement;
  Ref<Label> uiLimitGrade, uiJoinKind, uiClanNotice;
  CLANUIINFO clanInfo;
  RECORDUIINFO recordInfo;
  std::array<Ref<Label>, 4> bestNames, bestCounts;  // by what they are best at, see ClanTopRecordUserNotice
  std::array<Ref<Image>, 4> bestFaces;
  RANKINGUIINFO rankingInfo;
  Ref<Object> rankingHead, people;
  Prototype<ClanMateOBJ> mate;
  void ShowClan();  // its record has changed
  void ShowRecords(const std::vector<ClanMemberKDAItem>& more);
  void ShowRecord(const ClanFightRecord& record);
  void ShowBest(const std::array<ClanTopRecordUserNotice::Best, 4>& best);
  void OnClick_ClanTap(int tab, bool on);
  void OnClick_ManageTap(int tab, bool on);
  void Clan_FightRecord_Req();
  void OnClick_QuitClan();

  // What the master does.
  void OnClick_Clan_Topic_Update_Req();
  void OnClick_Clan_Recruit_Update();
  void OnClick_JoinKindArrow(int step);
  void OnClick_LimitGradeArrow(int step);
  void OnClick_Change_Limitgrade_JoinKind();
  void OnClick_GradingTap(int choice, bool on);
  void OnClick_ClanMember_GradeUpdate();
  void Onclick_DeleteClan();
  void Select(ClanRecruitOBJ& member);  // whose grade to change; again: nobody
  void Answer(std::string applicant, bool yes);

 private:
  Routine LearnClan();
  Routine ListClans();
  void ShowClans();
  Routine Found(std::string name, uint16_t limitGrade, ClanJoinKind joinKind);
  void ShowJoinSettings();
  Routine ListMembers();
  void ShowPeople();
  Routine ListRanking();
  Routine ListApplicants();
  Routine SaveNotice(std::string notice);
  Routine SaveRecruiting(std::string text);
  Routine SaveJoinSettings(uint16_t limitGrade, ClanJoinKind joinKind);
  Routine ChangeGrade(ClanMemberItem member, GradeInClan grade);
  Routine Quit();
  Routine AskToClose();
  Routine Close();

  std::vector<ClanRecuitItem> clans;
  std::vector<ClanMemberKDAItem> records;  // of the members
  Rows<ClanMateOBJ> mates;
  Rows<ClanRecruitOBJ> clanRows, memberRows, rankingRows, applicantRows;
  int limitGrade = 0, joinKind = 0;  // as chosen, not saved yet
  int grading = 0;
  ClanMemberItem selected;  // without a name: nobody
};
