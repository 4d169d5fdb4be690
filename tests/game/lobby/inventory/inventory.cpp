#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/user_info.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/inventory/inventory_ui.h"
#include "game/lobby/inventory/lists.h"
#include "game/lobby/possessions/equipment.h"
#include "game/match/characters/character.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/weapons/inventory.h"
#include "game/start/home/lobby_main_ui.h"
#include "messages/account.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "messages/possessions.h"
#include "messages/rooms.h"
#include "messages/shop.h"
#include "messages/sign_in.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

using UserInfo::User;

namespace {
std::string Armed(size_t set, XQ_WARE::Slot slot) {
  const XQ_ITEM* weapon = User().xq_item.Find(User().xq_ware[set].iware[slot]);
  return weapon ? Possession::Of(*weapon).Name() : "";
}
std::vector<std::string> Worn() {
  std::vector<std::string> names;
  for (const XQ_ITEM& item : User().MainCharacter()->character_equip_item) names.push_back(Possession::Of(item).Name());
  return names;
}
std::string Card(const char* name) { return std::string("press Item_Inentory[\"") + name + "\"]"; }
}  // namespace

TEST(Inventory, SavesTheChosenEquipment) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press inventory\nexpect InventoryUI 3\npress set_after\npress WeaponTab/Button[3]\nwait 2");
  game.Do(Card("ANVIL") + "\npress costumes\nwait 2\n" + Card("BANDANA") + "\n" + Card("HARBOR BERET"));
  game.Do("press characters\nwait 2\n" + Card("DELTA") + "\npress exitBtn\nwait 60\nexpect Lobby_MainUI 3");
  game.ReturnToTitle();
  game.EnterLobby("veteran");
  EXPECT_EQ(User().weaponType, 1);
  EXPECT_EQ(Armed(1, XQ_WARE::Main), "Anvil");
  EXPECT_EQ(Armed(0, XQ_WARE::Main), "Old Breaker");
  EXPECT_EQ(Possession::Of(*User().MainCharacter()).Name(), "DELTA");
  UserInfo::MutableUser().fg_usn = User().xq_character[0].ig_usn;
  EXPECT_EQ(Worn(),
            (std::vector<std::string>{"Plate Vest", "Thigh Holster", "Combat Boots", "Shoulder Radio", "Bandana"}));
}

TEST(Inventory, ListsWornClothesFirst) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press inventory\nexpect InventoryUI 3\npress costumes\nwait 2\n" + Card("BANDANA"));
  std::vector<std::string> names;
  for (const Possession& one : Lists::Costumes(equipType::None)) names.push_back(one.Name());
  names.resize(Worn().size());
  EXPECT_EQ(names, (std::vector<std::string>{"Harbor Beret", "Plate Vest", "Thigh Holster", "Combat Boots",
                                             "Shoulder Radio", "Bandana"}));
}

// "Receive all" continues after the player has left the mailbox, and a purchase may be confirmed after its timeout.
TEST(Inventory, ListsWeaponsThatArriveMeanwhile) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press inventory\nexpect InventoryUI 3");
  game.servers.Tell("recruit", RewardItemNotice{RewardItemNotice::Weapon{permanentDays, "A0180", 77}});
  game.Do("expect Item_Inentory[\"SKUA\"] 1");
  game.servers.Tell("recruit", BuyArmsAck{Purchase::Done, {.serial = 78, .timeleft = 7, .code = "A0181"}});
  game.Do("expect Item_Inentory[\"SKUA DRUM\"] 1");
}

TEST(Inventory, ATapUnequipsAWeaponAndAnotherEquipsItAgain) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press inventory\nexpect InventoryUI 3\n" + Card("OLD BREAKER"));
  EXPECT_EQ(Armed(0, XQ_WARE::Main), "");
  game.Do(Card("OLD BREAKER"));
  EXPECT_EQ(Armed(0, XQ_WARE::Main), "Old Breaker");
}

