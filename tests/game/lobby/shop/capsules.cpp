#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "game/common/data/language.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/rewards/reward_popup.h"
#include "game/lobby/shop/lobby_shop_ui.h"
#include "game/lobby/shop/texts.h"
#include "messages/possessions.h"
#include "online_game.h"

namespace {

Ref<CapsuleShopUI> Page() { return UIManager::GetUI<LobbyShopUI>(false)->CapsuleShop; }
bool HasWon() { return Page()->prize->object().IsActive() && Page()->resultPopUp->IsActive(); }

struct Capsules : testing::Test {
  OnlineGame game;
  LobbyUserData& user = UserInfo::MutableUser();
  Capsules() {
    game.EnterLobby("veteran");  // has 60 coins of each kind
    game.Do("press shop\nexpect LobbyShopUI 3\nexpect CapsuleShopUI/draw 3\nwait 60");
  }
};

}  // namespace

TEST_F(Capsules, AreDrawnPaidAndOpened) {
  const struct {
    const char *machine, *button;
    uint32_t gold, silver;  // left
  } cases[] = {{"GOLDEN NET", "draw", 58, 60}, {"HARBOR NET", "shake", 58, 57}, {"HARBOR NET", "draw", 58, 55}};
  for (auto& one : cases) {
    SCOPED_TRACE(one.button);
    game.Do(
        fmt::format("press CapsuleListObj[\"{}\"]\nwait 90\npress CapsuleShopUI/{}\nwait 2", one.machine, one.button));
    EXPECT_TRUE(UIManager::IsOpen<StopWnd>()) << "nothing can be pressed in between";
    EXPECT_TRUE(game.Until(HasWon));
    EXPECT_FALSE(Page()->resultWeaponTxt->text.empty());
    EXPECT_EQ(user.cash_coin, one.gold);
    EXPECT_EQ(user.sp_coin, one.silver);
    game.Do("wait 60\npress won\nwait 30\nexpect CapsuleShopUI/draw 1");
  }
}

TEST_F(Capsules, ATouchSkipsTheAnimationAndTheNextGoesBack) {
  game.Do("press CapsuleShopUI/draw\nexpect won 5\npress won\nwait 3");
  EXPECT_TRUE(HasWon());
  game.Do("press won\nwait 30\nexpect CapsuleShopUI/draw 1");
}

TEST_F(Capsules, TheBackKeyShowsThePrizeFirst) {
  game.Do("press CapsuleShopUI/draw\nwait 10\nkey back\nwait 10\nkey back\nexpect won 5\nkey back\nwait 3");
  EXPECT_TRUE(HasWon());
  game.Do("key back\nwait 30\nexpect CapsuleShopUI/draw 1");
}

TEST_F(Capsules, TheBackKeyAnswersAMessageDuringTheDraw) {
  game.Do("press CapsuleShopUI/draw\nwait 10");
  OpenTextUI(Texts::notice, Texts::noAnswer);
  game.Do("wait 10\nkey back\nwait 2");
  EXPECT_EQ(game.Message(), "");
}

TEST_F(Capsules, CanBeDrawnAgainAfterARefusalOrTimeout) {
  const struct {
    const char *fault, *button;
    int says;
  } cases[] = {{"use_capsulecoin:refuse", "draw", Texts::tryAgain},
               {"shake_capsule:refuse", "shake", Texts::tryAgain},
               {"use_capsulecoin:silent", "draw", Texts::noAnswer}};
  for (auto& one : cases) {
    SCOPED_TRACE(one.fault);
    ASSERT_TRUE(game.servers.Break(one.fault));
    game.Do(fmt::format("press CapsuleShopUI/{}", one.button));
    EXPECT_TRUE(game.Until([&] { return game.Message() == GetText(one.says); }));
    game.Do("wait 3");
    EXPECT_FALSE(UIManager::IsOpen<StopWnd>());
    game.CloseMessage();
    game.EndFault(one.fault);
    game.Do("press CapsuleListObj[\"BEACH NET\"]\nwait 90\nexpect CapsuleShopUI/draw 1");
  }
  EXPECT_EQ(user.cash_coin, 60u);
  const uint32_t silver = user.sp_coin;
  game.Do("press CapsuleShopUI/draw");
  EXPECT_TRUE(game.Until([&] { return user.sp_coin < silver; })) << "even after an unanswered draw";
}

TEST_F(Capsules, CostTwoCoinsOrThreeForAShake) {
  const struct {
    uint32_t silver;
    const char* button;
    bool may;
  } cases[] = {{1, "draw", false}, {2, "shake", false}, {2, "draw", true}};
  for (auto [silver, button, may] : cases) {
    user.sp_coin = silver;
    game.Do(fmt::format("press CapsuleShopUI/{}\nwait 2", button));
    EXPECT_EQ(game.Message(), may ? "" : GetText(Texts::tooFewCapsuleCoins)) << silver << button;
    if (!may) game.Do("key back");
  }
}

