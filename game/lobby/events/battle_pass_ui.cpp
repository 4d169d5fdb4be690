/*
 * Shows the battle pass as five tabbed pages of rewards and handles buying a tier and claiming a
 * reward. The reward items are made once, on creation; later updates only change their buttons,
 * the alarms and the purchase marks, from the state in BattlePass. A purchase or claim is
 * remembered here when it is requested, and the matching ACK method takes it back out to know what
 * the reply was about.
 */
#include "game/lobby/events/battle_pass_ui.h"

#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/ui/button_sound.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/bar.h"
#include "game/lobby/common/rank_name.h"
#include "game/lobby/events/gift_name.h"
#include "game/lobby/events/texts.h"
#include "game/lobby/rewards/reward_popup.h"
#include "game/lobby/rewards/texts.h"
#include "game/lobby/store/iap_manager.h"
#include "messages/bills.h"

COMPONENT(BattlePassItem, UIBase, textImageObjs, bgImageObjs, buttonObjs, itemImage, rankImage, itemNameT,
          OnClick_ReceiveButton)
RECORD(Lobby_BattlePass::ButtonOption, buttonRectT, selectImageObj, select_Pages, alarmObj, purchaseButton, slotText)
RECORD(Lobby_BattlePass::BestReward, itemImage, itemName)
COMPONENT(Lobby_BattlePass, UIBase, select_Buttons, bestRewardItems, rows, rewards, buyText, itemObject, myRank,
          myRankText, OnClick_PassRank_Slot, OnClick_SlotMove, OnClick_BuyBattlePass)

// ---- a reward

Asset<Picture> BattlePassItem::PictureOf(const BattlePass::Reward& reward) {
  // Event pictures come first; the picture of the goods is the fallback.
  const auto picture = GetImage_Event("SupplyBox", "Item", reward.picture);
  return picture ? picture : GetGoodsImage(reward.picture);
}
void BattlePassItem::Init(const BattlePass::Reward& of) {
  reward = of;
  // The bool serves as an index: false shows element 0, the free look, and true shows element 1.
  ShowOnly(textImageObjs, reward.usePass);
  ShowOnly(bgImageObjs, reward.usePass);
  ShowPicture(*rankImage, GetImage(reward.rank, "RankImage", 120));
  ShowPicture(*itemImage, PictureOf(reward));
  itemNameT->SetText(InTwoLines(reward.name));
}
// The state is used as an index, so the order of the enum and of buttonObjs must change together.
void BattlePassItem::SetReceiveButton() { ShowOnly(buttonObjs, BattlePass::OfPlayer().StateOf(reward)); }
void BattlePassItem::OnClick_ReceiveButton() { object().GetInAncestors<Lobby_BattlePass>()->Receive(reward); }

// ---- the screen

void Lobby_BattlePass::OnCreate() {
  for (const BattlePass::Reward& reward : BattlePass::Rewards()) {
    // Tiers without a page are left out. ShowStates relies on this when it uses tier - 1 as an
    // index without a check.
    if (reward.tier < 1 || reward.tier > BattlePass::tiers) continue;
    battlePassItemList.push_back(itemObject.Make(rewards[size_t(reward.tier - 1)]));
    battlePassItemList.back()->Init(reward);
  }
}
void Lobby_BattlePass::ShowBestRewards() {
  auto panel = bestRewardItems.begin();
  for (const BattlePass::Reward& reward : BattlePass::Rewards()) {
    // The panels fill up in the table's order, whatever the tier. Best rewards beyond the fifth
    // are left out.
    if (!reward.isBest || panel == bestRewardItems.end()) continue;
    ShowPicture(*panel->itemImage, BattlePassItem::PictureOf(reward));
    panel->itemName->SetText(reward.name + "\n\n" + GetText(Texts::permanent, true));
    ++panel;
  }
}
void Lobby_BattlePass::OnOpen() {
  // The first tier is requested from the server rather than bought in the store, so it shows a
  // text instead of a store price.
  buyText[0]->SetText(GetText(Texts::free));
  for (size_t i = 1; i < buyText.size(); ++i) buyText[i]->SetText(IAPManager::Instance()->GetPrice(passProducts[i]));
  ResetTabs();
  ShowBestRewards();
  ShowStates();
}
void Lobby_BattlePass::Disabled() { ResetTabs(); }

void Lobby_BattlePass::ShowStates() {
  const int rank = UserInfo::User().rank;
  ShowPicture(*myRank, GetImage(rank, "RankImage", 120));
  myRankText->SetText(RankName(rank));

  const BattlePass& pass = BattlePass::OfPlayer();
  std::array<bool, BattlePass::tiers> canClaim = {};
  for (auto& item : battlePassItemList) {
    item->SetReceiveButton();
    // One claimable reward is enough for its tab's alarm: states Locked, ToClaim and Received in
    // tier 2 set canClaim[1].
    canClaim[size_t(item->reward.tier - 1)] |= pass.StateOf(item->reward) == BattlePass::ToClaim;
  }
  for (size_t i = 0; i < select_Buttons.size(); ++i) {
    // Tabs count from 0 and tiers from 1, so tab 0 asks about tier 1. The answer picks the element
    // to buy or the one for bought.
    ShowOnly(select_Buttons[i].purchaseButton, pass.IsBought(int(i) + 1));
    Show(select_Buttons[i].alarmObj, canClaim[i]);
  }
}

