#include <gtest/gtest.h>

#include <random>

#include "engine/app/console.h"
#include "engine/ui/find.h"
#include "game/common/data/language.h"
#include "game/common/data/texts.h"
#include "game/common/data/tutorial.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/texts.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/shop/buying.h"
#include "game/lobby/shop/lobby_shop_ui.h"
#include "game/lobby/shop/popup_info.h"
#include "game/lobby/shop/texts.h"
#include "game/start/home/lobby_main_ui.h"
#include "messages/rooms.h"
#include "messages/shop.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

struct Tutorial_Manager;

namespace {

int DaysOf(const std::string& code) {  // 0 = not owned
  for (auto& [serial, item] : UserInfo::User().xq_item)
    if (item.itemcode == code) return item.timeleft;
  return 0;
}

}  // namespace

TEST(Shop, PurchasesArePaidAndOwned) {
  OnlineGame game;
  game.EnterLobby("recruit");  // 50,000 SP and 5,000 cash
  game.Do("press shop\nexpect LobbyShopUI 3\nwait 20");
  const struct {
    const char *way, *card, *button;
    int sp, cash;  // cost
    int says = Texts::bought;
  } cases[] = {
      {"weapons", "WeaponItemObj[\"SKUA\"]", "buy", 1500, 0},
      {"weapons", "WeaponItemObj[\"DRENCHER\"]", "month", 0, 600},
      {"items", "ItemItemObj[\"QUICK HANDS\"]", "week", 2000, 0},
      {"items", "ItemItemObj[\"NAME CHANGE\"]", "buy", 0, 500},
      {"LobbyShopUI/cash", "CashItemObj[\"BRASS TOLLER PACK\"]", "buy", 0, 2900},
      {"coins", "CashItemObj[\"1 SILVER COIN\"]", "buy", 2000, 0, Texts::coinsAdded},
      {"more_sp", "CashItemObj[\"5,000 SP\"]", "buy", -5000, 500},
  };
  for (auto& one : cases) {
    const int sp = UserInfo::User().salary, cash = UserInfo::User().cash;
    game.Do(fmt::format("press {}\nwait 20\npress {}/buy\nwait 20", one.way, one.card));
    game.Do(fmt::format("press Popup_Info/{}\nwait 20", one.button));
    EXPECT_TRUE(game.Message().starts_with(GetText(one.says))) << one.card;
    EXPECT_EQ(sp - UserInfo::User().salary, one.sp) << one.card;
    EXPECT_EQ(cash - UserInfo::User().cash, one.cash) << one.card;
    EXPECT_FALSE(UIManager::IsOpen<Popup_Info>()) << one.card;
    game.CloseMessage();
  }
  const LobbyUserData& user = UserInfo::User();
  EXPECT_EQ(DaysOf("A0180"), 15000);
  EXPECT_EQ(DaysOf("A0182"), 30);
  EXPECT_EQ(DaysOf("A5264"), 15000) << "the contents of the pack";
  EXPECT_EQ(user.xq_webitem.Find(1038)->item_timeleft, 7u);
  EXPECT_EQ(user.xq_webitem.Find(1029)->item_count, 1);
  EXPECT_EQ(user.sp_coin, 1u);
}

TEST(Shop, OffersTheMissingCurrency) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press shop\nexpect LobbyShopUI 3\nwait 20");
  const struct {
    const char *way, *pressed;
    int says;
    const char* first;  // item offered then
  } cases[] = {
      {"capsules", "draw", Texts::tooFewCapsuleCoins, "1 SILVER COIN"},
      {"weapons", "WeaponItemObj[\"SKUA\"]/buy\nwait 20\npress Popup_Info/buy", Texts::tooLittleSp, "5,000 SP"},
      {"items", "ItemItemObj[\"NAME CHANGE\"]/buy\nwait 20\npress Popup_Info/buy", Texts::tooLittleCash, "900 CASH"},
  };
  for (auto& one : cases) {
    game.Do(fmt::format("press {}\nwait 20", one.way));
    UserInfo::MutableUser().salary = UserInfo::MutableUser().cash = 0;
    game.Do(fmt::format("press {}\nwait 20", one.pressed));
    EXPECT_EQ(game.Message(), GetText(one.says));
    game.Do(fmt::format("press TextUI/Button[\"BUY MORE\"]\nexpect CashItemObj[\"{}\"] 1", one.first));
  }
}

