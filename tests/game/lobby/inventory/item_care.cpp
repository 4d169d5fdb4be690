#include <gtest/gtest.h>

#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/inventory/inventory_ui.h"
#include "game/lobby/inventory/item_use.h"
#include "game/lobby/inventory/weapon_action_popups.h"
#include "game/lobby/possessions/equipment.h"
#include "game/lobby/rooms/start_rules.h"
#include "game/lobby/shop/texts.h"
#include "game/match/characters/equip_manager.h"
#include "messages/inventory.h"
#include "messages/lobby.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "messages/shop.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

using UserInfo::User;

namespace {
int SerialOf(const char* name) {
  for (auto& [serial, item] : User().xq_item)
    if (Possession::Of(item).Name() == name) return serial;
  return 0;
}
InventoryUI& Screen() { return *UIManager::GetOpen<InventoryUI>(); }

struct ItemCare : testing::Test {
  OnlineGame game;
  ItemCare() {
    game.EnterLobby("veteran");
    game.Do("press inventory\nexpect InventoryUI 3");
  }
  std::string Says(const std::string& commands = "") {
    if (!commands.empty()) game.Do(commands);
    game.Do("wait 20");
    const std::string said = game.Message();
    if (!said.empty()) game.CloseMessage();
    return said;
  }
  void Wear(const char* name, int matches) {
    XQ_ITEM& weapon = *UserInfo::MutableUser().xq_item.Find(SerialOf(name));
    for (int i = 0; i < matches; ++i) Send(SaveEquipDurationInDbReq{{{weapon.iasn, 1000}}});
    weapon.duration -= matches * 1000;
  }
  // After a new sign-in, the client has the servers' data.
  void SignInAgain() {
    game.ReturnToTitle();
    game.EnterLobby("veteran");
  }
};
}  // namespace

TEST_F(ItemCare, SellsAndDismantlesWeapons) {
  const struct {
    void (InventoryUI::*ask)(int);
    const char *weapon, *refuse, *press, *says;
    bool goes;
    int money;
  } cases[] = {
      {&InventoryUI::OpenSell, "Old Breaker", "", "", "An equipped weapon cannot be sold. Unequip it first.", false, 0},
      {&InventoryUI::OpenSell, "M67_Grenade", "", "", "This weapon cannot be sold.", false, 0},
      {&InventoryUI::OpenSell, "Anvil", "refuse", "InventorySellPopup/ok", "Couldn't sell the item. Please try again.",
       false, 0},
      {&InventoryUI::OpenSell, "Anvil", "", "InventorySellPopup/ok", "Item sold.", true, 2800},
      {&InventoryUI::OpenDestory, "Gull", "", "", "An equipped weapon cannot be dismantled. Unequip it first.", false,
       0},
      {&InventoryUI::OpenDestory, "Toller", "", "InventoryDestoryPopup/ok", "", true, 0},
  };
  std::vector<const char*> gone;
  int money = User().salary;
  for (auto& row : cases) {
    SCOPED_TRACE(row.weapon + std::string(row.says));
    const int serial = SerialOf(row.weapon);
    if (*row.refuse) game.servers.Break("sellitem:refuse");
    (Screen().*row.ask)(serial);
    EXPECT_EQ(Says(*row.press ? "wait 2\npress " + std::string(row.press) : ""), row.says);
    if (*row.refuse) game.EndFault("sellitem");
    EXPECT_EQ(User().xq_item.Has(serial), !row.goes);
    if (row.goes) gone.push_back(row.weapon);
    EXPECT_EQ(User().salary, money += row.money);
  }
  SignInAgain();
  for (const char* weapon : gone) EXPECT_EQ(SerialOf(weapon), 0) << weapon;
  EXPECT_EQ(User().salary, money);
}

TEST(Inventory, KeepsTheLastMainWeapon) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press inventory\nexpect InventoryUI 3");
  for (void (InventoryUI::*ask)(int) : {&InventoryUI::OpenSell, &InventoryUI::OpenDestory}) {
    UserInfo::MutableUser().xq_item.Find(SerialOf("Old Breaker"))->duration = 0;
    (Screen().*ask)(SerialOf("Old Longshore"));
    EXPECT_EQ(game.Message(), "This is your last main weapon. You need it to fight.");
    game.CloseMessage();
  }
}

TEST(Inventory, ReplacesAWornOutWeapon) {
  OnlineGame game;
  game.servers.Change("recruit", [](servers::Account& account) {
    account.FindItem(account.wares.wares[0].iware[XQ_WARE::Main])->duration = 0;
  });
  game.EnterLobby("recruit");
  EXPECT_EQ(WhyNotArmed(User(), EGameModeType::MODETYPE_SINGLE), 0);
  EXPECT_TRUE(LobbyCharacter::Instance()->characterObj->Get<Equip3>()->_Weapon) << "the character holds the other one";
}

