#include <gtest/gtest.h>

#include "game/data/user_info.h"
#include "game/inventory/equipment.h"
#include "game/inventory/inventory_ui.h"
#include "game/inventory/texts.h"
#include "game/lobby/lobby_main_ui.h"
#include "online_game.h"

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

TEST(Inventory, WhatIsChosenIsThereTomorrow) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.Do("press inventory\nexpect InventoryUI 3\npress set_after");
  game.Do(Card("ANVIL") + "\npress costumes\nwait 2\n" + Card("BANDANA") + "\n" + Card("HARBOR BERET"));
  game.Do("press characters\nwait 2\n" + Card("DELTA") + "\npress exitBtn\nwait 60\nexpect Lobby_MainUI 3");
  game.ReturnToTitle();
  game.EnterLobby("veteran");
  EXPECT_EQ(Armed(1, XQ_WARE::Main), "Anvil");
  EXPECT_EQ(Armed(0, XQ_WARE::Main), "Old Breaker");
  EXPECT_EQ(Possession::Of(*User().MainCharacter()).Name(), "DELTA");
  User().fg_usn = User().xq_character[0].ig_usn;
  EXPECT_EQ(Worn(),
            (std::vector<std::string>{"Plate Vest", "Thigh Holster", "Combat Boots", "Shoulder Radio", "Bandana"}));
}
