#pragma once
#include "engine/ui/widgets.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/events/battle_pass.h"
#include "game/lobby/events/strip.h"

// A reward of the battle pass.
struct BattlePassItem : UIBase {
  std::array<Ref<Object>, 2> textImageObjs, bgImageObjs;  // free, with the pass
  std::array<Ref<Object>, 3> buttonObjs;                  // indexed by BattlePass::State
  Ref<Image> itemImage, rankImage;
  Ref<Label> itemNameT;
  BattlePass::Reward reward;

  void Init(const BattlePass::Reward& of);
  void SetReceiveButton();
  void OnClick_ReceiveButton();
  static Asset<Picture> PictureOf(const BattlePass::Reward& reward);
};

// The battle pass, with a page for each tier. The tab of the selected page slides out.
struct Lobby_BattlePass : UIBase {
  struct ButtonOption {
    Ref<Object> buttonRectT, selectImageObj, select_Pages, alarmObj;
    std::array<Ref<Object>, 2> purchaseButton;  // to buy, bought
    Ref<Label> slotText;
  };
  struct BestReward {
    Ref<Image> itemImage;
    Ref<Label> itemName;
  };
  std::array<ButtonOption, BattlePass::tiers> select_Buttons;
  std::array<BestReward, BattlePass::tiers> bestRewardItems;
  std::array<Ref<Strip>, BattlePass::tiers> rows;
  std::array<Ref<Object>, BattlePass::tiers> rewards;  // parents of the rewards in `rows`
  std::array<Ref<Label>, BattlePass::tiers> buyText;
  Prototype<BattlePassItem> itemObject;
  Ref<Image> myRank;
  Ref<Label> myRankText;

  void OnCreate() override;
  void OnOpen() override;
  void Disabled() override;
  void ShowStates();  // updates the player's rank, and what has been claimed and bought
  void OnClick_PassRank_Slot(int slotNum);
  void OnClick_SlotMove(bool isRight);

  void OnClick_BuyBattlePass(int passNum);
  void BuyBattlePass_ACK();
  void Receive(const BattlePass::Reward& reward);
  void BattlePass_Reward_ACK();

 private:
  void ShowBestRewards();
  void ResetTabs();
  void Choose(int tab, bool on);
  Routine Slide(Ref<Object> tab, float to);
  RoutineHandle sliding;
  int nowSelectNum = 0;
  int nowBuyBattlePass = 0;  // 0 = none
  std::optional<BattlePass::Reward> claimed;
  std::vector<Ref<BattlePassItem>> battlePassItemList;
};