TEST_F(ItemCare, UnequippedWeaponsCanBeSoldAtOnce) {
  const int gull = SerialOf("Gull");
  game.Do("press Item_Inentory[\"GULL\"]");
  Screen().OpenSell(gull);
  EXPECT_EQ(Says("wait 2\npress InventorySellPopup/ok"), "Item sold.");
  EXPECT_FALSE(User().xq_item.Has(gull));
}

TEST_F(ItemCare, RepairsOneForSpAndAllForCash) {
  EXPECT_EQ(Says("press repair_all"), "None of your weapons need repair.");
  Wear("Anvil", 3);
  Wear("Tern", 1);
  Wear("Old Breaker", 9);
  const int sp = User().salary, cash = User().cash;
  Screen().OpenReapir(SerialOf("Anvil"));
  EXPECT_TRUE(game.ShowsText("150 SP"));
  EXPECT_EQ(Says("press InventoryRepairPopup/ok"), "Repair complete.");
  EXPECT_EQ(User().salary, sp - 150);
  Screen().OpenReapir(SerialOf("Anvil"));
  EXPECT_EQ(Says(), "This weapon doesn't need repair.");

  game.Do("press repair_all");
  EXPECT_TRUE(game.ShowsText("50 CP"));
  EXPECT_EQ(Says("press InventoryRepairPopup/ok"), "Repair complete.");
  EXPECT_EQ(User().cash, cash - 50);
  SignInAgain();
  for (const char* weapon : {"Anvil", "Tern", "Old Breaker"})
    EXPECT_EQ(User().xq_item.Find(SerialOf(weapon))->duration, fullDurability) << weapon;

  game.Do("press inventory\nexpect InventoryUI 3");
  Wear("Old Breaker", 10);
  game.Do("press Item_Inentory[\"OLD BREAKER\"]\nwait 2\npress TextUI/Button[\"REPAIR\"]\nwait 2");
  EXPECT_EQ(Says("press InventoryRepairPopup/ok"), "Repair complete.") << "asked for where it is missed";
  Wear("Tern", 1);
  UserInfo::MutableUser().cash = 4;
  EXPECT_EQ(Says("press repair_all\nwait 2\npress InventoryRepairPopup/ok"),
            "You don't have enough cash (CP) to repair everything.");
}

TEST_F(ItemCare, SaysWhyAWeaponIsNotRepaired) {
  game.servers.Break("repairitem:silent");
  Wear("Anvil", 3);
  const int anvil = SerialOf("Anvil");
  const std::tuple<RepairItemAck, const char*> cases[] = {
      {{RepairItemAck::NotNow, anvil}, "This weapon cannot be repaired right now."},
      {{RepairItemAck::Repaired, -9}, "This weapon cannot be repaired right now."},
      {{RepairItemAck::WasWhole, anvil}, "This weapon doesn't need repair."},
      {{RepairItemAck::Dropped, anvil}, ""},
      {{RepairItemAck::Failed, anvil}, "The repair failed. Please try again."},
      {{RepairItemAck::Repaired, 999}, "The repair failed. Please try again."},  // not the player's
      {{RepairItemAck::Repaired, anvil}, "Repair complete."}};
  for (auto& [reply, says] : cases) {
    Screen().OpenReapir(anvil);
    game.Do("wait 2\npress InventoryRepairPopup/ok\nwait 2");
    game.servers.Tell("veteran", reply);
    EXPECT_EQ(Says(), says);
    EXPECT_FALSE(UIManager::IsOpen<InventoryRepairPopup>()) << says;
  }
}

TEST_F(ItemCare, ALateReplyAppliesToItsOwnWeapon) {
  const int anvil = SerialOf("Anvil"), light = SerialOf("Light Anvil");
  Screen().OpenSell(anvil);
  game.Do("wait 2");
  game.servers.Break("game:dead");
  game.Do("press InventorySellPopup/ok\nwait 620");
  EXPECT_EQ(game.Message(), GetText(Texts::noAnswer));
  game.CloseMessage();
  game.Do("press InventorySellPopup/Button[0]\nwait 20");
  Screen().Equip(Possession::Of(*User().xq_item.Find(anvil)));
  Screen().OpenSell(light);
  game.Do("wait 2");
  game.EndFault("game");
  EXPECT_EQ(Says(), "Item sold.");
  EXPECT_FALSE(User().xq_item.Has(anvil));
  EXPECT_EQ(Equipment::SetContaining(anvil), -1) << "servers would reject the weapon sets";
  EXPECT_TRUE(User().xq_item.Has(light));
  EXPECT_EQ(Says("press InventorySellPopup/ok"), "Item sold.") << "which is still open";
  EXPECT_FALSE(User().xq_item.Has(light));
}

