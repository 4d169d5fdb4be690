#pragma once
#include "engine/ui/toggle.h"
#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "messages/clans.h"

// Settings that only the clan's master can change: notice, recruiting text, and who may join.
struct ClanManagement : Component {
  std::array<Ref<Toggle>, 2> manageTaps;
  std::array<Ref<Object>, 2> manageModules;
  Ref<InputField> clanNotice, clanAnnouncement;
  Ref<Label> uiLimitGrade, uiJoinKind;

  void Reset();  // when the screen opens, perhaps for another clan
  void Init();   // after the clan's record has changed
  void OnClick_ManageTap(int tab, bool on);
  void OnClick_Clan_Topic_Update_Req();
  void OnClick_Clan_Recruit_Update();
  void OnClick_JoinKindArrow(int step);
  void OnClick_LimitGradeArrow(int step);
  void OnClick_Change_Limitgrade_JoinKind();
  void Onclick_DeleteClan();

 private:
  void ShowSaved();  // resets the choice of who may join
  void ShowChosen();
  int limitGrade = 0, joinKind = 0;  // chosen but not saved yet
};
