#include <gtest/gtest.h>

#include "engine/app/clock.h"
#include "engine/app/console.h"
#include "game/common/data/texts.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/load_scene_manager.h"
#include "game/common/ui/message_boxes.h"
#include "game/lobby/common/popups.h"
#include "game/lobby/rooms/create_room_ui.h"
#include "game/lobby/rooms/enter_room_ui.h"
#include "game/lobby/rooms/room_list_ui.h"
#include "game/lobby/rooms/texts.h"
#include "messages/account.h"
#include "messages/channels.h"
#include "messages/match_start.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"
#include "servers/rooms/room.h"

struct LoadingUI;
struct Lobby_MainUI;
struct Popup_ForcedExitMessageUI;
struct Popup_InviteUI;
struct Popup_QuickStartUI;
struct Popup_SupplyKeyAcquisition;

using servers::Room;

namespace {

// The room as another member knows it from the server's messages.
struct View {
  UserListInRoomAck room;

  XQ_GAMEROOM_USERINFO* Find(uint16_t user) {
    for (auto& member : room.members)
      if (member.id == user) return &member;
    return nullptr;
  }
  void Apply(const Packet& packet) {
    auto as = [&](auto message, auto take) {
      if (packet.id != message.id) return;
      Unpack(packet.payload, message);
      take(message);
    };
    as(UserListInRoomAck(), [&](auto& m) { room = m; });
    as(EnterRoomNotice(), [&](auto& m) { room.members.push_back(m.member); });
    as(LeaveRoomNotice(),
       [&](auto& m) { std::erase_if(room.members, [&](auto& member) { return member.id == m.user; }); });
    as(UserLocationAck(), [&](auto& m) {
      if (m.result == 0) Find(m.user)->pos = m.pos;
    });
    as(GameReadyNotice(), [&](auto& m) { Find(m.user)->ready = m.status; });
    as(ChangeOrderNotice(), [&](auto& m) {
      for (auto& member : room.members) member.captain = member.id == m.user;
    });
    as(ChangeGameTypeAck(), [&](auto& m) { room.room_type = m.mode; });
    as(ChangeVictoryConditionAck(), [&](auto& m) { room.condition = m.condition; });
    as(ChangeMapNotice(), [&](auto& m) { room.map = m.map; });
    as(ChangeTeamSwapAck(), [&](auto& m) { room.teamswap = m.teamSwap; });
    as(ChangeIntrudeAck(), [&](auto& m) { room.intrude = m.intrude; });
    as(ChangeThirdViewAck(), [&](auto& m) { room.autoFire = m.autoFire; });
  }
};

template <class Members>
std::string Describe(const Members& members, EGameModeType mode, int condition, int map, bool swap, bool late,
                     bool autoFire) {
  std::vector<std::string> lines;
  for (const XQ_GAMEROOM_USERINFO& member : members)
    lines.push_back(fmt::format("{} sits at {}{}{}", member.nickname, member.pos, member.captain ? ", captain" : "",
                                !member.captain && member.ready == StatusType::Ready ? ", ready" : ""));
  std::sort(lines.begin(), lines.end());
  return fmt::format("mode {} to {} on map {}{}{}{}\n{}", int(mode), condition, map, swap ? ", swap" : "",
                     late ? ", late" : "", autoFire ? ", auto" : "", fmt::join(lines, "\n"));
}
std::string Describe(const UserListInRoomAck& room) {
  return Describe(room.members, room.room_type, room.condition, room.map, room.teamswap, room.intrude, room.autoFire);
}
std::string DescribeRoomOfClient() {
  const GameRoomData& room = UserInfo::Room();
  std::vector<XQ_GAMEROOM_USERINFO> members;
  for (auto& [id, member] : room.room_userdata) members.push_back(member);
  return Describe(members, room.room_type, room.condition, room.map, room.teamswap, room.intrude, room.autoFire);
}

struct Rooms : testing::Test {
  void SetUp() override {
    game.EnterLobby("veteran");
    game.Do("press rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 3");
  }
  void TearDown() override { EXPECT_EQ(game.servers.Complaints(), std::vector<std::string>()); }

  void Create(const std::string& how = "") {
    game.Do("press Lobby_WaitingRoomUI/create\n" + how +
            "press Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 5");
  }
  void Enter(const std::string& name, const std::string& password = "") {
    game.servers.Ask(name, EnterRoomReq{password, 1});
    game.servers.Ask(name, UserListInRoomReq{});
  }
  uint16_t IdOf(const std::string& nickname) {
    const auto room = game.servers.FindRoom(1);
    for (auto& member : room->state.members)
      if (member.nickname == nickname) return member.id;
    return 0;
  }
  std::string Seat(int pos) {
    return UIManager::GetUI<Lobby_EnterRoomUI>(false)->slotList.at(size_t(pos))->member->nickText->text;
  }
  void ExpectMessage(int text) {
    game.Do("wait 5");
    EXPECT_EQ(game.Message(), GetText(text));
    game.CloseMessage();
  }

  OnlineGame game;
};

}  // namespace

