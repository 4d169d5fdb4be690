#include "messages/clans.h"

#include <gtest/gtest.h>

#include "engine/app/console.h"
#include "fuzzing_server.h"
#include "game/common/data/clan_data.h"
#include "game/common/data/language.h"
#include "game/common/network/game_net.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/texts.h"
#include "game/common/ui/ui_manager.h"
#include "game/lobby/clans/board.h"
#include "game/lobby/clans/clan_popups.h"
#include "game/lobby/clans/lobby_clan_ui.h"
#include "game/lobby/clans/management.h"
#include "game/lobby/clans/members.h"
#include "game/lobby/clans/own_clan.h"
#include "game/lobby/clans/search.h"
#include "game/lobby/clans/texts.h"
#include "game/lobby/people/user_profile_ui.h"
#include "game/match/characters/in_game_send.h"
#include "game/match/controls/input_manager.h"
#include "messages/channels.h"
#include "messages/clan_cards.h"
#include "messages/match.h"
#include "messages/match_start.h"
#include "messages/rooms.h"
#include "online_game.h"
#include "servers/accounts/accounts.h"

using UserInfo::Clan, UserInfo::User;

namespace {

struct ClanScreen : testing::Test {
  void Enter(const std::string& name) {
    game.EnterLobby(name);
    Open();
  }
  void Open() { game.Do("open LobbyClanUI\nwait 30"); }
  std::string ShownClan() {
    auto screen = UIManager::GetOpen<LobbyClanUI>();
    return screen && screen->hasClanModule->IsActive() ? std::string(screen->clanInfo.clanName->text) : "";
  }
  // Returns the text of the message box, and closes it.
  std::string Read() {
    game.Do("wait 20");
    const std::string text = game.Message();
    if (!text.empty()) game.CloseMessage();
    return text;
  }
  std::vector<std::string> Clans() {
    return Shown<ClanRecruitOBJ>([](ClanRecruitOBJ& row) { return row.clan_name->text; });
  }
  std::vector<std::string> Members() {
    return Shown<ClanMemberOBJ>([](ClanMemberOBJ& row) { return row.member.nickName; });
  }
  std::string Mates() {  // on the clan's first page
    game.Do("press clanTaps[0]\nwait 5");
    auto names = Shown<ClanMateOBJ>([](ClanMateOBJ& row) { return row.nickname->text; });
    std::sort(names.begin(), names.end());
    return fmt::format("{}: {}", UIManager::GetOpen<LobbyClanUI>()->clanInfo.clanMemberCnt->text,
                       fmt::join(names, " "));
  }
  template <class Row, class F>
  std::vector<std::string> Shown(F nameOf) {
    std::vector<std::string> names;
    UIManager::GetOpen<LobbyClanUI>()->object().Each<Row>([&](Row& row) { names.push_back(nameOf(row)); }, false);
    return names;
  }

  OnlineGame game;
};

}  // namespace

TEST_F(ClanScreen, FoundsAClan) {
  Enter("recruit");
  game.Do("press joinTaps[1]\nwait 5");
  auto found = [&](const char* name) {
    game.Do("type createClanName " + std::string(name) + "\npress found");
    return Read();
  };
  EXPECT_EQ(found("x"), GetText(Texts::clanNameTooShort));
  EXPECT_NE(found("Sea_Dogs").find("[_]"), std::string::npos);
  EXPECT_EQ(found("Dockers"), GetText(Texts::clanNameTaken));
  EXPECT_EQ(User().salary, 50000);
  EXPECT_EQ(found("Foxes"), GetText(Texts::clanFounded));
  EXPECT_EQ(User().salary, 30000);
  EXPECT_TRUE(IsClanMaster());
  EXPECT_EQ(ShownClan(), "Foxes");

  game.Do("type clanAnnouncement Foxes only\npress manageTaps[1]\npress disband\nwait 20\npress TextUI/Button[1]");
  game.Do("wait 20\npress joinTaps[1]\nwait 5");
  EXPECT_EQ(found("Gulls"), GetText(Texts::clanFounded));
  game.Do("expect clanAnnouncement 1");
  EXPECT_EQ(UIManager::GetOpen<LobbyClanUI>()->board->masterPage->clanAnnouncement->text, "") << "of the last clan";
}

