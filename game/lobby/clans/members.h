#pragma once
#include "engine/ui/toggle.h"
#include "game/ground/ui/player_card.h"
#include "game/ground/ui/rows.h"
#include "messages/records.h"

// Somebody in a list of the clan.
struct ClanPersonOBJ : PlayerCard {
  static inline std::string lastSeen;  // whose row was pressed last
  Ref<Image> face;

  void Init(const std::string& nickname, int rank, int country);
  virtual void OnClick_Object();  // opens the member's card
};

struct ClanMemberOBJ : ClanPersonOBJ {
  Ref<Label> clan_member_server, clan_member_gradeinclan, clan_member_KDA;
  Ref<Object> clan_member_select;
  ClanMemberItem member;

  void Init(const ClanMemberItem& shown);
  void ShowRecord();
  void OnClick_Object() override;
};

// All of them, the highest first.
struct ClanMembers : Component {
  Ref<Object> memberContent;
  Prototype<ClanMemberOBJ> itemObj;
  void Enabled() override { Run(List()); }

 protected:
  Routine List();
  Rows<ClanMemberOBJ> rows;
};

// Where the master gives them their grades.
struct ClanGrades : ClanMembers {
  std::array<Ref<Toggle>, 4> gradingTaps;  // the last one is none

  void Enabled() override;
  void Select(const ClanMemberItem& member);  // again: nobody
  void OnClick_GradingTap(int choice, bool on);
  void OnClick_ClanMember_GradeUpdate();

 private:
  Routine ChangeGrade(ClanMemberItem member, GradeInClan grade);
  ClanMemberItem selected;  // without a name: nobody
  int grading = 0;
};