TEST(Shop, AnOutfitIsTriedOnAndBoughtAtOnce) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press shop\nexpect LobbyShopUI 3\nwait 20\npress characters\nwait 20");
  const auto shop = UIManager::GetUI<LobbyShopUI>(false)->CharacterShop;
  const struct {
    const char *filter, *card;
    std::vector<std::string> worn;
  } taps[] = {
      {"shoes", "RUBBER BOOTS", {"Rubber Boots"}},
      {"trousers", "SAFARI PANTS", {"Safari Pants"}},  // these cover the feet, too
      {"next_category", "COMBAT BOOTS", {"Combat Boots"}},
      {"trousers", "CARGO TROUSERS", {"Combat Boots", "Cargo Trousers"}},
      {"hats", "DECK CAP", {"Combat Boots", "Cargo Trousers", "Deck Cap"}},
      {"hats", "BANDANA", {"Combat Boots", "Cargo Trousers", "Deck Cap", "Bandana"}},
      {"hats", "DECK CAP", {"Combat Boots", "Cargo Trousers", "Bandana"}},
      {"hats", "DIVER HELMET", {"Combat Boots", "Cargo Trousers", "Bandana", "Diver Helmet"}},
  };
  for (auto& tap : taps) {
    game.Do(fmt::format("press {}\nwait 2\npress CharacterItemObj[\"{}\"]\nwait 2", tap.filter, tap.card));
    std::vector<std::string> names;
    for (auto& item : shop->GetSelectedItem()) names.push_back(item.itemName);
    EXPECT_EQ(names, tap.worn) << tap.card;
  }
  EXPECT_EQ(shop->uiSPPrice->text, "1,700");
  EXPECT_EQ(shop->uiCashPrice->text, "200");

  game.Do("press buy_all\nwait 20\npress PurchaseItem[\"Bandana\"]/remove\nwait 2");
  game.Do("press PurchaseItem[\"Diver Helmet\"]/longer\nwait 2");
  game.Do("press Popup_PurchaseAll/ok\nwait 30");
  EXPECT_EQ(game.Message(), GetText(Texts::bought) + "\n" + GetText(Texts::chooseIt));
  EXPECT_EQ(UserInfo::User().salary, 50000 - 800 - 500);
  EXPECT_EQ(UserInfo::User().cash, 5000 - 600);
  EXPECT_EQ(DaysOf("B2007"), 30);
  EXPECT_TRUE(shop->GetSelectedItem().empty()) << "the character wears its own clothes again";

  game.CloseMessage();
  game.Do("press hats\nwait 2\npress CharacterItemObj[\"STORM HAT\"]/buy\nwait 20\npress Popup_Info/week\nwait 20");
  EXPECT_EQ(DaysOf("B2002"), 7);
  EXPECT_TRUE(shop->GetSelectedItem().empty()) << "an item that was bought separately isn't bought again";
  EXPECT_EQ(Console::Run("press buy_all"), "error: it is disabled") << "everything is owned";
}

