#pragma once
#include "engine/ui/widgets.h"
#include "game/engine.h"
#include "messages/clans.h"

// What the clan has done in its matches, and who was best at what.
struct ClanRecordPage : Component {
  Ref<Label> recordRanking, recordTotalGames, recordWinCnt, recordLoseCnt, recordKD, recordAR;
  std::array<Ref<Label>, 4> bestNames, bestCounts;  // see ClanTopRecordUserNotice
  std::array<Ref<Image>, 4> bestFaces;

  void Enabled() override { Clan_FightRecord_Req(); }
  void Clan_FightRecord_Req();
  void ShowRecord(const ClanFightRecord& record);
  void ShowBest(const std::array<ClanTopRecordUserNotice::Best, 4>& best);
};