// Servers also send the balance without a request, for example just before the awaited reply.
TEST_F(ItemCare, ALateReplyMayFollowTheBalance) {
  const int anvil = SerialOf("Anvil");
  Screen().OpenSell(anvil);
  game.Do("wait 2");
  game.servers.Break("game:silent");
  game.Do("press InventorySellPopup/ok\nwait 620");
  EXPECT_EQ(game.Message(), GetText(Texts::noAnswer));
  game.CloseMessage();
  game.EndFault("game");
  game.servers.Tell("veteran", CheckBalanceAck{User().cash});
  game.Do("wait 2");
  game.servers.Tell("veteran", SellItemAck{SellItemAck::Sold});
  EXPECT_EQ(Says(), "Item sold.");
  EXPECT_FALSE(User().xq_item.Has(anvil));
}

// After a timeout, players are asked to try again, and the popups are still open.
TEST_F(ItemCare, TryingAgainDoesNotRepeatTheRequest) {
  const auto pressTwice = [&](const std::string& button) {
    game.servers.Break("game:dead");
    game.Do("press " + button + "\nwait 620");
    EXPECT_EQ(game.Message(), GetText(Texts::noAnswer));
    game.CloseMessage();
    game.Do("wait 2\npress " + button + "\nwait 60");
    game.EndFault("game");
    return Says();
  };
  const int sp = User().salary;
  Screen().OpenSell(SerialOf("Anvil"));
  game.Do("wait 2");
  EXPECT_EQ(pressTwice("InventorySellPopup/ok"), "Item sold.");
  EXPECT_EQ(User().salary, sp + 2800);
  Screen().OpenDestory(SerialOf("Toller"));
  game.Do("wait 2");
  EXPECT_EQ(pressTwice("InventoryDestoryPopup/ok"), "");
  Wear("Tern", 3);
  Screen().OpenReapir(SerialOf("Tern"));
  game.Do("wait 2");
  EXPECT_EQ(pressTwice("InventoryRepairPopup/ok"), "Repair complete.");
  const int colours = User().xq_webitem.Find(1031)->item_count;
  ItemUse::Use(1031);
  game.Do("wait 2\npress colour[4]");
  EXPECT_EQ(pressTwice("Popup_ColorCodeName/ok"), "Your name color has been changed.");
  EXPECT_EQ(User().xq_webitem.Find(1031)->item_count, colours - 1);
}

// After an interruption, the replies arrive all at once. That of a box is of another type.
TEST_F(ItemCare, LateRepliesApplyToTheirOwnItems) {
  Screen().OpenDestory(SerialOf("Sunset Manta"));  // so that the box can contain it
  game.Do("wait 2\npress InventoryDestoryPopup/ok\nwait 20");
  const uint32_t items[] = {4202, 4624};
  std::vector<int> before, after;
  for (uint32_t item : items) before.push_back(User().xq_webitem.Find(item)->item_count - 1);
  game.servers.Break("game:dead");
  ItemUse::Use(items[0]);
  game.Do("wait 620");
  game.CloseMessage();
  ItemUse::Use(items[1]);
  game.Do("wait 60");
  game.EndFault("game");
  game.Do("wait 60");
  for (uint32_t item : items) after.push_back(User().xq_webitem.Find(item)->item_count);
  EXPECT_EQ(after, before);
}

TEST_F(ItemCare, OffersNoMoreItemsThanAreLeft) {
  ItemUse::Use(4204);
  UserInfo::MutableUser().xq_webitem.Find(4204)->item_count = 2;  // as after using some of them
  game.Do("wait 2\npress more\npress more\npress more");
  EXPECT_EQ(UIManager::GetOpen<Popup_ItemUse>()->CountText->text, "2");
}

TEST_F(ItemCare, ItemsUsedAsAMatchBeginsAreConsumed) {
  UserInfo::Room().isquick_match = true;
  const int keys = User().xq_webitem.Find(4204)->item_count;
  ItemUse::Use(4204);
  game.Do("wait 2\npress more\npress more\npress Popup_ItemUse/ok");
  GameNet::Instance()->TCP.Inject(Pack(DataLoadingStart{}));
  EXPECT_TRUE(game.Until([] { return LoadSceneManager::instance->isChanging; }));
  EXPECT_EQ(User().xq_webitem.Find(4204)->item_count, keys - 3);
  game.Do("wait 90");
  EXPECT_EQ(game.Message(), "") << "a message would cover the match";
}