TEST_F(Capsules, AddPrizesToTheInventory) {
  constexpr uint32_t nameColour = 1031, doubleUp = 1034;
  using Result = CAPSULE_RESULT_INFO;
  user.xq_webitem.Clear();
  const auto tell = [&](const Result& prize) {
    game.servers.Tell("veteran", UseCapsuleCoinAck{UseCapsuleCoinAck::Drawn, 0, {prize}});
    game.Do("wait 2");
  };
  const struct {
    Result::WebItem<2> prize;
    uint32_t timeleft;
    int count;
  } cases[] = {{{6, nameColour, 7, 0}, permanentDays, 1},
               {{6, nameColour, permanentDays, 0}, permanentDays, 2},
               {{4, doubleUp, 7, 7}, 7, 1},
               {{4, doubleUp, 37, 30}, 37, 1},
               {{5, 4201, 7, 7}, 0, 0}};
  for (auto& one : cases) {
    tell({one.prize});
    const XQ_WEBITEM_DATA* item = user.xq_webitem.Find(one.prize.web_ID);
    EXPECT_EQ(item ? item->item_timeleft : 0, one.timeleft) << one.prize.web_ID;
    EXPECT_EQ(item ? item->item_count : 0, one.count) << one.prize.web_ID;
  }
  tell({Result::Item<4>{77, "A0182", 30, 30}});
  EXPECT_EQ(user.xq_item.Find(77)->duration, fullDurability);
  tell({});
  EXPECT_FALSE(UIManager::IsOpen<TextUI>());
}

// The shop closes during a draw if the player is removed from the room.
TEST_F(Capsules, ShowThePrizeAfterTheShopHasClosed) {
  for (const char* reply : {"shake_capsule:slow", "shake_capsule:none"}) {  // it arrives later, or before
    SCOPED_TRACE(reply);
    game.servers.Break(reply);
    game.Do("press CapsuleShopUI/shake\nwait 30");
    UIManager::GetUI<LobbyTopUI>(false)->OnClick_Back();
    game.Do("expect Popup_RewardResultMessageUI/Button 9");
    EXPECT_FALSE(UIManager::IsOpen<LobbyShopUI>());
    EXPECT_FALSE(UIManager::GetUI<Popup_RewardResultMessageUI>(false)->itemText->text.empty());
    game.Do("press Popup_RewardResultMessageUI/Button\nwait 30\npress shop\nexpect CapsuleShopUI/shake 3\nwait 60");
  }
}

TEST_F(Capsules, ThatShowNoPrizeDoNotAffectTheNextReward) {
  game.servers.Tell("veteran", IncreaseMoneyNotice{500});
  game.servers.Tell("veteran", UseCapsuleCoinAck{UseCapsuleCoinAck::Drawn, 0, {}});
  game.Do("wait 2");
  const auto reward = UIManager::ShowUI<Popup_RewardResultMessageUI>();
  reward->Init("Crate", 1u);
  EXPECT_EQ(reward->itemText->text, "<color=#ffffff>Crate 1 day</color>");
}

TEST_F(Capsules, ShowNoPeriodForPermanentPrizes) {
  for (const auto& [days, isShown] : {std::pair(7, true), {0, false}, {int(permanentDays), false}}) {
    for (SUB_CAPSULE_INFO& prize : Page()->machines[0].sub_capsule_info) prize.day = uint16_t(days);
    Page()->Init();
    EXPECT_EQ(Console::Run("expect CapsuleItemObj[0]/periodText 0") == "ok", isShown) << days;
  }
}

TEST_F(Capsules, ShowRemainingPrizesAndOdds) {
  game.Do("press CapsuleListObj[\"GOLDEN NET\"]\nwait 90");
  CapsuleShopUpdateItemInfoNotice notice{201, 20, 0, {{128, 1}, {202, 19}}};
  for (uint32_t cid : {152, 223, 5747, 1034, 1031, 4202}) notice.prizes.push_back({cid, 0});
  game.servers.Tell("veteran", notice);
  game.Do("wait 2");
  EXPECT_TRUE(game.ShowsText("95.0 %"));
  game.Do("press CapsuleShopUI/odds\nwait 20");
  EXPECT_TRUE(game.ShowsText("95.0 %")) << "the page of all odds says the same";

  game.servers.Tell("veteran", CapsuleShopTotalItemInfoNotice{});
  game.Do("press DrawProbabilityUI/close\nwait 20\npress weapons\nwait 5");
  Page()->machines.clear();
  UIManager::GetOpen<LobbyShopUI>()->OnClick_Tap(0);
  EXPECT_EQ(game.Message(), GetText(Texts::noAnswer)) << "there are no machines";
  EXPECT_EQ(UIManager::GetOpen<LobbyShopUI>()->curShopType, eShopType::Character);

  game.CloseMessage();
  game.Do("press exitBtn\nwait 40");
  game.servers.Tell("veteran", CapsuleShopTotalItemInfoNotice{});
  game.Do("wait 5");
  EXPECT_FALSE(UIManager::IsOpen<LobbyShopUI>()) << "a late notice opens nothing";
}