TEST_F(Rooms, AllMembersSeeTheSameStateAfterEachStep) {
  Create("press modes[1]\n");
  std::map<std::string, View> views;
  for (std::string name : {"ann", "bob", "cid", "dan", "eve", "fay", "gil"}) {
    Enter(name);
    views[name];
  }
  const std::pair<const char*, std::function<void()>> steps[] = {
      {"everybody has joined", [] {}},
      {"bob is ready", [&] { game.servers.Ask("bob", GameReadyReq{StatusType::Ready}); }},
      {"the player changes seats", [&] { game.Do("press Lobby_EnterRoomUI/PlayerSlotData[11]"); }},
      {"ann changes seats", [&] { game.servers.Ask("ann", UserLocationReq{9}); }},
      {"another mode", [&] { game.Do("press modeBox\npress DropDownRow[2]"); }},
      {"another goal", [&] { game.Do("press conditionBox\npress DropDownRow[1]"); }},
      {"another map", [&] { game.Do("press mapButton\npress MapOption[3]\npress Popup_SelectMapUI/ok"); }},
      {"no late join", [&] { game.Do("press Lobby_EnterRoomUI/intrude"); }},
      {"teams swap", [&] { game.Do("press Lobby_EnterRoomUI/teamSwap"); }},
      {"cid leaves",
       [&] {
         game.servers.Ask("cid", LeaveRoomReq{});
         views.erase("cid");
       }},
      {"the first of many goals",
       [&] { game.Do("press modeBox\npress DropDownRow[0]\nwait 10\npress conditionBox\npress DropDownRow[0]"); }},
      {"snipers only", [&] { game.Do("press modeBox\npress DropDownRow[3]"); }},
      {"the event, on its own map", [&] { game.Do("press modeBox\npress DropDownRow[4]"); }},
  };
  for (auto& [name, step] : steps) {
    SCOPED_TRACE(name);
    step();
    game.Do("wait 10");
    const std::string expected = Describe(game.servers.FindRoom(1)->state);
    EXPECT_EQ(DescribeRoomOfClient(), expected);
    for (auto& [who, view] : views) {
      for (const Packet& packet : game.servers.TakeReceived(who)) view.Apply(packet);
      view.Find(IdOf(who))->ready =
          game.servers.FindRoom(1)->Find(IdOf(who))->ready;  // members know their own state without a message
      EXPECT_EQ(Describe(view.room), expected) << who;
    }
  }
  EXPECT_EQ(UserInfo::Room().map, 61);
  EXPECT_EQ(Seat(9), "ann");
}

// A list that opens before the server has confirmed a new mode offers the choices of the old one.
TEST_F(Rooms, SettingsFitTheModeOnASlowConnection) {
  constexpr uint8_t warehouse = 49;
  Create();
  game.servers.Break("changegametype:slow");
  game.Do("press modeBox\npress DropDownRow[2]\npress conditionBox\nwait 200");
  EXPECT_NE(Console::Run("press DropDownRow[4]"), "ok") << "not 25 kills, now that it is 100 to 200";
  game.Do("press modeBox\npress DropDownRow[1]\npress mapButton\nwait 200\npress MapOption[6]");
  game.Do("press Popup_SelectMapUI/ok\nwait 20");
  EXPECT_NE(UserInfo::Room().map, warehouse) << "it has no mission";
}

TEST_F(Rooms, ADoubleTapOnASlotIsNotAnError) {
  Create();
  game.servers.Break("userlocation:slow");
  game.Do("press PlayerSlotData[7]\npress PlayerSlotData[7]\nwait 400");
  EXPECT_EQ(game.Message(), "");
  EXPECT_EQ(Seat(7), "Veteran");
}

TEST_F(Rooms, AreCreatedWithTheChosenSettings) {
  const std::pair<const char*, const char*> cases[] = {
      {"", "mode 0 for 12, auto, late"},
      {"press modes[3]\n", "mode 14 for 12, late"},
      {"press counts[0]\npress Popup_CreateRoomUI/autoFire\npress isPrivate\ntype room_Password secret\n",
       "mode 0 for 2, late, private"},
      {"press modes[2]\npress Popup_CreateRoomUI/observers\n", "mode 9 for 16, auto, observers"},
  };
  for (auto& [how, room] : cases) {
    Create(how);
    const auto made = game.servers.FindRoom(1);
    const UserListInRoomAck& state = made->state;
    EXPECT_EQ(fmt::format("mode {} for {}{}{}{}{}", int(state.room_type), made->seatCount,
                          state.autoFire ? ", auto" : "", state.intrude ? ", late" : "",
                          state.observer ? ", observers" : "", made->isPrivate ? ", private" : ""),
              room);
    game.Do("press exitBtn\nexpect Lobby_WaitingRoomUI/create 5\nwait 5");
  }
}

TEST(RoomsForBeginners, KeepAutoFireInSniperMode) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press create\npress Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 5");
  game.Do("press modeBox\npress DropDownRow[3]\nwait 10");
  EXPECT_EQ(UserInfo::Room().room_type, EGameModeType::MODETYPE_SNIPER);
  EXPECT_TRUE(game.servers.FindRoom(1)->state.autoFire);
}

TEST(RoomsForBeginners, AreNumberedLikeTheirChannel) {
  OnlineGame game;
  game.EnterLobby("recruit");
  game.Do("press rooms\nexpect Lobby_WaitingRoomUI/create 5");
  UIManager::GetUI<Lobby_WaitingRoomUI>(false)->Add_Room_Dictionary({.room_id = 4});
  game.Do("wait 2");
  EXPECT_TRUE(game.ShowsText("1 - 4"));
}

TEST_F(Rooms, FormWarnsAboutMissingWeapons) {
  game.Do("press Lobby_WaitingRoomUI/create\npress modes[3]");
  const Label& about = *UIManager::GetUI<Popup_CreateRoomUI>(false)->about;
  EXPECT_EQ(about.text, GetText(Texts::onlySniperRifles));
  game.Do("press modes[0]");
  EXPECT_EQ(about.text, GetText(2360));
}

// The player's own clothes are known; those of others after a match with them, or a look at their profile card.
TEST_F(Rooms, FacesWearTheKnownClothes) {
  Create();
  Enter("ann");
  game.Do("wait 10");
  auto wearsOwnClothes = [](const std::string& who) {
    for (auto& seat : UIManager::GetUI<Lobby_EnterRoomUI>(false)->slotList)
      if (seat->member->nickText->text == who)
        return seat->face->sprite == UIBase::GetShopImage("Character", "SAS", true);
    return false;
  };
  EXPECT_FALSE(wearsOwnClothes("Veteran"));
  EXPECT_TRUE(wearsOwnClothes("ann"));
  UserDbInfoNotice inMatch{*UserInfo::Room().Find(IdOf("ann"))};
  inMatch.member.character_equip_itemcode[0] = 2001;
  game.servers.Tell("veteran", inMatch);
  game.Do("wait 10");
  Send(UserListInRoomReq{});
  game.Do("wait 10");
  EXPECT_FALSE(wearsOwnClothes("ann"));
  game.servers.Ask("ann", LeaveRoomReq{});
  Enter("ann");
  game.Do("wait 10");
  EXPECT_FALSE(wearsOwnClothes("ann")) << "also in the next room";
  const auto face = [](size_t seat) {
    return UIManager::GetUI<Lobby_EnterRoomUI>(false)->slotList[seat]->face->sprite;
  };
  const Asset<Picture> known = face(1);
  game.servers.Tell("veteran", PlatformChangeNicknameNotice{IdOf("ann"), "hannah"});
  game.Do("wait 10");
  EXPECT_EQ(Seat(1), "hannah");
  EXPECT_EQ(face(1), known) << "also after renaming";
}