TEST_F(ClanScreen, DoesNotDenyClansBeforeTheirListArrives) {
  game.EnterLobby("recruit");
  game.servers.Break("game:slow");
  Open();
  EXPECT_FALSE(UIManager::GetOpen<LobbyClanUI>()->search->noClans->IsActive());
  game.EndFault("game");
  game.Do("expect ClanRecruitOBJ[\"Dockers\"] 5");
}

TEST_F(ClanScreen, JoinsAClanOnceAccepted) {
  Enter("recruit");
  EXPECT_EQ(Clans(), std::vector<std::string>{"Dockers"});
  const auto offers = [&] { return Shown<ClanRecruitOBJ>([](ClanRecruitOBJ& row) { return row.joinText->text; }); };
  EXPECT_EQ(offers(), std::vector<std::string>{"Join"});
  game.servers.Ask("veteran", ClanUpdateBaseInfoReq{0, ClanJoinKind::OnApproval});
  game.Do("press refresh\nwait 20");
  EXPECT_EQ(offers(), std::vector<std::string>{"Ask to join"});
  game.Do("press ClanRecruitOBJ[\"Dockers\"]\nexpect Clan_Join_Req_Button[\"ASK TO JOIN\"] 3\nkey back\nwait 20");
  game.Do("press ClanRecruitOBJ[\"Dockers\"]/join");
  EXPECT_EQ(Read(), GetText(Texts::askedToJoin));
  game.servers.Tell("recruit", ClanInviteAck{.inviter = "ann", .clan = "Foxes"});
  game.servers.Ask("veteran", ClanJoinAcceptReq{"Recruit"});
  EXPECT_EQ(Read(), "Dockers " + GetText(Texts::youAreMember));
  EXPECT_FALSE(UIManager::IsOpen<Popup_Clan_Invite>()) << "members can't join another clan";
  EXPECT_TRUE(World::Find("Sound/lobby/clan_news")) << "with a sound";
  EXPECT_EQ(Clan().clan_name, "Dockers");
  EXPECT_EQ(ShownClan(), "Dockers");
  game.Do("press clanTaps[1]\nwait 20");
  EXPECT_TRUE(World::Find("Sound/lobby/tab"));
  EXPECT_EQ(Members(), (std::vector<std::string>{"veteran", "Recruit"})) << "the master first";
}

TEST_F(ClanScreen, ReportsADisbandedClan) {
  Enter("recruit");
  game.servers.Ask("veteran", ClanCloseReq{});
  for (const char* button : {"ClanRecruitOBJ[\"Dockers\"]", "ClanRecruitOBJ[\"Dockers\"]/join"}) {
    game.Do(std::string("press ") + button);
    EXPECT_EQ(Read(), "Dockers " + GetText(Texts::wasDisbanded)) << button;
  }
}

