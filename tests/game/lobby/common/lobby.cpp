#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "engine/input/devices.h"
#include "game/common/data/calendar.h"
#include "game/common/data/sort_lobby_ui_item.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/channels/channel_names.h"
#include "game/lobby/common/lobby_character.h"
#include "game/lobby/common/lobby_clothes.h"
#include "game/lobby/common/lobby_top_ui.h"
#include "game/lobby/common/rank_name.h"
#include "game/lobby/common/result_popups.h"
#include "game/lobby/common/screens.h"
#include "game/lobby/common/texts.h"
#include "game/lobby/inventory/unusable.h"
#include "game/lobby/tutorial/tutorial_manager.h"
#include "game/match/characters/character.h"
#include "game/match/characters/equip_manager.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/pooling/pooling_manager.h"
#include "game/start/home/lobby_main_ui.h"
#include "messages/account.h"
#include "messages/bills.h"
#include "messages/channels.h"
#include "messages/clans.h"
#include "messages/friends.h"
#include "messages/possessions.h"
#include "messages/rooms.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

struct LoadingUI;
struct Lobby_EnterRoomUI;
struct Popup_Clan_Invite;

static std::string OpenedScreens() {
  std::string all;
  for (const ScreenName& screen : UIManager::nowUI) all += (all.empty() ? "" : " ") + screen.text;
  return all;
}

TEST(LobbyHome, BackLeadsThroughTheOpenedScreens) {
  OnlineGame game;
  game.EnterLobby("veteran");
  const struct {
    const char* press;  // empty = the back key
    std::string way;
  } steps[] = {
      {"inventory", "Lobby_MainUI InventoryUI"},
      {"more_cash", "Lobby_MainUI InventoryUI LobbyShopUI"},              // the shop opens over the inventory
      {"menu\nwait 20\npress to_inventory", "Lobby_MainUI InventoryUI"},  // which was below the shop
      {"more_cash", "Lobby_MainUI InventoryUI LobbyShopUI"},
      {"", "Lobby_MainUI InventoryUI"},
      {"menu\nwait 20\npress friends", "Lobby_MainUI LobbyFriendsUI"},  // replaces the inventory
      {"menu\nwait 20\npress ranking", "Lobby_MainUI RankingUI"},
      {"", "Lobby_MainUI"},
      {"event", "Lobby_MainUI Lobby_EventPageUI"},
      {"supply_box\nwait 60\npress buy_coins", "Lobby_MainUI Lobby_EventPageUI LobbyShopUI"},
      {"menu\nwait 20\npress to_event", "Lobby_MainUI Lobby_EventPageUI"},  // which was below the shop
      {"exitBtn", "Lobby_MainUI"},
      {"menu\nwait 20\npress settings\nwait 20\npress menu\nwait 20\npress mail", "Lobby_MainUI LobbyMailUI"},
      {"", "Lobby_MainUI"},
      {"rooms\nexpect filter 5\npress filter\nwait 20\npress menu\nwait 20\npress settings",
       "Lobby_MainUI Lobby_WaitingRoomUI Lobby_OptionUI"},
      {"", "Lobby_MainUI Lobby_WaitingRoomUI"},  // the filter below stays open
      {"", "Lobby_MainUI Lobby_WaitingRoomUI"},  // until the room list is visible again
      {"", "Lobby_MainUI"},
      {"card", "Lobby_MainUI"},  // a popup, which closes first
      {"", "Lobby_MainUI"},
  };
  for (auto& [press, way] : steps) {
    game.Do(*press ? std::string("press ") + press : "key back");
    game.Do("wait 60");
    EXPECT_EQ(OpenedScreens(), way) << press;
    EXPECT_TRUE(UIManager::IsOpen(UIManager::nowUI.back())) << press;
    EXPECT_EQ(UIManager::GetUI<LobbyTopUI>(false)->propertyBox->IsActive(),
              FindLobbyScreen(UIManager::nowUI.back())->money)
        << press;
    EXPECT_FALSE(UIManager::IsOpen<Popup_LoadingUI>()) << press;
  }
  game.Do("press inventory");
  EXPECT_NE(Console::Run("press event"), "ok") << "the inventory opens with a delay";
  game.Do("wait 30\nkey back\nwait 30\nkey back\nwait 5");
  EXPECT_EQ(game.Message(), GetText(Texts::wantToQuit)) << "on the home screen the back key asks whether to quit";
}