TEST(Shop, MoneyAndGoodsAreConsistentEvenWithoutAReply) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do(
      "press shop\nexpect LobbyShopUI 3\nwait 20\npress weapons\nwait 5\npress WeaponItemObj[\"SKUA\"]/buy\nwait 20");
  const auto isAsBefore = [] { return UserInfo::User().salary == 50000 && !DaysOf("A0180"); };
  const auto isBought = [] { return UserInfo::User().salary == 48500 && DaysOf("A0180"); };

  EXPECT_TRUE(game.servers.Break("buyarms:refuse"));
  game.Do("press Popup_Info/buy\nwait 20");
  EXPECT_EQ(game.Message(), GetText(Texts::notBought) + "\n" + GetText(Texts::unknownReason));
  EXPECT_TRUE(isAsBefore());
  game.CloseMessage();

  game.Do("press WeaponItemObj[\"SKUA\"]/buy\nwait 20");
  EXPECT_TRUE(game.servers.Break("buyarms:cut"));
  game.Do("press Popup_Info/buy\nwait 60");
  game.EndFault("buyarms:cut");
  game.ReturnToTitle();
  game.EnterLobby("recruit");
  EXPECT_TRUE(isBought()) << "the purchase had succeeded";
  game.Do(
      "press shop\nexpect LobbyShopUI 3\nwait 20\npress weapons\nwait 5\npress WeaponItemObj[\"SKUA\"]/owned\nwait 20");
  EXPECT_FALSE(UIManager::GetUI<Popup_Info>(false)->price->object().IsShown()) << "no longer offered";
}

TEST(Shop, RetryingAnUnansweredPurchasePaysOnce) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do(
      "press shop\nexpect LobbyShopUI 3\nwait 20\npress weapons\nwait 20\npress WeaponItemObj[\"SKUA\"]/buy\nwait 20");
  EXPECT_TRUE(game.servers.Break("buyarms:silent"));
  game.Do("press Popup_Info/buy\nwait 2");
  EXPECT_NE(Console::Run("press Popup_Info/buy"), "ok") << "must not be bought twice";
  EXPECT_TRUE(game.ShowsText(GetText(Texts::mayStillCome)));
  EXPECT_EQ(DaysOf("A0180"), 0);
  game.CloseMessage();

  game.EndFault("buyarms:silent");
  game.Do("press Popup_Info/buy\nwait 20");
  EXPECT_EQ(UserInfo::User().salary, 48500) << "paid once";
  EXPECT_EQ(DaysOf("A0180"), 15000);
}

TEST(Shop, BuyingAnOutfitStopsWithoutAReply) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press shop\nexpect LobbyShopUI 3\nwait 20\npress characters\nwait 20");
  const auto buyTwo = [&] {
    game.Do("press hats\nwait 2\npress CharacterItemObj[\"DECK CAP\"]\nwait 2");
    game.Do("press shoes\nwait 2\npress CharacterItemObj[\"RUBBER BOOTS\"]\nwait 2\npress buy_all\nwait 20");
    game.Do("press Popup_PurchaseAll/ok");
  };
  EXPECT_TRUE(game.servers.Break("buyarms:refuse"));
  buyTwo();
  game.Do("wait 60");
  game.CloseMessage();
  game.Do("wait 20");
  EXPECT_EQ(game.Message(), "") << "both refusals are in one message";
  EXPECT_TRUE(game.servers.Break("buyarms:silent"));
  buyTwo();
  EXPECT_TRUE(game.ShowsText(GetText(Texts::mayStillCome)));
  game.servers.Change("recruit", [](const auto& account) { EXPECT_EQ(account.user.salary, 50000 - 400); });
}

TEST(Shop, ALateReplyStillCounts) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do(
      "press shop\nexpect LobbyShopUI 3\nwait 20\npress weapons\nwait 5\npress WeaponItemObj[\"SKUA\"]/buy\nwait 20");
  EXPECT_TRUE(game.servers.Break("buyarms:slow"));
  game.Do("press Popup_Info/buy\nwait 2");
  UIManager::CloseUI<Popup_Info>();  // as if another popup had replaced it
  game.Do("wait 2\npress exitBtn\nwait 30");
  EXPECT_FALSE(UIManager::IsOpen<LobbyShopUI>());
  EXPECT_TRUE(game.Until([] { return DaysOf("A0180"); }));
  EXPECT_EQ(UserInfo::User().salary, 48500);
  EXPECT_EQ(game.Message(), "") << "no message after leaving the shop";
}

