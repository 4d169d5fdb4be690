#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_base.h"
#include "messages/clans.h"

// Whether a clan accepts everybody or approves its members.
struct ClanJoinKindOBJ : Component {
  Ref<Label> clan_join_kind;
  std::array<Ref<Object>, 2> signs;  // indexed by ClanJoinKind
  void Init(ClanJoinKind kind);
};
std::string JoinText(ClanJoinKind kind);  // for the button that joins the clan or asks it

// A recruiting clan.
struct ClanRecruitOBJ : Component {
  Ref<Label> clan_name, initial, clan_master_name, clan_member_count, clan_limit_grade, joinText;
  Ref<ClanJoinKindOBJ> joining;
  Ref<Image> master_face;

  void Init(const ClanRecuitItem& shown);
  void OnClick_Object();  // shows the clan's introduction
  void OnClick_ClanJoin_Req();
};

// All recruiting clans, or those whose name contains the search text.
struct ClanSearch : Component {
  Ref<Object> joinContent, noClans;
  Ref<InputField> searchClanName;
  Prototype<ClanRecruitOBJ> itemObj;

  void Enabled() override;
  void OnClick_JoinClanSearch();
  void OnClick_JoinClanRefresh();

 private:
  Routine List();
  std::vector<ClanRecuitItem> clans;
  Rows<ClanRecruitOBJ> rows;
};