// The connection may break before the inventory is closed.
TEST(Inventory, SavesTheEquipmentAtOnce) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press inventory\nexpect InventoryUI 3\n" + Card("OLD LONGSHORE") + "\npress set_after\nwait 2");
  game.servers.Change("recruit", [](const servers::Account& account) {
    const XQ_ITEM* weapon = account.FindItem(account.wares.wares.at(0).iware[XQ_WARE::Main]);
    EXPECT_EQ(weapon ? Possession::Of(*weapon).Name() : "", "Old Longshore");
    EXPECT_EQ(account.wareInUse, 1);
  });
}

TEST(Inventory, ShowsNamesWithoutUnderscores) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press inventory\nexpect InventoryUI 3\npress WeaponTab/Button[6]\nwait 2");
  for (const std::string& step :  // the weapon set, the details, the question
       {Card("SHEEP M67 GRENADE"), Card("DEATH SKULL M67 GRENADE") + "/view", std::string("press dismantle")}) {
    game.Do(step + "\nwait 20");
    EXPECT_EQ(Console::Run("tree").find("M67_"), std::string::npos) << step;
  }
}

TEST(Inventory, LeadsToTheMatchingShopPage) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press inventory\nexpect InventoryUI 3");
  const std::pair<const char*, const char*> lists[] = {
      {"WeaponTab/Button[3]", "Anvil"},
      {"costumes\npress CostumeSubTab/Button[6]", "Rubber Boots"},
      {"costumes\npress CostumeSubTab/Button[9]", "Diver Helmet"},
      {"InventoryUI/characters\npress CharaxterSubTab/Button[2]", "SDU"},
      {"InventoryUI/items", "Double Up"}};
  for (auto [list, sold] : lists) {
    game.Do(fmt::format("press {}\nwait 2\npress InventoryUI/to_shop\nexpect LobbyShopUI 3\nwait 20", list));
    EXPECT_TRUE(game.ShowsText(sold)) << list;
    game.Do("press exitBtn\nwait 40");
  }
}

TEST(Inventory, LooksTheSameAfterAVisitToTheShop) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press inventory\nexpect InventoryUI 3\npress set_after\npress more_sp\nexpect LobbyShopUI 3\nwait 20");
  game.Do("press menu\nwait 20\npress to_inventory\nwait 60");
  EXPECT_EQ(LobbyCharacter::Instance()->CharacterPage(), LobbyCharacter::Page::Weapons);
  game.Do("press exitBtn\nwait 60");
  EXPECT_EQ(User().weaponType, 1);
  game.Do("press shop\nexpect LobbyShopUI 3\nwait 20\npress menu\nwait 20\npress to_inventory\nwait 60");
  EXPECT_EQ(LobbyCharacter::Instance()->CharacterPage(), LobbyCharacter::Page::Weapons);
}

TEST(Inventory, BuyingACharacterKeepsTheClothes) {
  OnlineGame game;
  game.servers.Change("recruit", [](servers::Account& account) { account.AddItem("B2003"); });
  game.EnterLobby("recruit");
  game.Do("press inventory\nexpect InventoryUI 3\npress costumes\nwait 2\n" + Card("HARBOR BERET"));
  const auto worn = Worn();
  EXPECT_EQ(worn.back(), "Harbor Beret");
  game.Do("press more_sp\nexpect LobbyShopUI 3\nwait 20\npress LobbyShopUI/characters\nwait 20");
  game.Do("press CharacterItemObj[\"DELTA\"]/buy\nwait 20\npress Popup_Info/buy\nwait 20");
  game.CloseMessage();
  EXPECT_EQ(User().xq_character.size(), 2u);
  EXPECT_EQ(Worn(), worn);

  const CharacterDataInDbNotice late{User().xq_character};  // as after a timeout, when the player has gone on
  game.Do("press exitBtn\nwait 40\npress costumes\nwait 2\n" + Card("HARBOR BERET"));
  game.servers.Tell("recruit", late);
  game.Do("wait 2");
  EXPECT_NE(Worn(), worn);
}