TEST_F(Rooms, MembersKeepTheirDataIfANoticeIsCutOff) {
  Create();
  Enter("ann");
  game.Do("wait 10");
  const uint16_t ann = IdOf("ann");
  UserInfo::Room().Find(ann)->rank = 7;
  Packet notice = Pack(UserDbInfoNotice{*UserInfo::Room().Find(ann)});
  notice.payload.resize(20);
  GameNet::Instance()->TCP.Inject(notice);
  game.Do("wait 2");
  EXPECT_EQ(UserInfo::Room().Find(ann)->nickname, "ann");
  EXPECT_EQ(UserInfo::Room().Find(ann)->rank, 7);
}

// On a slow connection, nothing can be pressed between the reply and the opening of the room.
TEST_F(Rooms, AreEnteredOnce) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4, .intrude = true});
  game.servers.Break("userlistinroom:slow");
  game.Do("wait 5\npress WaitingRoomOBJ\npress join\nwait 10");
  EXPECT_NE(Console::Run("press join"), "ok");
  game.Do("expect Lobby_EnterRoomUI/readyButton 5");
  EXPECT_EQ(UserInfo::Room().room_id, 1);
}

TEST_F(Rooms, AreForgottenIfTheyDoNotOpenInTime) {
  for (const char* fault : {"userlistinroom:silent", "leaveroom:silent"}) game.servers.Break(fault);
  game.Do("press practice\nwait 650");
  ExpectMessage(Texts::noAnswer);
  EXPECT_EQ(UserInfo::Room().room_id, 0);
  game.Do("press menu\nwait 20\npress settings\nwait 20");
  game.servers.Tell("veteran", UserListInRoomAck{});
  game.Do("wait 20");
  EXPECT_FALSE(UIManager::IsOpen<Lobby_EnterRoomUI>()) << "it is too late";
}

TEST_F(Rooms, TheCaptainStartsAMatchAndAllReturn) {
  Create();
  game.Do("wait 70\npress startButton");
  ExpectMessage(Texts::alone);
  Enter("ann");
  game.Do("wait 10\npress startButton");
  ExpectMessage(Texts::notEveryoneReady);
  game.servers.Ask("ann", GameReadyReq{StatusType::Ready});
  game.servers.TakeReceived("ann");
  game.servers.Break("gamestart:refuse");
  game.Do("wait 10\npress startButton");
  ExpectMessage(Texts::tooFewPlayers);
  game.EndFault("gamestart:refuse");
  game.Do("press startButton\nexpect InGameUI 20");
  bool loads = false;
  for (const Packet& packet : game.servers.TakeReceived("ann")) loads = loads || packet.id == XQ_DATALOADINGSTART;
  EXPECT_TRUE(loads);
  EXPECT_EQ(game.servers.FindRoom(1)->status, Room_Info::Loading);
  game.ReturnFromMatch();
  game.Do("expect Lobby_EnterRoomUI/startButton 20\nwait 10");
  EXPECT_EQ(game.servers.FindRoom(1)->status, Room_Info::Waiting);
  EXPECT_FALSE(UIManager::IsOpen<LoadingUI>());
  EXPECT_EQ(UIManager::GetOpen<Lobby_EnterRoomUI>()->roomName->text, game.servers.FindRoom(1)->title);
  EXPECT_EQ(DescribeRoomOfClient(), Describe(game.servers.FindRoom(1)->state));
}

// A reply that arrives when the device wakes up isn't late.
TEST_F(Rooms, OpenAfterTheDeviceWasSuspended) {
  const auto suspend = [] {
    Clock::WaitUntilIdle();  // until everything is sent
    World::Frame(30);
  };
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.servers.Ask("ann", ChangeGameTypeReq{EGameModeType::MODETYPE_SINGLE});
  game.servers.Break("enterroom:slow");
  game.Do("wait 5\npress WaitingRoomOBJ\npress join");
  suspend();
  game.Do("expect readyButton 5\npress readyButton\nwait 5");
  game.servers.Ask("ann", GameStartReq{});
  game.Do("expect InGameUI 20");
  game.ReturnFromMatch();
  EXPECT_TRUE(game.Until([] { return UIManager::IsOpen<Lobby_MainUI>(); }));
  suspend();
  game.Do("expect readyButton 5");
}

TEST_F(Rooms, PracticeIsSoloAndCanBeRepeated) {
  game.Do("press practice\nexpect Lobby_EnterRoomUI/startButton 5");
  EXPECT_EQ(Console::Run("expect inviteButton 0").substr(0, 5), "error");
  int seats = 0, faces = 0;
  for (auto& seat : UIManager::GetUI<Lobby_EnterRoomUI>(false)->slotList) {
    seats += seat->object().IsActive();
    faces += seat->face->object().IsShown() && seat->face->sprite;
  }
  EXPECT_EQ(std::pair(seats, faces), std::pair(1, 1)) << "only the player's own seat, with a face";
  EXPECT_EQ(UserInfo::Room().condition, 10);
  game.Do("press conditionBox\npress DropDownRow[3]\nwait 5");
  for (int round = 0; round < 3; ++round) {
    game.Do("expect startButton 5\npress startButton\nexpect InGameUI 20");
    game.ReturnFromMatch();
    if (round == 2) {  // the device is suspended on the way back
      EXPECT_TRUE(game.Until([] { return UIManager::IsOpen<Lobby_MainUI>(); }));
      World::Frame(20);
    }
    game.Do("expect Lobby_EnterRoomUI 20\nwait 10");
    EXPECT_EQ(UserInfo::Room().condition, 20) << "as chosen before";
    EXPECT_EQ(UserInfo::Room().room_userdata.Size(), 1u);
  }
  const auto settings = UIManager::GetUI<Lobby_EnterRoomUI>(false)->gameRoomMode;
  settings->conditionBox->Set(5);
  game.Do("wait 5");
  EXPECT_EQ(std::string(settings->conditionText->text), "Unlimited");
  game.Do("press exitBtn\nexpect Lobby_WaitingRoomUI/practice 3");
  EXPECT_FALSE(game.servers.FindRoom(1));
}