// The inventory opens 0.2 s after its button was pressed.
TEST(LobbyHome, OpensOneOfTwoScreensChosenAtTheSameTime) {
  OnlineGame game;
  game.EnterLobby("veteran");
  for (int frames = 10; frames < 15; ++frames) {
    SCOPED_TRACE(frames);
    game.Do("press menu\nwait 20\npress ranking\nwait 30\npress menu\nwait 20\npress to_inventory\nwait " +
            std::to_string(frames));
    Console::Run("press settings");  // the menu closes when the inventory opens
    game.Do("wait 60");
    EXPECT_EQ(UIManager::nowUI.size(), 2u) << OpenedScreens();
    EXPECT_FALSE(UIManager::IsOpen<Popup_LoadingUI>());
  }
}

TEST(LobbyHome, EveryScreenOpensAgainAfterATimeout) {
  OnlineGame game;
  game.EnterLobby("veteran");
  const std::string menu = "menu\nwait 20\npress ";
  const std::pair<std::string, std::string> screens[] = {
      {"shop", "LobbyShopUI"},          {"inventory", "InventoryUI"},
      {"event", "Lobby_EventPageUI"},   {"battle_pass", "Lobby_BattlePass"},
      {"rooms", "Lobby_WaitingRoomUI"}, {"letters", "LobbyMailUI"},
      {"card", "Popup_UserProfileUI"},  {"server", "ServerSelectUI"},
      {"channel", "ChannelSelectUI"},   {menu + "friends", "LobbyFriendsUI"},
      {menu + "clan", "LobbyClanUI"},   {menu + "ranking", "RankingUI"},
      {menu + "emblems", "EmbleUI"},    {menu + "settings", "Lobby_OptionUI"}};
  for (auto& [way, screen] : screens) {
    const auto isOpen = [&, &screen = screen] { return Console::Run("expect " + screen + " 0") == "ok"; };
    game.Do("expect quick_match 3\nwait 20");
    game.servers.Break("game:silent");
    game.Do("press " + way + "\nwait 30");
    EXPECT_TRUE(
        game.Until([&] { return !UIManager::IsOpen<Popup_LoadingUI>() && (isOpen() || !game.Message().empty()); }, 40))
        << screen << ": no message";
    game.EndFault("game:silent");
    for (int i = 0; i < 2 && Console::Run("expect quick_match 1") != "ok"; ++i) game.Do("key back\nwait 30");
    game.Do("expect quick_match 3\nwait 20\npress " + way + "\nexpect " + screen + " 5\nwait 20\nkey back");
  }
}

TEST(LobbyHome, ALateListOnlyOpensIfThePlayerStaysAtHome) {
  const struct {
    const char *button, *then, *screens;
  } cases[] = {{"rooms", "press menu\nwait 20\npress settings", "Lobby_MainUI Lobby_OptionUI"},
               {"server", "press menu\nwait 20\npress settings", "Lobby_MainUI Lobby_OptionUI"},
               {"channel", "press menu\nwait 20\npress settings", "Lobby_MainUI Lobby_OptionUI"},
               {"rooms", "key enter", "Lobby_MainUI"},  // opens the chat
               {"rooms", "press menu", "Lobby_MainUI"},
               {"rooms", "wait 1", "Lobby_MainUI Lobby_WaitingRoomUI"}};
  for (auto& [button, then, screens] : cases) {
    OnlineGame game;
    game.EnterLobby("veteran");
    game.servers.Break("game:dead");
    game.Do(std::string("press ") + button);
    EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
    game.CloseMessage();
    game.Do(std::string(then) + "\nwait 20");
    game.EndFault("game");
    game.Do("wait 60");
    EXPECT_EQ(OpenedScreens(), screens) << button << ", " << then;
  }
}

TEST(LobbyHome, AListThatNeverCameDoesNotOpenLater) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Break("platform_battlepass_info:silent");
  game.Do("press battle_pass");
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
  game.CloseMessage();
  game.EndFault("platform_battlepass_info");
  game.Do("wait 20");
  game.servers.SkipDays(1);
  Calendar::Set(Calendar::Now() + 24 * 60 * 60);
  game.Do("wait 100");
  EXPECT_EQ(OpenedScreens(), "Lobby_MainUI") << "the new day's list";
}

TEST(LobbyHome, AScreenChosenAgainRightAfterATimeoutOpens) {
  OnlineGame game;
  game.EnterLobby("veteran");
  for (const char* fault : {"platform_mail_info:silent", "user_profile_check:slow"})
    ASSERT_TRUE(game.servers.Break(fault));
  game.Do("press letters");
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }));
  game.CloseMessage();
  game.servers.Break("platform_mail_info:slow");
  game.Do("wait 5\npress letters\nexpect LobbyMailUI 5");
}