// The whole life of a clan, with five players.
TEST_F(ClanScreen, ManagesMembersUntilTheClanIsDisbanded) {
  using enum GradeInClan;
  Enter("recruit");
  game.Do("press joinTaps[1]\npress joinKindTaps[1]\ntype createClanName Foxes\npress found");
  EXPECT_EQ(Read(), GetText(Texts::clanFounded));
  for (const char* name : {"ann", "bob", "cid", "dan"}) game.servers.Ask(name, ClanJoinReq{"Foxes"});
  game.Do("press clanTaps[5]\nwait 20\npress ClanApplyOBJ[\"dan\"]/reject");
  EXPECT_EQ(Read(), UIUtil::GetLanguageText(Texts::applicantRefused, {"dan"}));
  game.servers.Break("clan_join_accept:full");
  game.Do("wait 20\npress ClanApplyOBJ[\"ann\"]/accept");
  EXPECT_EQ(Read(), GetText(Texts::clanFull)) << "the application is still pending";
  game.EndFault("clan_join_accept:full");
  for (const char* name : {"ann", "bob", "cid"}) {
    game.Do("wait 20\npress ClanApplyOBJ[\"" + std::string(name) + "\"]/accept");
    EXPECT_EQ(Read(), UIUtil::GetLanguageText(Texts::applicantAccepted, {name}));
  }
  EXPECT_EQ(Mates(), "4: Recruit ann bob cid");
  game.Do("press clanTaps[4]\nwait 20");
  auto choose = [&](const char* who) { game.Do("wait 20\npress ClanMemberOBJ[\"" + std::string(who) + "\"]"); };
  auto grade = [&](int choice) {
    game.Do("press gradingTaps[" + std::to_string(choice) + "]\npress change_grade");
    return Read();
  };
  choose("ann");
  game.Do("press change_grade");
  EXPECT_EQ(Read(), GetText(Texts::gradeChanged)) << "to the grade selected at first";
  EXPECT_EQ(grade(1), GetText(Texts::chooseMember));
  choose("ann");
  EXPECT_EQ(grade(0), GetText(Texts::onlyOfficersBecomeMaster));
  game.servers.Break("clan_change_member_grade:refuse");
  EXPECT_EQ(grade(1), GetText(Texts::gradeNotChanged));
  EXPECT_EQ(Console::Run("tree clan_member_select"), "error: there is no clan_member_select now");
  game.EndFault("clan_change_member_grade:refuse");
  choose("ann");
  EXPECT_EQ(grade(1), GetText(Texts::gradeChanged));
  choose("Recruit");
  EXPECT_EQ(grade(1), GetText(Texts::masterStaysMaster));
  choose("bob");
  EXPECT_EQ(grade(3), GetText(Texts::memberRemoved));
  EXPECT_EQ(Members(), (std::vector<std::string>{"Recruit", "ann", "cid"}));
  EXPECT_EQ(Mates(), "3: Recruit ann cid");
  game.servers.Ask("cid", ClanQuitReq{});
  game.Do("wait 2");
  EXPECT_EQ(Mates(), "2: Recruit ann");

  game.Do("press leave\nwait 20\npress TextUI/Button[1]\nwait 20");
  EXPECT_EQ(Read(), GetText(Texts::masterCannotLeave));
  game.Do("press clanTaps[4]");
  choose("ann");
  EXPECT_EQ(grade(0), GetText(Texts::gradeChanged));
  EXPECT_EQ(Read(), UIUtil::GetLanguageText(Texts::yourNewGrade, {GetText(Texts::clanOfficer)}));
  EXPECT_FALSE(IsClanMaster());
  game.servers.Ask("ann", ClanCloseReq{});
  EXPECT_EQ(Read(), "Foxes " + GetText(Texts::wasDisbanded));
  EXPECT_FALSE(UserInfo::User().HasClan());
  EXPECT_EQ(ShownClan(), "");
  EXPECT_EQ(Clan().clan_member.Size(), 0u);
}

TEST_F(ClanScreen, LetsTheMasterChangeTextsAndJoinSettings) {
  Enter("veteran");
  game.Do("type clanNotice Training at eight\npress save_notice");
  EXPECT_EQ(Read(), GetText(Texts::clanNoticeSaved));
  EXPECT_EQ(Clan().clan_topic, "Training at eight");
  game.Do("type clanAnnouncement Join us\npress save_recruiting");
  EXPECT_EQ(Read(), GetText(Texts::recruitingSaved));
  game.Do("press manageTaps[1]\npress more_uiJoinKind\npress less_uiLimitGrade\npress save_joining");
  EXPECT_EQ(Read(), GetText(Texts::settingsSaved));

  game.servers.Ask("ann", ClanIntroduceReq{"Dockers"});
  const auto seen = Unpack<ClanIntroduceAck>(game.servers.TakeReceived("ann").back().payload);
  EXPECT_EQ(seen.introduction, "Join us");
  EXPECT_EQ(seen.joinKind, ClanJoinKind::OnApproval);
  EXPECT_EQ(seen.limitGrade, 4);
}

