#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "messages/clans.h"

// The clan's match record and its best players.
struct ClanRecordPage : Component {
  Ref<Label> recordRanking, recordTotalGames, recordWinCnt, recordLoseCnt, recordKD, recordAR;
  std::array<Ref<Label>, 4> bestNames, bestCounts;  // in the order of ClanTopRecordUserNotice
  std::array<Ref<Image>, 4> bestFaces;

  void Enabled() override { Clan_FightRecord_Req(); }
  void Clan_FightRecord_Req();
  void ShowRecord(const ClanFightRecord& record);
  void ShowBest(const std::array<ClanTopRecordUserNotice::Best, 4>& best);
};