TEST(LobbyHome, ShowsThePlayerAndTheCharacter) {
  OnlineGame game;
  game.EnterLobby("veteran");
  auto home = UIManager::GetUI<Lobby_MainUI>(false);
  EXPECT_EQ(home->PlayerName->text, "Veteran");
  EXPECT_TRUE(game.Until([] { return UIManager::GetUI<LobbyTopUI>(false)->menuAlarm->IsActive(); }))
      << "a friend request";
  TLanguageManager::ChangeLanguage(TLanguageManager::Language::Thai);
  EXPECT_EQ(home->ExpUI->TextLevel->text, GetText(Texts::level) + " 34");
  EXPECT_EQ(home->ChannelText->text, MyChannelName());
  const auto character = LobbyCharacter::Instance();
  ASSERT_TRUE(character->characterObj);
  EXPECT_TRUE(character->characterObj->IsShown());
  Devices::MouseTo({480, 270});
  game.Do("wait 2\nkey mouseleft down\nwait 2");
  Devices::MouseTo({525, 270});
  game.Do("wait 2");
  EXPECT_NEAR(character->characterObj->Angles().y, 90, 3) << "turns with the pointer, a degree for each unit";
  game.Do("key mouseleft up\nwait 10");
  const float returning = character->characterObj->Angles().y;
  game.Do("key mouseleft down\nwait 2\nkey mouseleft up");
  EXPECT_NEAR(character->characterObj->Angles().y, returning, 8) << "doesn't jump if it is touched again";
  game.Do("wait 300");
  EXPECT_NEAR(character->characterObj->Angles().y, 180, 8);
}

TEST(LobbyHome, AddsTheMatchRewardOnceAllPopupsAreClosed) {
  OnlineGame game;
  game.servers.Change("recruit", [](servers::Account& account) { account.characters.characters[0].exp = 3498; });
  game.EnterLobby("recruit");
  const auto money = [] { return UIManager::GetUI<LobbyTopUI>(true)->uiGold->text; };
  const std::string before = money();
  game.servers.Ask("ann", EnterChannelReq{UserInfo::User().my_channel});
  game.servers.Ask("ann", SearchInServerReq{});
  game.Do("press quick_match\nexpect InGameUI 30\nwait 60");
  game.servers.EndMatch(UserInfo::Room().room_id);
  game.Do("expect ResultUI/exit 30");
  game.servers.Tell("recruit", EntireMsgNotice{"The servers restart at noon."});
  game.Do("press ResultUI/exit");
  EXPECT_TRUE(game.Until([] { return UIManager::IsOpen<Lobby_MainUI>() && !UIManager::IsOpen<LoadingUI>(); }, 30));
  EXPECT_TRUE(UIManager::IsOpen<Popup_RankUPUI>()) << "the home screen isn't visible before";
  EXPECT_FALSE(UIManager::IsOpen<Popup_NoticeText>()) << "nor could an announcement be read";
  game.Do("expect Popup_NoticeText 1");
  game.Do("wait 60\npress Popup_RankUPUI/Button\nexpect Popup_Emblem_TItle_RewardUI/Button 30\nwait 60");
  EXPECT_EQ(money(), before) << "the emblem popup is still open";
  game.Do("press Popup_Emblem_TItle_RewardUI/Button\nwait 120");
  EXPECT_EQ(money(), UIBase::GetMoneyToString(UserInfo::User().salary));
  EXPECT_NE(money(), before);
}

// For example, players may found a clan between two matches, before the home screen has shown the reward.
TEST(LobbyHome, ShowsNoDebtIfTheMatchRewardIsSpentFirst) {
  OnlineGame game;
  game.EnterLobby("recruit");
  UserInfo::MutableUser().earnedSp = 300;
  game.servers.Tell("recruit", GetSalaryNotice{100});
  game.Do("wait 2");
  EXPECT_EQ(UIManager::GetUI<LobbyTopUI>(true)->uiGold->text, "0");
}