TEST(Shop, PurchasesMadeAsAMatchBeginsArriveAfterIt) {
  OnlineGame game;
  constexpr uint16_t sdu = 13;
  game.servers.Change("veteran", [](servers::Account& account) {
    std::erase_if(account.characters.characters, [](const XQ_CHARACTER& one) { return one.army == sdu; });
  });
  game.EnterLobby("veteran");  // has 60 silver coins
  game.servers.Ask("ann", SearchInServerReq{});
  game.Do("press quick_match");
  EXPECT_TRUE(game.Until([] { return LoadSceneManager::instance->isChanging; }));
  Send(BuyCharacterReq{404});
  BuyCoins(eCashItemType::CapsuleCoin, 243014);
  game.Do("expect InGameUI 30\nwait 200");
  game.servers.EndMatch(game.servers.WhereIs("veteran").room);
  game.Do("expect ResultUI 30\nwait 20");
  const int sp = UserInfo::User().salary;
  EXPECT_GT(UserInfo::User().earnedSp, 0);
  game.ReturnFromMatch();
  for (const int text : {Texts::bought, Texts::coinsAdded}) {
    EXPECT_TRUE(game.ShowsText(GetText(text)));
    game.CloseMessage();
  }
  EXPECT_EQ(UserInfo::User().sp_coin, 61u);
  EXPECT_TRUE(FindBy(UserInfo::User().xq_character, &XQ_CHARACTER::army, sdu));
  EXPECT_EQ(UserInfo::User().salary, sp) << "the reply's balance lacks the match's reward";
}

TEST(Shop, VisitsLeakNothing) {
  OnlineGame game;
  game.EnterLobby("recruit");
  const auto visit = [&] {
    game.Do("press shop\nexpect LobbyShopUI 3\nwait 5\npress characters\nwait 5\npress CharacterItemObj[\"GIGN\"]");
    game.Do("press hats\nwait 5\npress CharacterItemObj[\"DECK CAP\"]\npress weapons\nwait 5");
    game.Do("press WeaponItemObj[\"SKUA\"]/buy\nwait 5\npress Popup_Info/close\nwait 5\npress items\nwait 5");
    game.Do("press LobbyShopUI/cash\nwait 5\npress exitBtn\nwait 40");
  };
  visit(), visit();
  const size_t before = Object::Count();
  for (int i = 0; i < 5; ++i) visit();
  EXPECT_EQ(Object::Count(), before);
}

TEST(Shop, GuidesThroughTheTutorial) {
  OnlineGame game;
  game.EnterLobby("recruit");
  Tutorial::tutorial_Type = Tutorial::Tutorial_Type::CharacterShop;
  UIManager::GetUI(ScreenOf<Tutorial_Manager>(), true);
  game.Do("press shop\nexpect CharacterShopUI 3\nwait 20");
  EXPECT_NE(Console::Run("press CharacterItemObj[\"EID\"]"), "ok") << "costs cash, which new players don't have";
  game.Do("press CharacterItemObj[\"SDU\"]/buy\nwait 20\npress Popup_Info/buy\nwait 20");
  EXPECT_EQ(UserInfo::User().MainCharacter()->army, 13);
  EXPECT_EQ(UIManager::GetUI<Lobby_MainUI>(false)->characterNameText->text, "SDU");
  EXPECT_EQ(game.Message(), "") << "only the instructor speaks";

  Tutorial::tutorial_Type = Tutorial::Tutorial_Type::WeaponShop;
  game.Do("press exitBtn\nwait 40\npress shop\nexpect WeaponShopUI 3\nwait 20");
  game.Do("press WeaponItemObj[\"SKUA\"]/buy\nwait 20\npress Popup_Info/buy\nwait 20");
  const LobbyUserData& user = UserInfo::User();
  EXPECT_EQ(user.xq_item.Find(user.xq_ware[0].iware[XQ_WARE::Main])->itemcode, "A0180");
}