TEST_F(Rooms, TheCaptainOfAClanRoomSwapsTheTeams) {
  Create("press modes[1]\n");
  Enter("ann");
  UserInfo::MutableUser().my_channel_type = CHANNEL_TYPE::CT_CLAN_CHANNEL;
  ShowRoom();
  game.Do("wait 70\npress teamChangeButton\nwait 30");
  EXPECT_EQ(Seat(0), "ann");
  EXPECT_EQ(Seat(1), "Veteran");
  for (const char* button : {"startButton", "teamChangeButton"}) {
    EXPECT_EQ(Console::Run(std::string("press ") + button), "error: it is disabled") << "for three seconds";
  }
  game.Do("expect teamChangeButton 4\nexpect startButton 1");
  EXPECT_EQ(DescribeRoomOfClient(), Describe(game.servers.FindRoom(1)->state));
}

TEST_F(Rooms, NoticesMayBeDuplicatedOrAboutUnknownPlayers) {
  Create();
  for (const char* name : {"ann", "bob"}) Enter(name);
  game.Do("wait 10");
  const uint16_t nobody = 999, ann = IdOf("ann"), me = IdOf("Veteran");
  const std::string expected = DescribeRoomOfClient();
  auto tell = [&](auto... notices) {
    (game.servers.Tell("veteran", notices), ...);
    game.Do("wait 5");
  };
  tell(LeaveRoomNotice{nobody}, GameReadyNotice{nobody, StatusType::Ready}, ChangeOrderNotice{nobody, true},
       UserLocationAck{UserLocationAck::Seated, nobody, 3}, ClientLoadingNotice{nobody, true},
       ChangeMainEmblemNotice{nobody, 3}, PlatformClanTeamAllChangeNotice{{{nobody, 2}}},
       AllUserStateNotice{{{nobody, StatusType::Ready}}}, UserRankNotice{200, 3},
       PlatformUpdateCountryCodeNotice{nobody, 3}, EnterRoomNotice{*game.servers.FindRoom(1)->Find(ann)}, GameEndAck{},
       ChangeRoomStatusNotice{99, Room_Info::Loading});
  EXPECT_EQ(DescribeRoomOfClient(), expected);
  tell(ChangeOrderNotice{ann, false}, ChangeOrderNotice{me, false}, ChangeOrderNotice{me, false}, LeaveRoomNotice{ann},
       LeaveRoomNotice{ann}, GameReadyNotice{ann, StatusType::Ready});
  EXPECT_TRUE(UserInfo::Room().Find(me)->captain);
  EXPECT_EQ(UserInfo::Room().room_userdata.Size(), 2u);
  tell(GameRoomStatusNotice{Room_Info::Loading}, ChangeRoomStatusNotice{1, Room_Info::Waiting});  // a cancelled start
  game.Do("expect startButton 2");
}

// Removes the player who was tapped, even if renamed in between.
TEST_F(Rooms, TheCaptainRemovesTheTappedPlayer) {
  Create();
  game.Do("press kickButton");
  ExpectMessage(Texts::choosePlayerFirst);
  game.Do("press PlayerSlotData[\"Veteran\"]\npress kickButton");
  ExpectMessage(Texts::notYourself);
  Enter("ann");
  Enter("bob");
  game.Do("wait 5\npress PlayerSlotData[\"ann\"]");
  game.servers.Tell("veteran", PlatformChangeNicknameNotice{IdOf("ann"), "<color=red>Zoe"});
  game.Do(
      "wait 5\npress PlayerSlotData[\"<color=red>Zoe\"]\npress kickButton\nexpect Popup_SelectForcedExitUI/remove 2\npress remove\nwait 10");
  EXPECT_EQ(IdOf("ann"), 0);
  EXPECT_NE(IdOf("bob"), 0);
  EXPECT_EQ(UserInfo::Room().room_userdata.Size(), 2u);
}

TEST_F(Rooms, TheProfileButtonCoversTheRankOnlyUntilPressed) {
  Create();
  game.Do("press slotList[0]\npress profileButton\nexpect Popup_UserProfileUI 5\nkey back\nwait 30");
  EXPECT_EQ(Console::Run("expect profileButton 0").substr(0, 5), "error");
  game.Do("press slotList[0]\nexpect profileButton 0");
}

// Servers reuse the numbers of deleted rooms.
TEST_F(Rooms, APasswordIsOnlyForTheChosenRoom) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4, .isPrivate = true, .password = "secret"});
  game.Do("wait 5\npress WaitingRoomOBJ\npress join\ntype Popup_RoomPasswordUI/password secret");
  game.servers.Ask("ann", LeaveRoomReq{});
  game.servers.Ask("bob", CreateRoomReq{.name = "another", .maxUsers = 4});
  game.Do("press Popup_RoomPasswordUI/ok");
  ExpectMessage(Texts::roomGone);
}

TEST_F(Rooms, ARemovedPlayerIsToldInTheRoomList) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4, .isPrivate = true, .password = "secret"});
  game.Do("wait 5\npress WaitingRoomOBJ\npress join\npress Popup_RoomPasswordUI/ok");
  ExpectMessage(Texts::enterPassword);
  for (const char* password : {"guess", "secret"}) {
    game.Do(std::string("type Popup_RoomPasswordUI/password ") + password + "\npress Popup_RoomPasswordUI/ok\nwait 10");
    if (UIManager::IsOpen<Lobby_EnterRoomUI>()) break;
    ExpectMessage(Texts::roomNotEntered);
    game.Do("press join");
  }
  game.Do(
      "expect Lobby_EnterRoomUI/readyButton 2\npress readyButton\nwait 5\npress cancelReadyButton\nwait 5\npress readyButton\nwait 5");
  EXPECT_EQ(game.servers.FindRoom(1)->Find(IdOf("Veteran"))->ready, StatusType::Ready);
  game.servers.Ask("ann", LeaveRoomReq{});
  game.Do("expect startButton 3");  // as the next captain
  Enter("ann", "secret");
  game.servers.Tell("veteran", ForcedLeaveRoomAck{});
  game.Do(
      "expect Popup_ForcedExitMessageUI/Button 3\npress Popup_ForcedExitMessageUI/Button\nexpect Lobby_WaitingRoomUI/join 3");
  EXPECT_EQ(UserInfo::Room().room_id, 0);
  EXPECT_EQ(UIManager::nowUI, (std::vector{ScreenOf<Lobby_MainUI>(), ScreenOf<Lobby_WaitingRoomUI>()}));
}