TEST_F(ClanScreen, LetsOfficersAcceptApplicants) {
  Enter("recruit");
  game.Do("press ClanRecruitOBJ[\"Dockers\"]/join");
  Read();
  EXPECT_NE(Console::Run("press clanTaps[4]"), "ok") << "not an officer yet";
  game.servers.Ask("veteran",
                   ClanChangeMemberGradeReq{.grade = uint16_t(GradeInClan::GRADE_STEP), .nickname = "Recruit"});
  Read();
  game.servers.Ask("veteran", ClanUpdateBaseInfoReq{0, ClanJoinKind::OnApproval});
  game.servers.Ask("ann", ClanJoinReq{"Dockers"});
  game.Do("press clanTaps[4]\nwait 20\npress ClanApplyOBJ[\"ann\"]/accept");
  EXPECT_EQ(Read(), UIUtil::GetLanguageText(Texts::applicantAccepted, {"ann"}));
  game.servers.Ask("bob", ClanJoinReq{"Dockers"});
  game.Do("press clanTaps[1]\nwait 20\npress clanTaps[4]\nwait 20");
  game.servers.Change("bob", [](servers::Account& bob) { bob.user.salary = 20000; });
  game.servers.Ask("bob", ClanCreateReq{"Foxes"});
  game.Do("press ClanApplyOBJ[\"bob\"]/accept");
  EXPECT_EQ(Read(), UIUtil::GetLanguageText(Texts::noLongerApplicant, {"bob"})) << "has a clan of his own by now";
  game.servers.Ask("cid", ClanJoinReq{"Dockers"});
  game.Do("press clanTaps[1]\nwait 20\npress clanTaps[4]\nwait 20");
  game.servers.Ask("veteran", ClanJoinAcceptReq{"cid"});
  game.Do("press ClanApplyOBJ[\"cid\"]/reject");
  EXPECT_EQ(Read(), UIUtil::GetLanguageText(Texts::noLongerApplicant, {"cid"})) << "has been accepted by the master";
  game.Do("press clanTaps[1]\nwait 20");
  EXPECT_EQ(Members(), (std::vector<std::string>{"veteran", "Recruit", "ann", "cid"}));
}

TEST_F(ClanScreen, SaysThatThePlayerWasRemovedWhileItOpens) {
  Enter("recruit");
  game.Do("press ClanRecruitOBJ[\"Dockers\"]/join");
  Read();
  game.Do("press exitBtn\nwait 30");
  game.servers.Break("game:slow");
  game.servers.Ask("veteran",
                   ClanChangeMemberGradeReq{.grade = uint16_t(GradeInClan::GRADE_MAX), .nickname = "Recruit"});
  Open();
  game.Do("wait 700");
  EXPECT_EQ(Read(), GetText(Texts::youWereRemoved)) << "not that the server doesn't respond";
}

TEST_F(ClanScreen, ShowsOneInvitationAfterTheOther) {
  game.EnterLobby("recruit");
  for (const char* clan : {"Foxes", "Gulls", "Foxes"}) game.servers.Tell("recruit", ClanInviteAck{.clan = clan});
  for (const char* clan : {"Foxes", "Gulls"}) {
    game.Do("wait 10");
    ASSERT_TRUE(UIManager::IsOpen<Popup_Clan_Invite>()) << clan;
    EXPECT_EQ(UIManager::GetOpen<Popup_Clan_Invite>()->clan_name->text, clan);
    game.Do("press Popup_Clan_Invite/decline");
  }
  EXPECT_FALSE(UIManager::IsOpen<Popup_Clan_Invite>());
}

// A room's invitation expires after five seconds.
TEST_F(ClanScreen, AnInvitationLeavesTimeToReadTheOneBelow) {
  game.EnterLobby("recruit");
  game.servers.Ask("ann", EnterChannelReq{User().my_channel});
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.Do("press rooms\nexpect WaitingRoomOBJ[\"duel\"] 5");
  game.servers.Ask("ann", InvitationReq{User().id, "come"});
  game.Do("expect Popup_InviteMessageUI/accept 1");
  game.servers.Tell("recruit", ClanInviteAck{.clan = "Foxes"});
  game.Do("expect Popup_Clan_Invite/decline 1\nwait 400\npress Popup_Clan_Invite/decline\nwait 200");
  game.Do("press Popup_InviteMessageUI/accept\nexpect Lobby_EnterRoomUI/readyButton 5");
}