TEST(LobbyHome, ShowsWhatArrivedWhileItWasLoading) {
  OnlineGame game;
  game.servers.Change("veteran", [](servers::Account& account) { account.clan = {}; });
  game.SignIn("veteran");
  game.Start();
  EXPECT_TRUE(game.Until([] { return LoadSceneManager::instance->isChanging; }));
  game.servers.Tell("veteran", ClanInviteAck{});
  game.servers.Tell("veteran", EntireMsgNotice{"The servers restart at noon."});
  game.servers.Tell("veteran", PlatformBuyPackageItemNotice{4301});
  EXPECT_TRUE(game.Until([&] { return game.Message() == GetText(Texts::bought); })) << "the package is opened";
  game.CloseMessage();
  EXPECT_TRUE(game.Until([] { return UIManager::IsOpen<Lobby_MainUI>() && !UIManager::IsOpen<LoadingUI>(); }));
  EXPECT_TRUE(UIManager::IsOpen<Popup_Clan_Invite>());
  EXPECT_NE(Console::Run("press shop"), "ok") << "the popup covers it";
  game.Do("expect Popup_NoticeText 0");  // but not the announcement
}

TEST(LobbyHome, KeepsAnnouncementsAbovePopupsThatOpenLater) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Tell("veteran", EntireMsgNotice{"The servers restart at noon."});
  game.Do("expect Popup_NoticeText 1\npress create\nwait 2");
  EXPECT_NE(Console::Run("press shop"), "ok") << "the popup covers it";
  game.Do("expect Popup_NoticeText 0");
}

TEST(LobbyHome, ShowsNoticesInTheSizeOfOtherTexts) {
  OnlineGame game({.size = {2400, 1080}});
  game.EnterLobby("veteran");
  auto bar = UIManager::GetUI<LobbyTopUI>(false);
  bar->CreateNoticeObject("The servers restart at noon.", false);
  EXPECT_EQ(UIManager::GetUI<Popup_NoticeText>(false)->noticeText->text, "The servers restart at noon.");
  const glm::vec3 scale = UIManager::GetUI<Popup_NoticeText>(false)->object().WorldScale();
  EXPECT_LT(glm::distance(scale, bar->object().WorldScale()), 1e-4f);
}

TEST(LobbyHome, ShowsAnotherCharacterOnTheProfileCard) {
  OnlineGame game;
  game.EnterLobby("veteran");
  const auto character = LobbyCharacter::Instance();
  using Page = LobbyCharacter::Page;
  character->SpawnProfile("EID", "A0110", {"B2001"});
  character->CharacterObjSetting(Page::Profile, false);
  EXPECT_TRUE(character->profileCharObj->IsShown());
  EXPECT_FALSE(character->characterObj->IsShown());
  EXPECT_EQ(character->profileCharObj->Layer(), int(Layer::UI)) << "the yard's camera must not see it";
  character->SpawnProfile("NOBODY", "", {});
  character->DestroyProfileObj();
  EXPECT_TRUE(character->characterObj->IsShown());
  EXPECT_EQ(character->characterObj->Position(), glm::vec3(0));
  LoadSceneManager::instance->LoadScene(eSceneType::ffa_RepairCenter);
  character->SpawnProfile("EID", "", {});  // the profile arrived just as the match began to load
  game.Do("wait 5");
}

TEST(LobbyHome, StartsTheTutorialsPracticeMatch) {
  OnlineGame game;
  game.EnterLobby("veteran");
  Tutorial::tutorial_Type = Tutorial::Tutorial_Type::Ingame;
  UIManager::ShowUI<Tutorial_Manager>()->OnClick_GotoTutorialRractice();
  EXPECT_TRUE(game.Until([] { return Util::IsIngame(); })) << "through the room list and a room of its own";
  EXPECT_EQ(UserInfo::Room().room_type, EGameModeType::MODETYPE_TUTORIAL);

  ASSERT_TRUE(game.Until([] { return InGameSend::ReadyToSend; }));
  Tutorial::tutorial_Type = Tutorial::Tutorial_Type::Ingame2;
  std::vector<Ref<Character>> targets = PoolingManager::Character.GetList();
  std::erase_if(targets, [](auto& one) { return !one->IsDummy; });
  ASSERT_GE(targets.size(), 4u);
  for (size_t i = 0; i < 4; ++i) {
    EXPECT_EQ(Tutorial::tutorial_Type, i < 3 ? Tutorial::Tutorial_Type::Ingame2 : Tutorial::Tutorial_Type::EndTutorial);
    targets[i]->Damage({.hp = 1000, .shooter = Character::MyPlayer});
    game.Do("wait 2");
  }
  EXPECT_EQ(Tutorial::tutorial_Type, Tutorial::Tutorial_Type::EndTutorial) << "another target changes nothing";
}

