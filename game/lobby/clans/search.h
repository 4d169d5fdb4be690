#pragma once
#include "engine/ui/widgets.h"
#include "game/ground/ui/rows.h"
#include "game/ground/ui/ui_base.h"
#include "messages/clans.h"

// Whether a clan takes in whoever asks.
struct ClanJoinKindOBJ : Component {
  Ref<Label> clan_join_kind;
  std::array<Ref<Object>, 2> signs;  // by ClanJoinKind
  void Init(ClanJoinKind kind);
};

// A clan that looks for people.
struct ClanRecruitOBJ : Component {
  Ref<Label> clan_name, initial, clan_master_name, clan_member_count, clan_limit_grade;
  Ref<ClanJoinKindOBJ> joining;
  Ref<Image> master_face;

  void Init(const ClanRecuitItem& shown);
  void OnClick_Object();  // shows how the clan introduces itself
  void OnClick_ClanJoin_Req();
};

// All of them, or those whose name has what the player types.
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