TEST_F(Rooms, ARemovedPlayerLeavesTheOpenScreensToo) {
  game.servers.Break("buyspitem:slow");
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  for (
      const char* way :
      {"menu\nwait 30\npress to_shop\nexpect LobbyShopUI 5", "menu\nwait 30\npress to_shop\nexpect odds 5\npress odds",
       "inventory\nexpect InventoryUI 3\npress repair_all\nexpect InventoryRepairPopup 1",
       "menu\nwait 30\npress settings\nexpect Lobby_OptionUI 3\npress Lobby_OptionUI/controls\nwait 5\npress layout",
       "menu\nwait 30\npress to_shop\nexpect LobbyShopUI 5\nwait 5\npress LobbyShopUI/cash\nwait 5\npress money\nwait 20\npress CashItemObj[\"900 CASH\"]/buy\nwait 20\npress refund_rules",
       "menu\nwait 30\npress to_shop\nexpect LobbyShopUI 5\nwait 20\npress LobbyShopUI/items\nwait 20\npress ItemItemObj[\"SUPPLY KEY\"]/buy\nwait 20\npress Popup_Info/buy"}) {
    SCOPED_TRACE(way);
    game.Do("press exitBtn\nexpect quick_match 3");  // invited from there, so the room list isn't below the room
    game.servers.Ask("ann", InvitationReq{UserInfo::User().id, "come"});
    game.Do("expect invitation 2\npress invitation\nexpect Popup_InviteMessageUI/accept 2\npress accept");
    game.Do("expect Lobby_EnterRoomUI/inviteButton 5\nwait 10");
    for (auto& [serial, item] : UserInfo::MutableUser().xq_item) item.duration = 1;
    game.Do(std::string("press ") + way + "\nwait 10");
    game.servers.Ask("ann", ForcedLeaveRoomReq{IdOf("Veteran")});
    game.Do("expect Popup_ForcedExitMessageUI/Button 3\npress Popup_ForcedExitMessageUI/Button\nwait 30");
    EXPECT_EQ(TopPopup() ? TopPopup()->object().name : "", "");
    EXPECT_EQ(UIManager::nowUI, (std::vector{ScreenOf<Lobby_MainUI>(), ScreenOf<Lobby_WaitingRoomUI>()}));
  }
}

TEST_F(Rooms, ARemovedPlayerStillSeesAReward) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.Do("wait 5\npress WaitingRoomOBJ\npress join\nexpect readyButton 3\nwait 30\npress menu\nwait 30");
  game.Do("press to_event\nexpect Lobby_EventPageUI 3\nwait 5\npress supply_box\nexpect open_box 3\nwait 20");
  game.Do("press open_box\nwait 5\npress odds\nexpect Popup_RewardResultMessageUI 3");
  game.servers.Ask("ann", ForcedLeaveRoomReq{IdOf("Veteran")});
  game.Do("expect Popup_ForcedExitMessageUI/Button 3\npress Popup_ForcedExitMessageUI/Button");
  game.Do("expect Popup_RewardResultMessageUI/Button 3\npress Popup_RewardResultMessageUI/Button\nwait 5");
  EXPECT_FALSE(TopPopup()) << "the odds close with their page";
}

TEST_F(Rooms, APlayerRemovedWhileEnteringMayGoOn) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.Do("wait 5\npress WaitingRoomOBJ");
  game.servers.Break("game:slow");  // the reply and the removal arrive together
  game.Do("press join");
  EXPECT_TRUE(game.Until([&] { return IdOf("Veteran") != 0; }));
  game.servers.Ask("ann", ForcedLeaveRoomReq{IdOf("Veteran")});
  game.Do("expect Popup_ForcedExitMessageUI/Button 5\npress Popup_ForcedExitMessageUI/Button\nwait 200");
  game.Do("press Lobby_WaitingRoomUI/create");
}

TEST_F(Rooms, ARemovedPlayerWaitsForNoScreen) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.Do("wait 5\npress WaitingRoomOBJ\npress join\nexpect readyButton 3\nwait 30");
  game.servers.Break("game:slow");  // the shop's reply and the removal arrive together
  game.Do("press menu\nwait 30\npress to_shop");
  game.servers.Ask("ann", ForcedLeaveRoomReq{IdOf("Veteran")});
  game.Do("expect Popup_ForcedExitMessageUI/Button 9\npress Popup_ForcedExitMessageUI/Button\nwait 200");
  game.Do("press Lobby_WaitingRoomUI/create");
}

TEST_F(Rooms, TheOthersSeeWhatAPlayerIsDoing) {
  Create();
  const std::pair<const char*, StatusType> steps[] = {{"press Lobby_EnterRoomUI/inventory", StatusType::Inventory},
                                                      {"press more_cash", StatusType::Other},
                                                      {"key back", StatusType::Inventory},
                                                      {"key back", StatusType::Ready}};  // as the captain
  const auto status = [&] { return game.servers.FindRoom(1)->Find(IdOf("Veteran"))->ready; };
  for (auto [step, expected] : steps) {
    game.Do(std::string(step) + "\nwait 60");
    EXPECT_EQ(status(), expected) << step;
  }
  game.servers.Break("enterforcesetting:silent");
  game.Do("press menu\nwait 30\npress to_shop\nwait 640");
  ExpectMessage(Texts::noAnswer);
  EXPECT_EQ(status(), StatusType::Ready) << "the shop didn't open";
}