TEST(LobbyHome, TutorialEndsWithItsLastStage) {
  OnlineGame game;
  game.EnterLobby("veteran");
  Tutorial::tutorial_Type = Tutorial::Tutorial_Type::Ingame2;
  for (int i = 0; i < 4; ++i) Tutorial::ServerPacketNextStage();
  EXPECT_EQ(Tutorial::tutorial_Type, Tutorial::Tutorial_Type::Release);
}

TEST(LobbyHome, RemovesMissingItemsFromTheEquipment) {
  OnlineGame game;
  game.EnterLobby("veteran");
  LobbyUserData& user = UserInfo::MutableUser();
  auto begin = [&](size_t sets, bool extraSets) {
    user.xq_item.Clear();
    user.xq_item[5] = {.iasn = 5, .itemcode = "A0110", .duration = 0};
    user.xq_item[6] = {.iasn = 6, .itemcode = "B2001"};
    user.xq_webitem.Clear();
    if (extraSets) user.xq_webitem[1017] = {.item_code = 1017};
    user.xq_ware.assign(sets, {});
    user.weaponType = int(sets) - 1;
    user.xq_ware[0].iware[0] = 5;
    user.xq_ware[0].iware[5] = 77;
    user.xq_ware[0].iware[10] = 6;
    user.xq_character[0].equip_status = {6, 77, (int64_t(9) << 32) + 6};
  };
  const struct {
    size_t sets;
    bool owned;
    size_t after;
  } cases[] = {{2, false, 2}, {2, true, 4}, {3, false, 2}, {3, true, 4}, {4, false, 2}, {1, false, 1}};
  for (auto [sets, owned, after] : cases) {
    begin(sets, owned);
    RemoveTimeleftZeroItem();
    EXPECT_EQ(user.xq_ware.size(), after) << sets << owned;
    EXPECT_LT(user.weaponType, int(after)) << sets << owned << ": the selected set must exist";
    EXPECT_EQ(user.xq_ware.back().iware[10], after == 2 ? 0 : 6)
        << sets << owned << ": later sets share the grenades of the first";
  }
  EXPECT_EQ(user.xq_ware[0].iware[0], 5);
  EXPECT_EQ(user.xq_ware[0].iware[5], 0);
  const auto& worn = user.xq_character[0].equip_status;
  EXPECT_EQ(std::vector(worn.begin(), worn.begin() + 3), (std::vector<int64_t>{6, 0, (int64_t(9) << 32) + 6}));
  WeaponDurationCheck();
  EXPECT_EQ(user.xq_ware[0].iware[0], 0) << "worn out";

  begin(3, false);
  user.xq_item.Clear();
  RemoveTimeleftZeroItem();
  EXPECT_EQ(user.xq_character[0].equip_status[1], 77) << "an item list that hasn't arrived removes nothing";
  EXPECT_EQ(user.xq_ware[0].iware[5], 77);
}

TEST(LobbyHome, RemovesRentedWeaponSetsWhenTheyExpire) {
  OnlineGame game;
  game.EnterLobby("veteran");
  UserInfo::MutableUser().xq_ware.resize(4);
  UserInfo::MutableUser().weaponType = UserInfo::MutableUser().nowViewWeaponType = 3;
  SetLobbyWeapon();
  const Ref<Equip3> character = LobbyCharacter::Instance()->characterObj->Get<Equip3>();
  EXPECT_FALSE(character->_Weapon);
  game.servers.Tell("veteran", ExpirationOfTermItemCodeNotice{{1017}});
  game.Do("wait 2");
  EXPECT_EQ(UserInfo::User().xq_ware.size(), 2u);
  EXPECT_EQ(UserInfo::User().weaponType, 0);
  EXPECT_TRUE(character->_Weapon) << "from the first set";

  SetLobbyWeapon("");
  game.servers.Tell("veteran", ExpirationOfTermItemCodeNotice{{1034}});
  game.Do("wait 2");
  EXPECT_FALSE(character->_Weapon) << "other items don't end trying on a weapon";

  UserInfo::MutableUser().xq_webitem[1017] = {1017, 1, 1};
  game.Do("press inventory\nexpect InventoryUI 3\npress set_before\nwait 2");
  game.servers.Tell("veteran", ExpirationOfTermItemCodeNotice{{1017}});
  game.Do("wait 2\npress exitBtn\nwait 60");
  EXPECT_EQ(UserInfo::User().weaponType, 0) << "expired while the inventory showed the last set";
}

