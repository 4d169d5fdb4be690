#include "game/lobby/clans/ranking.h"

#include "game/lobby/clans/clan_popups.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/pages.h"
#include "game/match/characters/faces.h"

COMPONENT(ClanRankingOBJ, Component, ranking_clan_ranking, ranking_clan_name, initial, ranking_clan_member_count,
          ranking_clan_rank_point, ranking_clan_record, OnClick_Object)
COMPONENT(ClanRanking, Component, rankingInfo, rankingContent, noRanking, itemObj)

void ClanRankingOBJ::Init(const ClanRankingItem& shown) {
  master = shown.clanMaster;
  ranking_clan_ranking->SetText(PlaceText(shown.clanRank));
  ranking_clan_name->SetText(shown.clanName);
  initial->SetText(FirstLetter(shown.clanName));
  ranking_clan_member_count->SetText(std::to_string(shown.clanMemberCnt));
  ranking_clan_rank_point->SetText(std::to_string(shown.clanPoint));
  ranking_clan_record->SetText(WinsText(shown.clanWin, shown.clanLose));
}
void ClanRankingOBJ::OnClick_Object() { Run(ShowClanInfo(ranking_clan_name->text, master)); }

Routine ClanRanking::List() {
  constexpr uint16_t maxPages = 10;
  constexpr size_t maxEntries = 100;
  Spinner spinner;
  auto ranking =
      co_await AllPages<ClanRankReq>(&ClanRankAck::clans, &ClanRankingItem::clanName, 2, maxPages, maxEntries);
  if (!ranking) co_return ReportTimeout();
  Show(rankingInfo, !ranking->empty());
  if (!ranking->empty()) rankingInfo->Init(ranking->front());
  std::erase_if(*ranking, [](auto& clan) { return clan.clanRank == 0; });
  std::stable_sort(ranking->begin(), ranking->end(),
                   [](auto& one, auto& other) { return one.clanRank < other.clanRank; });
  rows.Fill(rankingContent, itemObj, *ranking);
  Show(noRanking, ranking->empty());
}