TEST_F(Rooms, SniperModeOnlyChangesTheStatusOfReadyMembers) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.Do("wait 5\npress WaitingRoomOBJ\npress join\nexpect readyButton 3");
  const std::pair<const char*, StatusType> cases[] = {{"press readyButton", StatusType::None},
                                                      {"press Lobby_EnterRoomUI/inventory", StatusType::Inventory}};
  for (auto [step, expected] : cases) {
    game.servers.Ask("ann", ChangeGameTypeReq{EGameModeType::MODETYPE_SINGLE});
    game.Do(std::string(step) + "\nwait 30");
    game.servers.Ask("ann", ChangeGameTypeReq{EGameModeType::MODETYPE_SNIPER});
    game.Do("wait 10");
    EXPECT_EQ(game.servers.FindRoom(1)->Find(IdOf("Veteran"))->ready, expected) << step;
  }
}

TEST_F(Rooms, NobodyIsReadyForSniperModeBeforeKnowingOfIt) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.Do("wait 5\npress WaitingRoomOBJ\npress join\nexpect readyButton 3");
  game.servers.Break("game:slow");
  game.servers.Ask("ann", ChangeGameTypeReq{EGameModeType::MODETYPE_SNIPER});
  game.Do("press readyButton\nwait 200");
  EXPECT_EQ(game.servers.FindRoom(1)->Find(IdOf("Veteran"))->ready, StatusType::None);
}

TEST_F(Rooms, ASeatChosenAsTheMatchBeginsCausesNoMessageInIt) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.servers.Ask("ann", ChangeGameTypeReq{EGameModeType::MODETYPE_SINGLE});
  game.Do("wait 5\npress WaitingRoomOBJ\npress join\nexpect readyButton 3\npress readyButton\nwait 5");
  game.servers.Break("game:slow");
  game.servers.Ask("ann", GameStartReq{});
  game.Do("press PlayerSlotData[3]\nexpect InGameUI 20\nwait 5");
  EXPECT_EQ(game.Message(), "");
}

TEST_F(Rooms, APlayerRemovedFromAMatchIsToldInTheLobby) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4, .intrude = true});
  enum Moment { Starting, Playing, Returning, Reopening };
  for (Moment moment : {Starting, Playing, Returning, Reopening}) {
    SCOPED_TRACE(moment);
    game.servers.Change("veteran", [](servers::Account& account) { account.supplyBox.newKeys = 1; });
    game.Do(
        "expect WaitingRoomOBJ 5\npress WaitingRoomOBJ\npress join\nexpect readyButton 3\npress readyButton\nwait 5");
    game.servers.Ask("ann", GameStartReq{});
    game.Do(moment == Starting ? "wait 5" : "expect InGameUI 20\nwait 5");
    if (moment == Reopening) game.servers.Break("roomlist:slow");
    if (moment >= Returning) {
      game.ReturnFromMatch();
      game.Do("wait 5");
    }
    if (moment == Reopening) {  // the removal arrives just after the list of rooms
      EXPECT_TRUE(game.Until([] { return UIManager::IsOpen<Lobby_MainUI>(); }));
      game.Do("wait 60");
      game.servers.Break("game:slow");
    }
    game.servers.Ask("ann", ForcedLeaveRoomReq{IdOf("Veteran")});
    EXPECT_TRUE(game.Until([] { return UIManager::IsOpen<Popup_ForcedExitMessageUI>(); }));
    game.Do("wait 20");
    const bool showsKeys = UIManager::IsOpen<Popup_SupplyKeyAcquisition>();
    EXPECT_TRUE(showsKeys || moment != Playing);
    if (showsKeys) game.Do("key back\nwait 10");
    game.Do("press Popup_ForcedExitMessageUI/Button\nwait 20");
    game.servers.Change(
        "veteran", [](servers::Account& account) { EXPECT_EQ(account.supplyBox.newKeys, 0) << "keys from the match"; });
    if (!UIManager::IsOpen<Lobby_WaitingRoomUI>()) game.Do("press rooms");
  }
  game.Do("press Lobby_WaitingRoomUI/create");
}

TEST_F(Rooms, InvitationsReachTheHomeScreen) {
  game.Do("press exitBtn\nexpect quick_match 3");
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.servers.Ask("ann", InvitationReq{UserInfo::User().id, "come"});
  game.Do("expect invitation 2\nwait 400");
  EXPECT_NE(Console::Run("expect invitation 1"), "ok") << "the invitation expires";
  game.servers.Ask("ann", InvitationReq{UserInfo::User().id, "come"});
  game.Do("expect invitation 2\nwait 270");
  game.servers.Ask("ann", InvitationReq{UserInfo::User().id, "hurry"});
  game.Do("wait 60\nexpect invitation 0\npress create\nwait 400\nkey back\nwait 10");  // covered for a while
  game.Do("press invitation\nexpect Popup_InviteMessageUI/accept 2\npress accept");
  game.Do("expect Lobby_EnterRoomUI/inviteButton 5");
}

TEST_F(Rooms, InvitationsReachPlayersWhoHaveJustLeftAMatch) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.Do("press practice\nexpect startButton 5\nwait 70\npress startButton\nexpect InGameUI 20");
  game.Do("key back\nwait 5\npress leaveQuestion/exit");
  EXPECT_TRUE(game.Until([] { return LoadSceneManager::instance->isChanging; }));
  game.Do("wait 1");  // players can't be invited until the servers know that they have left
  game.servers.Ask("ann", InvitationReq{UserInfo::User().id, "come"});
  game.Do("expect invitation 30");
}

TEST_F(Rooms, InvitationsLeadIntoTheRoom) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4, .isPrivate = true, .password = "secret"});
  const uint16_t me = UserInfo::User().id;
  game.servers.Ask("ann", InvitationReq{me, "come"});
  game.Do("expect Popup_InviteMessageUI/accept 2\nwait 400\nexpect Lobby_WaitingRoomUI/join 1");  // expired
  game.servers.Ask("ann", InvitationReq{me, "come"});
  game.Do("expect Popup_InviteMessageUI/accept 2\npress accept\nexpect Lobby_EnterRoomUI/inviteButton 5");
  game.servers.Ask("bob", RoomListReq{});
  game.Do("press inviteButton\nexpect Popup_InviteUI/invite 3\npress invite");
  ExpectMessage(Texts::choosePlayer);
  game.servers.TakeReceived("bob");
  game.Do("press InviteOBJ[\"bob\"]\npress invite");
  ExpectMessage(Texts::yourInvitationWasSent);
  EXPECT_EQ(Unpack<InvitationAck>(game.servers.TakeReceived("bob").back().payload).password, "secret");
  game.servers.Ask("bob", LeaveChannelReq{});
  game.Do("wait 5\npress invite");
  ExpectMessage(Texts::choosePlayer);
}

