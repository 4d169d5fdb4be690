#pragma once
#include "engine/ui/widgets.h"
#include "game/messages/clans.h"
#include "game/ui/ui_base.h"

// Somebody of the clan, beside its notice.
struct ClanMateOBJ : UIBase {
  Ref<Image> face, rank;
  Ref<Label> nickname;
  void Init(const ClanMemberItem& member);
  void OnClick();
};

// A row of the clan screen's lists, for each of which it has a part.
struct ClanRecruitOBJ : UIBase {
  std::vector<Ref<Object>> HeadObj;  // named like the kinds
  Ref<Label> clan_name, initial, clan_master_name, clan_member_count, clan_limit_grade, clan_join_kind;
  Ref<Image> master_face;
  Ref<Label> apply_member_nickname, apply_member_date;
  Ref<Image> apply_face, apply_member_country, apply_member_rank;
  Ref<Label> clan_member_nickname, clan_member_server, clan_member_gradeinclan, clan_member_KDA;
  Ref<Image> member_face, clan_member_country, clan_member_rank;
  Ref<Object> clan_member_select;
  Ref<Label> ranking_clan_ranking, ranking_clan_name, ranking_initial, ranking_clan_member_count,
      ranking_clan_rank_point, ranking_clan_record;

  void RecruitInit(const ClanRecuitItem& shown);
  void ApplyMemberInit(const ClanApplyItem& applicant);
  void ClanMemberInit(const ClanMemberItem& shown);
  void ClanMemberKDA_Init(const ClanMemberKDAItem& record);
  void ClanRankingInit(const ClanRankingItem& shown);

  void OnClick_Object();
  void OnClick_ApplyMember_Accept();
  void OnClick_ApplyMember_Reject();
  void OnClick_ClanJoin_Req();

  static inline std::string lastSeen;  // whose row was pressed last
  std::string clan, nickname;          // whom it shows
  ClanMemberItem member;

 private:
  void Become(const char* kind);
  std::string master;
};
