#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/rows.h"
#include "game/common/ui/ui_base.h"
#include "messages/profile.h"

struct RankingItemObj : Component {
  std::vector<Ref<Object>> bg;  // normal, first, second, third, the player's own
  Ref<Label> uiRank, uiCodeName, uiClanName, uiPoint, uiKDp, uiWin, uiLose, uiWinRate, uiKDc, uiHeadShot, uiAssist;
  Ref<Image> countryImg, rankImg, face;
  std::vector<Ref<Object>> typeToggle;  // columns of each ranking

  template <class Entry>
  void Init(const Entry& item, bool isMine);
  void OnClick_Obj();

 private:
  void ShowColumns(const RankedByPoints& item);
  void ShowColumns(const RankedByWins& item);
  void ShowColumns(const RankedByFights& item);
};

// The best players and the player's own position, with a tab for each ranking.
struct RankingUI : UIBase {
  std::vector<Ref<Toggle>> Tabs;
  std::vector<Ref<Object>> Modules, scrollViewTr, myRankingTr;
  Prototype<RankingItemObj> scrollItemObj;
  Ref<Object> nobody;

  void OnOpen() override;
  void OnClick_Tab(int index, bool on);
  void SendRankingList(const PlatformMyRankingListAck& mine);  // after the player's own position has arrived
  void InitTab(const PlatformRankingListAck& list);

 private:
  template <class Entry>
  void CreateItemObj(const Entry& mine, const std::vector<Entry>& entries);
  RankingType type = RankingType::Points;
  bool isShown = false;
  PlatformMyRankingListAck myRanking;
  std::array<Rows<RankingItemObj>, 3> rows, myRow;
  RoutineHandle waiting;
};