TEST_F(Rooms, AnInvitationEndsWhenThePlayerEntersAnotherRoom) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.servers.Break("createroom:slow");
  game.Do("press Lobby_WaitingRoomUI/create\npress Popup_CreateRoomUI/create\nwait 150");
  game.servers.Ask("ann", InvitationReq{UserInfo::User().id, "come"});
  game.Do("wait 5");
  EXPECT_NE(Console::Run("press Popup_InviteMessageUI/accept"), "ok") << "would enter two rooms at once";
  game.Do("wait 55\nexpect Lobby_EnterRoomUI/inviteButton 0");
}

// Servers reuse the numbers of deleted rooms.
TEST_F(Rooms, AnInvitationEndsWithItsRoom) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.servers.Ask("ann", InvitationReq{UserInfo::User().id, "come"});
  game.Do("expect Popup_InviteMessageUI/accept 2");
  game.servers.Ask("ann", LeaveRoomReq{});
  game.Do("wait 5");
  EXPECT_NE(Console::Run("expect Popup_InviteMessageUI/accept 0"), "ok");
}

TEST_F(Rooms, AFailedInvitationIsForgotten) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.servers.Ask("ann", InvitationReq{UserInfo::User().id, "come"});
  game.servers.Break("roomlist:silent");
  game.Do("expect Popup_InviteMessageUI/accept 2\npress accept\nwait 650");
  ExpectMessage(Texts::noAnswer);
  game.servers.Break("roomlist:none");
  game.Do("press exitBtn\nexpect quick_match 3\nwait 20\npress rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 30");
  EXPECT_EQ(UserInfo::Room().room_id, 0) << "opening the room list must not join a room";
}

TEST_F(Rooms, AQuickMatchIsFoundOrCancelled) {
  game.Do(
      "press exitBtn\nexpect quick_match 3\npress quick_match\nexpect Popup_QuickStartUI/cancel 3\npress Popup_QuickStartUI/cancel\nwait 10");
  EXPECT_FALSE(UIManager::IsOpen<Popup_QuickStartUI>());
  game.servers.Ask("ann", SearchInServerReq{});
  game.Do("press quick_match\nexpect InGameUI 30");
  for (auto& [id, member] : UserInfo::Room().room_userdata) EXPECT_TRUE(member.force_define_id) << "has a face";
  game.servers.Ask("bob", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.servers.EndMatch(UserInfo::Room().room_id);
  game.Do("expect ResultUI/exit 30");
  game.servers.Ask("bob", InvitationReq{UserInfo::User().id, "come"});
  game.Do("wait 10\npress ResultUI/exit\nexpect Lobby_MainUI 20\nwait 30\nexpect invitation 0");
  EXPECT_EQ(UserInfo::Room().room_id, 0);
  EXPECT_EQ(UserInfo::Room().room_userdata.Size(), 0u);
}

// After the timeout message, the player may be doing something else.
TEST_F(Rooms, LateRepliesStartNothing) {
  auto pressWithoutNetwork = [&](const std::string& button) {
    game.servers.Break("game:dead");
    game.Do("press " + button + "\nwait 640");
    ExpectMessage(Texts::noAnswer);
    game.EndFault("game:dead");
    game.Do("wait 200");
  };
  Create();
  pressWithoutNetwork("inviteButton");
  EXPECT_FALSE(UIManager::IsOpen<Popup_InviteUI>());
  EXPECT_TRUE(UserInfo::User().xq_channeluser.Has(UserInfo::User().id)) << "still lists everybody in the channel";
  game.Do("press exitBtn\nexpect Lobby_WaitingRoomUI/create 5\nwait 30\npress exitBtn\nexpect quick_match 3");
  pressWithoutNetwork("quick_match");
  EXPECT_FALSE(UIManager::IsOpen<Popup_QuickStartUI>());
}

TEST_F(Rooms, CancellingAQuickMatchAsItBeginsStaysInTheLobby) {
  game.Do("press exitBtn\nexpect quick_match 3");
  game.servers.Ask("ann", SearchInServerReq{});
  game.servers.Break("game:slow");
  game.Do("press quick_match\nexpect Popup_QuickStartUI/cancel 9\nwait 90\npress Popup_QuickStartUI/cancel\nwait 400");
  EXPECT_TRUE(UIManager::IsOpen<Lobby_MainUI>());
  EXPECT_EQ(UserInfo::Room().room_id, 0);

  game.EndFault("game:slow");
  game.servers.Break("leaveroom:slow");
  game.Do("press quick_match\nexpect Popup_QuickStartUI/cancel 3\nwait 2");
  game.servers.Tell("veteran", GameRoomIdNotice{7, "Ann"});
  game.Do("wait 2\npress Popup_QuickStartUI/cancel\nwait 2");
  game.servers.Tell("veteran", DataLoadingStart{7});
  game.Do("wait 20");
  EXPECT_FALSE(LoadSceneManager::instance->isChanging);
}

TEST_F(Rooms, OpenAfterCancellingAQuickMatchAsItBegins) {
  game.Do("press exitBtn\nexpect quick_match 3");
  game.servers.Ask("ann", SearchInServerReq{});
  game.servers.Break("game:slow");
  game.Do("press quick_match\nexpect Popup_QuickStartUI/cancel 9\nwait 90\npress Popup_QuickStartUI/cancel");
  game.Do("press create\npress Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 20");
}

TEST_F(Rooms, LeavingJustAsTheMatchBeginsStaysInTheLobby) {
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.servers.Ask("ann", ChangeGameTypeReq{EGameModeType::MODETYPE_SINGLE});
  for (const char* moment : {"", "wait 172\n"}) {  // the client learns of the start after 180 frames
    game.Do(
        "expect WaitingRoomOBJ 5\npress WaitingRoomOBJ\npress join\nexpect readyButton 3\npress readyButton\nwait 5");
    game.servers.Break("game:slow");
    game.servers.Ask("ann", GameStartReq{});
    game.Do(std::string(moment) + "press exitBtn\nwait 600");
    EXPECT_FALSE(LoadSceneManager::instance->isChanging);
    EXPECT_TRUE(UIManager::IsOpen<Lobby_WaitingRoomUI>());
    EXPECT_EQ(UserInfo::Room().room_id, 0);
    game.EndFault("game:slow");
  }
}

TEST_F(Rooms, AStrayRoomNoticeChangesNothing) {
  game.Do("press exitBtn\nexpect quick_match 3");
  GameNet::Instance()->TCP.Inject(Pack(GameRoomIdNotice{7, "Ann"}));
  game.Do("wait 5\npress rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 20");
  EXPECT_FALSE(UIManager::IsOpen<Popup_LoadingUI>());
  EXPECT_EQ(UserInfo::Room().room_id, 0);
}

// One popup at a time; the screen below stays open.
TEST_F(Rooms, TheBackKeyClosesThePopupFirst) {
  auto back = [&](const ScreenName& popup, const ScreenName& below) {
    game.Do("wait 5");
    EXPECT_TRUE(UIManager::IsOpen(popup)) << popup.text;
    game.Do("key back\nwait 30");
    EXPECT_FALSE(UIManager::IsOpen(popup)) << popup.text;
    EXPECT_EQ(UIManager::nowUI.back(), below) << popup.text;
    EXPECT_TRUE(UIManager::IsOpen(below)) << popup.text;
  };
  game.Do("press Lobby_WaitingRoomUI/create");
  back({"Popup_CreateRoomUI"}, {"Lobby_WaitingRoomUI"});
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4, .isPrivate = true, .password = "secret"});
  game.Do("wait 5\npress WaitingRoomOBJ\nwait 120");  // a first tap, too long ago for a double tap
  game.Do("press WaitingRoomOBJ\npress WaitingRoomOBJ");
  back({"Popup_RoomPasswordUI"}, {"Lobby_WaitingRoomUI"});
  game.servers.Ask("ann", InvitationReq{UserInfo::User().id, "come"});
  back({"Popup_InviteMessageUI"}, {"Lobby_WaitingRoomUI"});
  Create();
  game.Do("press mapButton");
  back({"Popup_SelectMapUI"}, {"Lobby_EnterRoomUI"});
  game.Do("press inviteButton\nexpect Popup_InviteUI/invite 3");
  back({"Popup_InviteUI"}, {"Lobby_EnterRoomUI"});
  game.servers.Ask("bob", EnterRoomReq{"", 2});
  game.Do("press kickButton");  // nobody is selected, so a message opens
  back({"TextUI"}, {"Lobby_EnterRoomUI"});
  game.Do("wait 5\npress PlayerSlotData[\"bob\"]\npress kickButton");
  back({"Popup_SelectForcedExitUI"}, {"Lobby_EnterRoomUI"});
  game.Do("key back\nexpect Lobby_WaitingRoomUI/join 3\nkey back\nwait 60");
  EXPECT_EQ(UIManager::nowUI, std::vector{ScreenOf<Lobby_MainUI>()});
}