TEST_F(ItemCare, AnUnansweredRequestDoesNotTakeTheNextReply) {
  const int anvil = SerialOf("Anvil"), light = SerialOf("Light Anvil");
  const auto sell = [&](int weapon) {
    Screen().OpenSell(weapon);
    return Says("wait 2\npress InventorySellPopup/ok\nwait 620");
  };
  game.servers.Break("sellitem:silent");
  EXPECT_EQ(sell(anvil), GetText(Texts::noAnswer));
  game.EndFault("sellitem");
  game.Do("press InventorySellPopup/Button[0]\nwait 20");
  EXPECT_EQ(sell(light), "Item sold.");
  EXPECT_TRUE(User().xq_item.Has(anvil));
  EXPECT_FALSE(User().xq_item.Has(light));

  const int coupons = User().xq_webitem.Find(4202)->item_count;
  game.servers.Break("setitemattribute:silent");
  ItemUse::Use(4202);
  EXPECT_EQ(Says("wait 620"), GetText(Texts::noAnswer));
  game.servers.Tell("veteran", BuyArmsAck{Purchase::Done, {.serial = 1, .timeleft = 7, .code = "A0111"}});
  game.Do("wait 20");
  EXPECT_EQ(User().xq_webitem.Find(4202)->item_count, coupons) << "that reply was for a purchase";
}

TEST_F(ItemCare, KnowsWhetherWornClothesCouldBeBoughtAgain) {
  game.Do("press costumes\nwait 2\npress prices\nexpect Popup_RepurchaseButton 3");
  const auto prices = UIManager::GetOpen<Popup_RepurchaseButton>();
  EXPECT_TRUE(prices->AvailableBuy());
  UserInfo::MutableUser().salary = 0;
  EXPECT_FALSE(prices->AvailableBuy());
  EXPECT_EQ(Says(), GetText(Texts::tooLittleSp));
}

TEST_F(ItemCare, UsesItems) {
  const auto count = [](uint32_t code) {
    const XQ_WEBITEM_DATA* item = User().xq_webitem.Find(code);
    return item ? item->item_count : 0;
  };
  const int cash = User().cash, sp = User().salary;
  game.Do("press items\nwait 2");
  EXPECT_EQ(Says("press Item_Inentory[\"500 CASH COUPON\"]/UseButton"), "Item used.\nYou received 500 CP.");
  EXPECT_EQ(User().cash, cash + 500);
  EXPECT_EQ(count(4202), 4);

  EXPECT_EQ((ItemUse::Use(1017), Says()), "You can't use this item here.") << "it always has its effect";

  UserInfo::MutableUser().xq_webitem.Find(4203)->item_count = 1;
  game.servers.Break("setitemattribute:refuse");
  ItemUse::Use(4203);
  EXPECT_EQ(Says(), "Couldn't use the item. Please try again.");
  game.EndFault("setitemattribute");
  ItemUse::Use(4203);
  EXPECT_EQ(Says(), "Item used.\nYou received 1,000 SP.");
  EXPECT_EQ(User().salary, sp + 1000);
  EXPECT_EQ(count(4203), 0);

  ItemUse::Use(4204);
  EXPECT_EQ(Says("wait 2\npress more\npress more\npress Popup_ItemUse/ok\nwait 20"), "Item used.");
  EXPECT_EQ(count(4204), 2);

  EXPECT_EQ((ItemUse::Use(4301), Says()), "Item used.");
  EXPECT_EQ(User().month_packages, std::vector<int>{252633}) << "the shop doesn't sell an active package";

  EXPECT_EQ((ItemUse::Use(4624), Says()), "Item used.\nYou received 3,000 SP.");
  EXPECT_EQ(User().salary, sp + 4000) << "the player owns everything that it can contain";
  Screen().OpenDestory(SerialOf("Sunset Manta"));
  game.Do("press InventoryDestoryPopup/ok\nwait 20");
  ItemUse::Use(4624);
  game.Do("expect Popup_RewardResultMessageUI/Button 3\npress Popup_RewardResultMessageUI/Button\nwait 20");
  EXPECT_TRUE(SerialOf("Sunset Manta"));
  EXPECT_EQ(count(4624), 3);

  EXPECT_EQ(
      Says("press Item_Inentory[\"NAME COLOR\"]/UseButton\nwait 2\npress colour[4]\npress Popup_ColorCodeName/ok"),
      "Your name color has been changed.");
  game.Do("press Item_Inentory[\"NAME CHANGE\"]/UseButton\nwait 2\ntype inputfield Storm\npress check\nwait 20");
  EXPECT_EQ(Says("press ConfitmButton"), "Your nickname has been changed.");
  SignInAgain();
  EXPECT_EQ(User().nick, "Storm");
  EXPECT_TRUE(game.Until([] { return User().color_codename == "4"; }));
  EXPECT_EQ(count(1031), 4);
  EXPECT_EQ(count(4204), 2);
}