TEST(Inventory, IsOnlyLimitedToSniperRiflesInTheirRooms) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 30\npress Lobby_WaitingRoomUI/create");
  game.Do("press modes[3]\npress Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 5");
  game.Do("press Lobby_EnterRoomUI/inventory\nexpect InventoryUI 3");
  EXPECT_TRUE(UIManager::GetUI<InventoryUI>(false)->Lock[1]->IsActive());
  game.ReturnToTitle();  // without closing the inventory
  game.EnterLobby("veteran");
  game.Do("press inventory\nexpect InventoryUI 3");
  EXPECT_FALSE(UIManager::GetUI<InventoryUI>(false)->Lock[1]->IsActive());
}

TEST(Inventory, FollowsTheModeOfItsRoom) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 8});
  game.Do("press rooms\nexpect WaitingRoomOBJ 5\nwait 30\npress WaitingRoomOBJ\npress join");
  game.Do("expect Lobby_EnterRoomUI/inventory 5\nwait 30\npress Lobby_EnterRoomUI/inventory\nexpect InventoryUI 3");
  using enum EGameModeType;
  for (auto [mode, armed] : {std::pair(MODETYPE_SNIPER, ""), {MODETYPE_SINGLE, "Breaker"}}) {
    game.servers.Ask("ann", ChangeGameTypeReq{mode});
    game.Do("wait 5");
    EXPECT_EQ(UIManager::GetUI<InventoryUI>(false)->Lock[1]->IsActive(), mode == MODETYPE_SNIPER);
    game.Do("press set_after\n" + Card("BREAKER"));
    if (!game.Message().empty()) game.CloseMessage();
    EXPECT_EQ(Armed(1, XQ_WARE::Main), armed);
    game.Do("press set_before");
  }
}

TEST(Inventory, OthersSeeTheChosenEquipmentInAMatch) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press inventory\nexpect InventoryUI 3\npress WeaponTab/Button[3]\nwait 2\n" + Card("ANVIL") +
          "\npress costumes\nwait 2\n" + Card("CROW MASK"));
  game.Do("press exitBtn\nwait 60\npress rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 3");
  game.Do("press Lobby_WaitingRoomUI/create\npress Popup_CreateRoomUI/create\nexpect startButton 5");
  game.servers.Ask("ann", GetDbDataReq{"ann", PlatformType::VARNID});
  game.Do("wait 2");
  int32_t sniper = 0;
  std::vector<XQ_WARE> sets;
  for (const Packet& packet : game.servers.TakeReceived("ann")) {
    if (packet.id == WareDataInDbNotice::id) sets = Unpack<WareDataInDbNotice>(packet.payload).wares;
    if (packet.id == ItemDataInDbNotice::id) sniper = Unpack<ItemDataInDbNotice>(packet.payload).items.back().iasn;
  }
  sets.at(0).iware[XQ_WARE::Main] = sniper;
  game.servers.Ask("ann", SaveWareDataInDbReq{sets});
  game.servers.Ask("ann", EnterRoomReq{"", 1});
  game.servers.Ask("ann", GameReadyReq{StatusType::Ready});
  game.Do("wait 70\npress startButton");
  game.servers.SendInMatch("ann", EnterReq{});
  ASSERT_TRUE(game.Until([] { return InGameSend::ReadyToSend; }, 30));

  std::map<std::string, std::string> weapons;
  for (auto& [id, member] : UserInfo::Room().room_userdata)
    weapons[member.nickname] = Character::Find(id)->Inven->CurrentWeapon->OriginName;
  EXPECT_EQ(weapons, (std::map<std::string, std::string>{{"Veteran", "Anvil"}, {"ann", "Old Longshore"}}));
  std::vector<int32_t> worn;
  for (const Packet& packet : game.servers.TakeReceived("ann"))
    if (packet.id == UserDbInfoNotice::id)
      if (const auto member = Unpack<UserDbInfoNotice>(packet.payload).member; member.nickname == "Veteran")
        worn.assign(member.character_equip_itemcode.begin(), member.character_equip_itemcode.end());
  EXPECT_TRUE(std::count(worn.begin(), worn.end(),
                         CSVManager::Instance().GetIntItem(CSVList::Equipitems, "NAME", "Crow Mask", "CID")));
}