TEST(Shop, OpensThePageOfTheButton) {
  OnlineGame game;
  game.EnterLobby("recruit");
  const struct {
    ShopTarget way;
    const char *page, *shows;
  } ways[] = {
      {eCashItemType::CASH, "CashShopUI", "5,000 SP"},     {eCashItemType::CapsuleCoin, "CashShopUI", "1 Silver Coin"},
      {weaponType::SniperRifle, "WeaponShopUI", "Stilt"},  {weaponType::AssaultRifle, "WeaponShopUI", "Petrel"},
      {weaponType::MachineGun, "WeaponShopUI", "Anvil"},   {weaponType::ThrowingWeapon, "WeaponShopUI", "Frag Grenade"},
      {eShopType::Character, "CharacterShopUI", "GIGN"},   {equipType::Face, "CharacterShopUI", "Bandana"},
      {equipType::Accessory, "CharacterShopUI", "Parrot"}, {eShopType::Item, "ItemShopUI", "Double Up"}};
  for (auto& [way, page, shows] : ways) {
    UIManager::GetUI<LobbyTopUI>(true)->OpenShop(way);
    game.Do(fmt::format("expect {} 3\nwait 20", page));
    EXPECT_TRUE(game.ShowsText(shows)) << page;
    game.Do("press exitBtn\nwait 40");
  }
  game.servers.Break("enterforcesetting:silent");
  game.Do("press more_sp");
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }, 12));
  game.CloseMessage();
  game.EndFault("enterforcesetting:silent");
  game.Do("press shop\nexpect CapsuleShopUI 3");
  game.Do("wait 20\npress items\nwait 20\npress menu\nwait 20\npress to_shop\nwait 20\nexpect ItemShopUI 0");
}

// Presses random controls in the shop, preferably those with a price.
TEST(Shop, RandomPurchasesAgreeWithTheServers) {
  OnlineGame game;
  game.EnterLobby("recruit");
  std::mt19937 random(7);
  for (int press = 0; press < 200; ++press) {
    if (!UIManager::IsOpen<LobbyShopUI>())
      for (const char* step : {"press exitBtn", "wait 40", "press LobbyTopUI/shop", "expect LobbyShopUI 3"})
        Console::Run(step);
    if (random() % 20 == 0) {
      const char* faults[] = {"buyarms:slow", "buyarms:refuse", "buycashitem:slow", "buyarms:none", "buycashitem:none"};
      EXPECT_TRUE(game.servers.Break(faults[random() % std::size(faults)]));
    }
    std::vector<std::string> all, priced;
    for (const ShownElement& one : ListShown()) {
      const Found found = one.type == "Label" ? Found{} : FindShown(one.path);
      const bool isInShop = found.element && !found.element->GetInAncestors<LobbyTopUI>();
      if (!isInShop || !WhyNotPressed(*found.element).empty()) continue;
      all.push_back(one.path);
      if (one.path.ends_with("/buy") || one.path.ends_with("week")) priced.push_back(one.path);
    }
    const std::vector<std::string>& from = priced.empty() || random() % 3 == 0 ? all : priced;
    if (!from.empty()) Console::Run("press " + from[random() % from.size()]);
    game.Do("wait " + std::to_string(1 + random() % 12));
  }
  game.EndFault("buyarms:slow"), game.EndFault("buycashitem:slow");
  game.Do("wait 300");
  game.servers.Change("recruit", [](const servers::Account& account) {
    EXPECT_EQ(UserInfo::User().salary, account.user.salary);
    EXPECT_EQ(UserInfo::User().cash, account.user.cash);
    EXPECT_EQ(UserInfo::User().xq_item.Size(), account.items.items.size());
    EXPECT_NE(std::pair(account.user.salary, account.user.cash), std::pair(50000, 5000))
        << "something must have been bought";
  });
}