TEST_F(ClanScreen, ShowsAgainWhatAMatchInterrupted) {
  game.EnterLobby("recruit");
  game.servers.Ask("ann", EnterChannelReq{User().my_channel});
  game.servers.Ask("ann", CreateRoomReq{.name = "duel", .maxUsers = 4});
  game.Do("press rooms\nexpect WaitingRoomOBJ[\"duel\"] 5\nwait 3\npress WaitingRoomOBJ[\"duel\"]");
  game.Do("press Lobby_WaitingRoomUI/join\nexpect readyButton 5\nwait 40\npress readyButton\nwait 10");
  game.servers.Tell("recruit", ClanInviteAck{.inviter = "ann", .clan = "Foxes"});
  game.servers.Tell("recruit", ClanPopupNotice{ClanPopupNotice::Removed});
  game.Do("wait 10");
  EXPECT_EQ(game.Message(), GetText(Texts::youWereRemoved));
  game.servers.Ask("ann", GameStartReq{});
  game.servers.SendInMatch("ann", EnterReq{});
  ASSERT_TRUE(game.Until([] { return InGameSend::ReadyToSend; }, 30));
  EXPECT_EQ(game.Message(), "");
  game.ReturnFromMatch();
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }, 20));
  EXPECT_EQ(Read(), GetText(Texts::youWereRemoved));
  game.Do("expect Popup_Clan_Invite/decline 1");
}

TEST_F(ClanScreen, ShowsAClanThatAcceptedThePlayerDuringSignIn) {
  game.servers.Change("recruit", [](servers::Account& account) {
    account.clanData.requests = {{"Dockers", 20260101}};
  });
  game.SignIn("recruit");
  game.Start();
  EXPECT_TRUE(game.Until([] { return User().nick == "Recruit"; }));
  game.servers.Ask("veteran", ClanJoinAcceptReq{.nickname = "Recruit"});
  game.Do("expect Lobby_MainUI 20");
  Open();
  EXPECT_EQ(ShownClan(), "Dockers");
}

// A late reply still counts, even though the player was told that the server didn't answer.
TEST_F(ClanScreen, AcceptsLateReplies) {
  Enter("recruit");
  game.Do("press joinTaps[1]\ntype createClanName Foxes");
  const auto late = [&](const char* request, const char* steps, const auto& answer) {
    game.servers.Break(std::string(request) + ":silent");
    game.Do(std::string(steps) + "\nwait 700");
    EXPECT_EQ(Read(), GetText(Texts::noAnswer));
    game.EndFault(request);
    game.servers.Tell("recruit", answer);
  };
  late("clan_create", "press found", ClanCreateAck{true});
  EXPECT_EQ(Read(), GetText(Texts::clanFounded));
  EXPECT_EQ(ShownClan(), "Foxes");
  late("clan_update_base_info", "press manageTaps[1]\npress save_joining", ClanUpdateBaseInfoAck{});
  EXPECT_EQ(Read(), GetText(Texts::settingsSaved));
  late("clan_close", "press manageTaps[1]\npress disband\nwait 20\npress TextUI/Button[1]", ClanCloseAck{});
  game.Do("wait 20");
  EXPECT_FALSE(User().HasClan());
  EXPECT_EQ(ShownClan(), "");
}

TEST_F(ClanScreen, KnowsAClanWhoseFoundingWasConfirmedDuringAMatch) {
  game.EnterLobby("recruit");
  game.Do("press rooms\nexpect practice 5\npress practice\nexpect Lobby_EnterRoomUI/startButton 5");
  game.Do("press startButton\nexpect InGameUI 30\nwait 10");
  game.servers.Tell("recruit", ClanCreateAck{true});
  game.Do("wait 10");
  game.ReturnFromMatch();
  EXPECT_TRUE(game.Until([] { return IsClanMaster(); }));
}