// Notices may be about unknown rooms, and may arrive twice.
TEST_F(Rooms, TheListFollowsTheServer) {
  auto list = UIManager::GetUI<Lobby_WaitingRoomUI>(false);
  auto shown = [&] {
    std::string rooms;
    for (Object* row : list->roomListParentTrans->Children())
      if (row->IsActive()) rooms += row == list->offer.get() ? "+" : row->Get<WaitingRoomOBJ>()->TitleText->text + " ";
    return rooms;
  };
  auto tell = [&](auto... notices) {
    (game.servers.Tell("veteran", notices), ...);
    game.Do("wait 3");
  };
  auto room = [](uint16_t id, const char* name, int mode) {
    return CreateRoomNotice{{.room_id = id, .game_type = EGameModeType(mode), .room_name = name, .maxuser_count = 8}};
  };
  EXPECT_TRUE(list->noRooms[0]->IsShown());
  game.Do("press filter\nwait 3\npress exitBtn\nwait 60\npress rooms\nexpect filter 5\npress filter\nwait 3");
  EXPECT_TRUE(list->filterPage->IsShown()) << "it was closed when the list reopened";
  game.Do("press filter\nwait 3");
  tell(room(7, "a", 0), room(8, "b", 1), room(9, "c", 0), room(0, "nowhere", 0),
       room(5, "Tutorial_Rractice_GameRoom", 7));
  EXPECT_EQ(shown(), "a b c +");
  EXPECT_FALSE(list->noRooms[0]->IsShown());
  tell(room(7, "a", 0), DeleteRoomNotice{99}, ChangeRoomStatusNotice{99, Room_Info::Playing},
       ChangeRoomCountNotice{8, 0}, ChangeRoomCountNotice{8, 9});
  EXPECT_EQ(shown(), "b c a +");
  EXPECT_FALSE(CanBeJoined(*list->Info(9))) << "full";
  tell(ChangeRoomStatusNotice{8, Room_Info::Playing}, ChangeIntrudeNotice{8, true},
       ChangeRoomOrderNotice{8, "<color=red>Bo"}, ChangeRoomOrderNotice{9, "Veteran"});
  EXPECT_EQ(shown(), "c a b +");
  EXPECT_TRUE(CanBeJoined(*list->Info(8))) << "late join";
  EXPECT_EQ(list->Info(9)->captain_emblem_id, UserInfo::User().current_emblem_define_id);
  game.Do("press filter\npress filterPage/Toggle[2]\npress filter\nwait 3");
  EXPECT_EQ(shown(), "b c a +") << "what fits the filter comes first";
  for (const char* order : {"c a b +", "c a b +", "b a c +"}) {
    game.Do("press sort_state\nwait 3");
    EXPECT_EQ(shown(), order) << "waiting, loading, playing";
  }
  tell(DeleteRoomNotice{8}, DeleteRoomNotice{8});
  EXPECT_EQ(shown(), "a c +");
  game.Do("press WaitingRoomOBJ[\"a\"]");
  tell(DeleteRoomNotice{7}, room(7, "new", 0));
  game.Do("press join");
  ExpectMessage(Texts::chooseRoom);  // not in the new room that has got the selected room's number
}
