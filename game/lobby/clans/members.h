#pragma once
#include "engine/ui/toggle.h"
#include "game/common/ui/player_card.h"
#include "game/common/ui/rows.h"
#include "messages/records.h"

// A row in a list of clan members or applicants.
struct ClanPersonOBJ : PlayerCard {
  static inline std::string lastSeen;  // nickname in the row pressed last
  Ref<Image> face;

  void Init(const std::string& nickname, int rank, int country);
  virtual void OnClick_Object();  // opens the player's profile
};

struct ClanMemberOBJ : ClanPersonOBJ {
  Ref<Label> clan_member_server, clan_member_gradeinclan, clan_member_KDA;
  Ref<Object> clan_member_select;
  ClanMemberItem member;

  void Init(const ClanMemberItem& shown);
  void ShowRecord();
  void OnClick_Object() override;
};

// All members, highest grade first.
struct ClanMembers : Component {
  Ref<Object> memberContent;
  Prototype<ClanMemberOBJ> itemObj;
  void Enabled() override { Run(List()); }

 protected:
  Routine List();
  Rows<ClanMemberOBJ> rows;
};

// The page where the master changes the members' grades.
struct ClanGrades : ClanMembers {
  std::array<Ref<Toggle>, 4> gradingTaps;  // the last one removes the member

  void Enabled() override;
  void Select(const ClanMemberItem& member);  // the selected member again = none
  void OnClick_GradingTap(int choice, bool on);
  void OnClick_ClanMember_GradeUpdate();

 private:
  Routine ChangeGrade(ClanMemberItem member, GradeInClan grade);
  ClanMemberItem selected;  // no name = none
  int grading = 0;
};