TEST_F(ClanScreen, WaitsAfterAMatchUntilOtherMessagesAreRead) {
  game.EnterLobby("recruit");
  game.Do("press rooms\nexpect practice 5\npress practice\nexpect Lobby_EnterRoomUI/startButton 5");
  game.Do("press startButton\nexpect InGameUI 30");
  game.servers.Tell("recruit", ClanPopupNotice{ClanPopupNotice::Removed});
  game.servers.Break("roomlist:silent");
  game.Do("wait 10");
  game.ReturnFromMatch();
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }, 30));
  EXPECT_EQ(Read(), GetText(Texts::noAnswer));
  EXPECT_EQ(Read(), GetText(Texts::youWereRemoved));
}

TEST_F(ClanScreen, SurvivesInconsistentPages) {
  Enter("recruit");
  const std::vector<ClanRecuitItem> one = {{"Foxes", "Ann"}, {"Gulls", "Bob"}},
                                    other = {{"Gulls", "Bob"}, {"Rats", "Cid"}};
  const struct {
    const char* what;
    std::vector<std::vector<ClanRecuitItem>> pages;
    std::vector<std::string> shown;
  } cases[] = {{"repeats itself", {one, one}, {"Foxes", "Gulls"}},
               {"overlaps", {other, one, {}}, {"Gulls", "Rats", "Foxes"}},
               {"falls silent", {one}, {"Foxes", "Gulls"}}};
  game.servers.Break("clan_wantedadlist:silent");
  for (auto& c : cases) {
    game.Do("press refresh");
    for (auto& page : c.pages) {
      game.servers.Tell("recruit", ClanWantedAdListAck{page});
      game.Do("wait 5");
    }
    game.Do("wait 700");
    EXPECT_EQ(Clans(), c.shown) << c.what;
  }
  game.Do("press refresh\nwait 700");
  EXPECT_EQ(Read(), GetText(Texts::noAnswer));
  EXPECT_EQ(Clans().size(), 2u) << "known clans stay in the list";
}

TEST_F(ClanScreen, ForgetsAClanThatRemovedThePlayerDuringAMatch) {
  Enter("recruit");
  game.Do("press ClanRecruitOBJ[\"Dockers\"]/join");
  EXPECT_EQ(Read(), "Dockers " + GetText(Texts::youAreMember));
  game.Do(
      "press exitBtn\nwait 30\npress rooms\nexpect Lobby_WaitingRoomUI/create 5\nwait 3\npress "
      "Lobby_WaitingRoomUI/create\npress Popup_CreateRoomUI/create\nexpect Lobby_EnterRoomUI/startButton 5");
  game.servers.Ask("ann", EnterChannelReq{11});
  game.servers.Ask("ann", EnterRoomReq{"", 1});
  game.servers.Ask("ann", GameReadyReq{StatusType::Ready});
  game.Do("wait 70\npress startButton");
  game.servers.SendInMatch("ann", EnterReq{});
  ASSERT_TRUE(game.Until([] { return InGameSend::ReadyToSend && !InputBlock::All; }, 30));
  game.servers.Ask("veteran",
                   ClanChangeMemberGradeReq{.grade = uint16_t(GradeInClan::GRADE_MAX), .nickname = "Recruit"});
  game.Do("wait 10");
  EXPECT_FALSE(UserInfo::User().HasClan());
  EXPECT_EQ(game.Message(), "") << "no message during a match";
  game.servers.Tell("recruit", ClanInviteAck{.inviter = "ann", .clan = "Foxes"});
  game.Do("wait 10");
  game.ReturnFromMatch();
  EXPECT_TRUE(game.Until([&] { return !game.Message().empty(); }, 20));
  EXPECT_EQ(Read(), GetText(Texts::youWereRemoved)) << "but afterwards";
  game.Do("expect Popup_Clan_Invite/decline 1\npress Popup_Clan_Invite/decline");
  game.Do("expect Lobby_EnterRoomUI 5\nwait 30");
  Open();
  EXPECT_EQ(Clans(), std::vector<std::string>{"Dockers"});
}

