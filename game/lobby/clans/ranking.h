#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "messages/clans.h"

// A clan and its rank.
struct ClanRankingOBJ : Component {
  Ref<Label> ranking_clan_ranking, ranking_clan_name, initial, ranking_clan_member_count, ranking_clan_rank_point,
      ranking_clan_record;

  void Init(const ClanRankingItem& shown);
  void OnClick_Object();  // shows the clan's introduction

 private:
  std::string master;
};

// The best clans, with the player's own clan above them.
struct ClanRanking : Component {
  Ref<ClanRankingOBJ> rankingInfo;
  Ref<Object> rankingContent, noRanking;
  Prototype<ClanRankingOBJ> itemObj;
  void Enabled() override { Run(List()); }

 private:
  Routine List();
  Rows<ClanRankingOBJ> rows;
};
