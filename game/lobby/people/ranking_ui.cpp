#include "game/lobby/people/ranking_ui.h"

#include "game/common/network/ask.h"
#include "game/lobby/people/profile.h"
#include "game/match/characters/faces.h"
#include "messages/packet_reader.h"

COMPONENT(RankingItemObj, Component, bg, uiRank, uiCodeName, uiClanName, uiPoint, uiKDp, uiWin, uiLose, uiWinRate,
          uiKDc, uiHeadShot, uiAssist, countryImg, rankImg, face, typeToggle, OnClick_Obj)
COMPONENT(RankingUI, UIBase, Tabs, Modules, scrollViewTr, myRankingTr, scrollItemObj, nobody, OnClick_Tab)

// ---- a row

static std::string Decimals(float number) { return fmt::format("{:.2f}", number); }

template <class Entry>
void RankingItemObj::Init(const Entry& item, bool isMine) {
  constexpr size_t normal = 0, own = 4;
  const bool isTopThree = item.ranking >= 1 && item.ranking <= 3;
  ShowOnly(bg, isMine ? own : isTopThree ? size_t(item.ranking) : normal);
  Show(uiRank, isMine || !isTopThree);
  uiRank->SetText(item.ranking > 0 ? std::to_string(item.ranking) : "-");
  face->SetSprite(FaceOf(item.nickName));
  UIBase::ShowPicture(*rankImg, UIBase::GetImage(item.rank, "RankImage", 120));
  UIBase::ShowPicture(*countryImg, UIBase::GetFlag(item.country));
  uiCodeName->SetText(item.nickName);
  uiClanName->SetText(item.clanName.empty() ? "-" : item.clanName);
  ShowColumns(item);
}
void RankingItemObj::ShowColumns(const RankedByPoints& item) {
  ShowOnly(typeToggle, 0);
  uiPoint->SetText(UIBase::GetMoneyToString(item.point));
  uiKDp->SetText(Decimals(item.kda));
}
void RankingItemObj::ShowColumns(const RankedByWins& item) {
  ShowOnly(typeToggle, 1);
  uiWin->SetText(UIBase::GetMoneyToString(item.win));
  uiLose->SetText(UIBase::GetMoneyToString(item.lose));
  uiWinRate->SetText(Decimals(item.winRate));
}
void RankingItemObj::ShowColumns(const RankedByFights& item) {
  ShowOnly(typeToggle, 2);
  uiKDc->SetText(Decimals(item.kda));
  uiHeadShot->SetText(UIBase::GetMoneyToString(item.headshot));
  uiAssist->SetText(UIBase::GetMoneyToString(item.assist));
}
void RankingItemObj::OnClick_Obj() { ShowProfile(uiCodeName->text); }

// ---- the screen

void RankingUI::OnOpen() {
  if (Tabs[0]->isOn) OnClick_Tab(0, true);
  else Tabs[0]->Set(true);
}
void RankingUI::OnClick_Tab(int index, bool on) {
  if (!on) return;
  type = RankingType(index + 1);
  isShown = false;
  ShowOnly(Modules, index);
  Hide(nobody);
  scrollViewTr[size_t(index)]->GetInAncestors<ScrollView>()->SetNormalizedPosition({0, 1});
  Send(PlatformMyRankingListReq{type});
  waiting.Stop();
  waiting = Run(InTime([this] { return isShown; }));
}
void RankingUI::SendRankingList(const PlatformMyRankingListAck& mine) {
  if (mine.type != type) return;  // the player has changed the tab
  myRanking = mine;
  Send(PlatformRankingListReq{type});
}
void RankingUI::InitTab(const PlatformRankingListAck& list) {
  if (list.type != type) return;
  if (type == RankingType::Points) CreateItemObj(myRanking.points, list.points);
  if (type == RankingType::Wins) CreateItemObj(myRanking.wins, list.wins);
  if (type == RankingType::Fights) CreateItemObj(myRanking.fights, list.fights);
  isShown = true;
}
template <class Entry>
void RankingUI::CreateItemObj(const Entry& mine, const std::vector<Entry>& entries) {
  const size_t tab = size_t(type) - 1;
  myRow[tab].Fill(myRankingTr[tab], scrollItemObj, std::array{mine},
                  [](RankingItemObj& row, const Entry& entry) { row.Init(entry, true); });
  rows[tab].Fill(scrollViewTr[tab], scrollItemObj, entries,
                 [](RankingItemObj& row, const Entry& entry) { row.Init(entry, false); });
  Show(nobody, entries.empty());
}

// ---- handlers

// Both begin with 16 bits and the type, which determines the layout of the rest.
template <class Message>
static Message ReadRanking(const Packet& packet) {
  Message message;
  PacketReader start(packet.payload);
  start(Skipped<uint16_t>(), message.type);
  Unpack(packet.payload, message);
  return message;
}
template <>
PlatformMyRankingListAck Read(const Packet& packet) {
  return ReadRanking<PlatformMyRankingListAck>(packet);
}
template <>
PlatformRankingListAck Read(const Packet& packet) {
  return ReadRanking<PlatformRankingListAck>(packet);
}

static void OnMyRanking(const PlatformMyRankingListAck& reply) {
  if (auto ranking = UIManager::GetOpen<RankingUI>()) ranking->SendRankingList(reply);
}
static void OnRankingList(const PlatformRankingListAck& reply) {
  if (auto ranking = UIManager::GetOpen<RankingUI>()) ranking->InitTab(reply);
}
const Handlers rankingHandlers = {On<OnMyRanking>(), On<OnRankingList>()};