TEST_F(ClanScreen, OpensAProfileCardReceivedInSixParts) {
  Enter("veteran");
  game.Do("press clanTaps[1]\nwait 20\npress ClanMemberOBJ[\"Veteran\"]\nexpect Popup_UserProfileUI 5");
  UIManager::CloseUI<Popup_UserProfileUI>();
  auto tell = [&](const auto& part) {
    game.servers.Tell("veteran", part);
    game.Do("wait 3");
    return UIManager::IsOpen<Popup_UserProfileUI>();
  };
  for (int time = 0; time < 2; ++time) {
    EXPECT_FALSE(tell(ClanUserIdCardWeaponNotice{{{{{"A0111"}, {"A0240"}}}}}));
    EXPECT_FALSE(tell(ClanUserIdCardGameNotice{.rank = 7, .wins = 3}));
    EXPECT_FALSE(tell(ClanUserIdCardGameNotice{.text = "Hi", .army = 2, .wins = 4, .teamKills = 2}));
    EXPECT_FALSE(tell(ClanUserIdCardArmsNotice{{"B2003"}}));
    EXPECT_FALSE(tell(ClanUserIdCardMatchTeamNotice{}));
    EXPECT_FALSE(tell(ClanUserIdCardEtcInfoNotice{"Foxes", "Foxes"}));
    EXPECT_TRUE(tell(ClanUserIdCardClanGameInfoNotice{.allTime = {.wins = 5, .killsPerDeath = 1.57f}}));
    auto card = UIManager::GetOpen<Popup_UserProfileUI>();
    EXPECT_EQ(card->userNickText->text, "Veteran");
    EXPECT_EQ(card->userClanText->text, "Foxes");
    EXPECT_EQ(card->userCharacterText->text, "DELTA");
    EXPECT_EQ(card->userProfileMemo->text, "Hi");
    EXPECT_EQ(card->userIntergration[0]->text, "4");
    EXPECT_EQ(card->userIntergration[7]->text, "2");
    EXPECT_EQ(card->userClanInformation[1]->text, "5");
    EXPECT_EQ(card->userClanInformation[4]->text, "1.57");
    EXPECT_EQ(card->weaponSlotText[0].meleeWeaponText->text, "Shiv") << "the message doesn't name its place in the set";
    if (time == 0) card->OnClose();
  }

  game.Do("press Popup_UserProfileUI/Clan");
  tell(ClanUserIdCardClanGameInfoNotice{.allTime = {.wins = 6}});
  auto card = UIManager::GetOpen<Popup_UserProfileUI>();
  EXPECT_EQ(card->userClanInformation[1]->text, "6") << "a later part updates the card";
  EXPECT_EQ(card->userIntergration[0]->text, "4");
  tell(ClanUserIdCardWeaponNotice{});
  tell(ClanUserIdCardGameNotice{});
  tell(ClanUserIdCardArmsNotice{});
  tell(ClanUserIdCardMatchTeamNotice{});
  tell(ClanUserIdCardEtcInfoNotice{"Foxes", "Foxes"});
  EXPECT_TRUE(card->InfoBox[3]->IsActive()) << "without leaving the page, even after all parts";
}

TEST_F(ClanScreen, SurvivesAFuzzingServer) {
  FuzzingServer server;
  NetContent::onReceived = [&](const Packet& packet) { server.Record(packet); };
  Enter("veteran");
  for (auto& news : {ClanPopupNotice::Joined, ClanPopupNotice::NewGrade, ClanPopupNotice::Removed})
    server.Record(Pack(ClanPopupNotice{news, "3"}));
  server.Record(Pack(ClanInviteAck{.inviter = "Ann", .clan = "Foxes"}));
  server.Record(Pack(ClanIntroduceAck{.founded = "2026.01.02"}));
  for (int tab = 1; tab <= 5; ++tab) {
    game.Do("press clanTaps[" + std::to_string(tab) + "]\nwait 20");
    for (uint64_t sequence = 1; sequence <= 3; ++sequence)
      EXPECT_EQ(server.Send(sequence, 200), "") << "sequence " << sequence << " on tab " << tab;
  }
  NetContent::onReceived = nullptr;
}