// ---- the tabs

constexpr float tabIn = 259, tabOut = 323.5f;

void Lobby_BattlePass::Choose(int tab, bool on) {
  ButtonOption& button = select_Buttons[size_t(tab)];
  Show(button.selectImageObj, on);
  Show(button.select_Pages, on);
  button.slotText->SetColour(on ? Colour{1, 1, 1, 1} : Colour{.6313726f, .6313726f, .6313726f, 1});
}
void Lobby_BattlePass::ResetTabs() {
  sliding.Stop();
  nowSelectNum = 0;
  for (int i = 0; i < BattlePass::tiers; ++i) {
    Choose(i, i == 0);
    Object& tab = *select_Buttons[size_t(i)].buttonRectT;
    tab.SetLocalPosition({i == 0 ? tabOut : tabIn, tab.LocalPosition().y, tab.LocalPosition().z});
    rows[size_t(i)]->Reset();
  }
}
void Lobby_BattlePass::OnClick_PassRank_Slot(int slotNum) {
  // Clicks during a slide are ignored, so that two slides don't pull at the same tab. The range
  // check guards the array accesses below.
  if (slotNum == nowSelectNum || sliding || slotNum < 0 || slotNum >= BattlePass::tiers) return;
  rows[size_t(nowSelectNum)]->Reset();
  Choose(nowSelectNum, false);
  Run(Slide(select_Buttons[size_t(nowSelectNum)].buttonRectT, tabIn));
  nowSelectNum = slotNum;
  Choose(nowSelectNum, true);
  // Just the tab moving out is tracked. The other has the same 64.5 to go at the same speed, so
  // watching one will do.
  sliding = Run(Slide(select_Buttons[size_t(nowSelectNum)].buttonRectT, tabOut));
}
// Limits the move to one step either way, so a slide can't overshoot: from 320 to 323.5 with a
// step of 16 gives 323.5.
static float Towards(float from, float to, float step) { return from + std::clamp(to - from, -step, step); }
Routine Lobby_BattlePass::Slide(Ref<Object> tab, float to) {
  constexpr float slotMoveSpeed = 1000;
  // The exact comparison ends the loop because the last step is the whole remaining distance. With
  // a frame time of .016 a step is 16, and 64.5 takes five frames.
  for (glm::vec3 at = tab->LocalPosition(); at.x != to; co_await NextFrame()) {
    at.x = Towards(at.x, to, slotMoveSpeed * float(Time::frame));
    tab->SetLocalPosition(at);
  }
}
void Lobby_BattlePass::OnClick_SlotMove(bool isRight) { rows[size_t(nowSelectNum)]->Step(isRight ? 1 : -1); }

// ---- buying and claiming

void Lobby_BattlePass::OnClick_BuyBattlePass(int passNum) {
  // Kept for BuyBattlePass_ACK, which isn't told the tier. It is set before either way of buying
  // starts.
  nowBuyBattlePass = passNum;
  if (passNum == 1) return AskOnceInLobby<PlatformBattlePassBuyAck>(PlatformBattlePassBuyReq{passNum});
  // Tiers from 2 up go through the store, with the product at tier - 1: tier 3 buys
  // passProducts[2].
  IAPManager::Instance()->Purchase(passProducts[size_t(passNum - 1)]);
}
void Lobby_BattlePass::BuyBattlePass_ACK() {
  // Taking the tier out resets it, so a further reply finds 0, requests the rows and announces
  // nothing.
  const int bought = std::exchange(nowBuyBattlePass, 0);
  Send(PlatformBattlePassInfoReq{});  // the reply doesn't name the tier: it may be one that was paid for earlier
  if (!bought) return;
  // Marks the tier's rows here so that the screen shows the purchase without waiting for the rows
  // just requested.
  for (BattlePassInfo& info : BattlePass::OfPlayer().battlePassInfo)
    if (info.type == bought) info.m_nIsPay = 1;
  ShowStates();
  PlayLobbySound("pass_level");
  OpenTextUI(Texts::battlePass, Texts::purchaseComplete);
}

void Lobby_BattlePass::Receive(const BattlePass::Reward& reward) {
  // A copy is kept because BattlePass_Reward_ACK gets no hint of which reward was claimed, and
  // needs its row, slot, name and picture.
  claimed = reward;
  AskOnceInLobby<PlatformBattlePassRewardAck>(PlatformBattlePassRewardReq{reward.rank, reward.slot});
}
void Lobby_BattlePass::BattlePass_Reward_ACK() {
  const auto reward = std::exchange(claimed, std::nullopt);
  auto& rows = BattlePass::OfPlayer().battlePassInfo;
  // After a timeout, the first of two replies has been taken for the second.
  if (!reward) return Send(PlatformBattlePassInfoReq{});
  // The rows may have been replaced by a shorter list since the claim; then there is nothing to
  // mark.
  if (reward->row >= rows.size()) return;
  // Comes before ShowStates, which reads this state to switch the button and the tab's alarm.
  rows[reward->row].rewards[size_t(reward->slot)] = BattlePassInfo::received;
  ShowStates();
  UIManager::ShowUI<Popup_RewardResultMessageUI>()->Init_BattlePassReward(reward->picture, reward->name);
}