TEST(LobbyHome, SortsWeaponsAndClothesByKind) {
  const std::tuple<int, int, weaponType> weapons[] = {
      {114, 0, weaponType::AssaultRifle},   {113, 0, weaponType::AssaultRifle}, {113, 1, weaponType::SecondaryWeapon},
      {113, 2, weaponType::None},           {120, 0, weaponType::MachineGun},   {117, 0, weaponType::SniperRifle},
      {122, 3, weaponType::ThrowingWeapon}, {118, 0, weaponType::None}};
  for (auto [group, slot, type] : weapons)
    EXPECT_EQ(Sort_LobbyUIItem::GetWeaponType(group, slot), type) << group << " " << slot;
  const std::pair<int, equipType> clothes[] = {{1, equipType::Head},   {2, equipType::None},    {212, equipType::Head},
                                               {213, equipType::Face}, {124, equipType::Chest}, {18, equipType::None},
                                               {19, equipType::Arm},   {256, equipType::None},  {27, equipType::Foot},
                                               {82, equipType::Suit},  {-5, equipType::None}};
  for (auto [part, type] : clothes) EXPECT_EQ(Sort_LobbyUIItem::GetEquitType(part), type) << part;
}

TEST(LobbyHome, MatchResultsAppearOneAfterTheOther) {
  OnlineGame game;
  game.EnterLobby("veteran");
  UIManager::OpenUI(ScreenOf<Lobby_EnterRoomUI>());
  ResultSetting_Rank(4, 5);
  ResultSetting_SupplyKey(5);
  EXPECT_EQ(UIManager::GetUI<Popup_RankUPUI>(false)->afterText->text, RankName(5));
  EXPECT_FALSE(UIManager::IsOpen<Popup_SupplyKeyAcquisition>());
  game.Do("expect Popup_RankUPUI/Button 1\npress Popup_RankUPUI/Button\nexpect Popup_SupplyKeyAcquisition 1");
  EXPECT_TRUE(game.ShowsText(GetText(Texts::supplyKey) + " x5"));

  ResultSetting_Rank(5, 6);
  game.Do("key back\nexpect Popup_RankUPUI 1");
}

TEST(LobbyHome, ShowsKeysEarnedInAQuickMatch) {
  OnlineGame game;
  game.EnterLobby("veteran");
  const RewardItemNotice keys{RewardItemNotice::SupplyKeys{1}};
  game.servers.Tell("veteran", MessengerExAcceptFriendReq{"ann"});
  game.Do("expect Popup_Friend_Invite 2");
  game.servers.Tell("veteran", keys);
  game.Do("expect Popup_SupplyKeyAcquisition/Button 2\npress Popup_SupplyKeyAcquisition/Button\nwait 20\nkey back");
  for (bool isInRoom : {false, true}) {
    if (isInRoom) UIManager::OpenUI(ScreenOf<Lobby_EnterRoomUI>());
    game.Do(isInRoom ? "press menu\nwait 30\npress to_event" : "press event");
    game.Do("expect Lobby_EventPageUI 5\nwait 20");
    game.servers.Tell("veteran", keys);
    game.Do("wait 20");
    EXPECT_FALSE(UIManager::IsOpen<Popup_SupplyKeyAcquisition>()) << "these came from a box";
    game.Do("key back\nwait 60");
  }
}

TEST(LobbyHome, ShowsKeysEarnedInAMatchThatThePlayerLeft) {
  OnlineGame game;
  game.EnterLobby("veteran");
  game.servers.Ask("ann", SearchInServerReq{});
  game.Do("expect quick_match 5\npress quick_match\nexpect InGameUI 30\nwait 30");
  game.servers.Change("veteran", [](servers::Account& account) { account.supplyBox.newKeys = 1; });
  game.Do("key back\nwait 10\npress exit\nexpect Popup_SupplyKeyAcquisition 20");
}

TEST(LobbyHome, RanksHaveNames) {
  const std::pair<int, std::string> cases[] = {{0, GetText(51)},
                                               {4, GetText(55)},
                                               {5, GetText(56) + " " + GetText(2300)},
                                               {10, GetText(57) + " " + GetText(2300)},
                                               {69, GetText(68) + " " + GetText(2304)},
                                               {71, GetText(69) + " " + GetText(2301)}};
  for (auto& [rank, name] : cases) EXPECT_EQ(RankName(rank), name) << rank;
}
