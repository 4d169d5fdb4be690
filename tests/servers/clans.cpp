#include "servers/clans/clans.h"
#include "servers/accounts/accounts.h"

#include <gtest/gtest.h>

#include "messages/account.h"
#include "messages/find.h"
#include "messages/match_rounds.h"
#include "messages/match_start.h"
#include "messages/possessions.h"
#include "messages/rooms.h"
#include "servers/rooms/room.h"
#include "sign_in.h"
#include "tests/arms.h"

using namespace servers;

namespace {

struct ClanMembers : testing::Test {
  void TearDown() override { EXPECT_EQ(servers.Complaints(), std::vector<std::string>()); }

  RawClient Enter(const std::string& name) {
    RawClient client = InLobby(servers, name);
    servers.Change(name, [&](Account& account) { account.user.nick = name; });
    return client;
  }
  GradeInClan GradeOf(const std::string& name) {
    auto members = ann.Ask<ClanUserListAck>(ClanUserListReq{1}).members;
    auto* found = FindBy(members, &ClanMemberItem::nickName, name);
    return found ? found->gradeInClan : GradeInClan::GRADE_NOCLAN;
  }
  auto Grade(GradeInClan grade, const std::string& of) {
    return ann
        .Ask<ClanChangeMemberGradeAck>(ClanChangeMemberGradeReq{.page = 1, .grade = uint16_t(grade), .nickname = of})
        .result;
  }
  auto Hears(RawClient& client) {
    auto news = client.Receive<ClanPopupNotice>();
    return news ? news->reason : ClanPopupNotice::Reason();
  }

  Servers servers{Options::ForTests(CONTENT_FOLDER)};
  RawClient ann = Enter("veteran"), bob = Enter("bob"), cid = Enter("cid");
};

}  // namespace

TEST_F(ClanMembers, PayForAClanWithAUniqueName) {
  using enum ClanOverlapNameAck::Result;
  RawClient rich = Enter("recruit");
  auto check = [&](RawClient& client, const char* name) {
    return client.Ask<ClanOverlapNameAck>(ClanOverlapNameReq{name}).result;
  };
  EXPECT_EQ(check(rich, "dockers"), Taken);
  EXPECT_EQ(check(rich, "x"), WrongLength);
  EXPECT_EQ(check(rich, "a_b"), WrongLetter);
  EXPECT_EQ(check(bob, "Foxes"), TooPoor);
  EXPECT_EQ(check(rich, "Foxes"), Free);
  EXPECT_FALSE(bob.Ask<ClanCreateAck>(ClanCreateReq{"Foxes"}).founded);
  rich.Send(ClanCreateReq{"Foxes"});
  EXPECT_EQ(rich.Receive<GetSalaryNotice>()->salary, 30000);
  EXPECT_TRUE(rich.Receive<ClanCreateAck>()->founded);
  EXPECT_FALSE(rich.Ask<ClanCreateAck>(ClanCreateReq{"Wolves"}).founded) << "one clan per player";
  EXPECT_EQ(rich.Ask<OwnClanNotice>(ClanInfoReq{}).clan_master_name, "recruit");
}

TEST_F(ClanMembers, AreAcceptedPromotedAndRemoved) {
  using enum GradeInClan;
  EXPECT_EQ(bob.Ask<ClanJoinAck>(ClanJoinReq{"Dockers"}).result, ClanJoinAck::Sent);
  EXPECT_EQ(Hears(bob), ClanPopupNotice::Joined) << "the clan is open to all";
  EXPECT_EQ(ann.Receive<MessengerExAddClanMemberNotice>()->nickname, "bob");

  ann.Ask<ClanUpdateBaseInfoAck>(ClanUpdateBaseInfoReq{0, ClanJoinKind::OnApproval});
  EXPECT_EQ(cid.Ask<ClanJoinAck>(ClanJoinReq{"Dockers"}).result, ClanJoinAck::Sent);
  EXPECT_EQ(cid.Ask<ClanJoinAck>(ClanJoinReq{"Dockers"}).result, ClanJoinAck::AskedAlready);
  EXPECT_EQ(GradeOf("cid"), GRADE_NOCLAN);
  EXPECT_EQ(ann.Ask<ClanApplyMemberListAck>(ClanApplyMemberListReq{}).applicants.at(0).nickname, "cid");
  ann.Send(ClanJoinAcceptReq{"cid"});
  EXPECT_EQ(Hears(cid), ClanPopupNotice::Joined);
  EXPECT_TRUE(ann.Ask<ClanApplyMemberListAck>(ClanApplyMemberListReq{}).applicants.empty());

  EXPECT_NE(Grade(GRADE_ADMIN, "bob"), 0) << "not an officer";
  EXPECT_EQ(Grade(GRADE_STEP, "bob"), 0);
  EXPECT_EQ(Hears(bob), ClanPopupNotice::NewGrade);
  EXPECT_EQ(bob.Ask<ClanChangeMemberGradeAck>(ClanChangeMemberGradeReq{.grade = 4, .nickname = "cid"}).result,
            ClanChangeMemberGradeAck::Refused)
      << "only the master may";
  EXPECT_EQ(Grade(GRADE_MAX, "cid"), 0);
  EXPECT_EQ(Hears(cid), ClanPopupNotice::Removed);
  EXPECT_EQ(ann.Ask<ClanQuitAck>(ClanQuitReq{}).result, ClanQuitAck::Refused) << "the master can't leave the clan";

  EXPECT_EQ(Grade(GRADE_ADMIN, "bob"), 0);
  EXPECT_EQ(Hears(ann), ClanPopupNotice::NewGrade);
  EXPECT_EQ(GradeOf("veteran"), GRADE_STEP) << "there is only one master";
  EXPECT_EQ(ann.Ask<ClanCloseAck>(ClanCloseReq{}).result, ClanCloseAck::Refused);
  EXPECT_EQ(bob.Ask<ClanCloseAck>(ClanCloseReq{}).result, ClanCloseAck::Closed);
  EXPECT_EQ(Hears(ann), ClanPopupNotice::Closed);
  ann.Send(ClanJoinAcceptReq{"cid"});  // pressed before the notice arrived, which isn't an error
  EXPECT_TRUE(ann.Ask<ClanWantedAdListAck>(ClanWantedAdListReq{}).clans.empty());
}

TEST_F(ClanMembers, InviteOnlinePlayersWithoutAClan) {
  using enum PlatformClanInviteAck::Result;
  auto invite = [&](const char* name) { return ann.Ask<PlatformClanInviteAck>(PlatformClanInviteReq{name}).result; };
  ann.Ask<ClanUpdateBaseInfoAck>(ClanUpdateBaseInfoReq{4, ClanJoinKind::OnApproval});
  EXPECT_EQ(invite("nobody"), NotThisOne);
  EXPECT_EQ(invite("veteran"), NotThisOne) << "already in a clan";
  EXPECT_EQ(bob.Ask<ClanJoinAck>(ClanJoinReq{"Dockers", 1}).result, ClanJoinAck::RankTooLow) << "not invited";
  EXPECT_EQ(invite("bob"), Sent);
  EXPECT_EQ(bob.Receive<ClanInviteAck>()->clan, "Dockers");
  EXPECT_EQ(bob.Ask<ClanJoinAck>(ClanJoinReq{"Dockers", 1}).result, ClanJoinAck::Sent)
      << "an invitation ignores the rank";
  EXPECT_EQ(Hears(bob), ClanPopupNotice::Joined);
}

namespace {

// A room in the clans' channel with two Dockers and one Fox.
struct ClanWar : testing::Test {
  ClanWar() {
    Arm(servers, "veteran", "A0210");  // a Longshore
    servers.Ask("recruit", ClanCreateReq{"Foxes"});
    servers.Ask("bob", ClanJoinReq{"Dockers"});
    for (const char* name : {"veteran", "recruit", "bob"}) servers.Ask(name, EnterChannelReq{13});
    servers.Ask("veteran",
                CreateRoomReq{.mode = EGameModeType::MODETYPE_CLAN, .name = "war", .maxUsers = 8, .intrude = false});
    for (const char* name : {"bob", "recruit"}) {
      servers.Ask(name, EnterRoomReq{"", 1});
      servers.Ask(name, GameReadyReq{StatusType::Ready});
    }
  }
  template <class Answer, class Request>
  Answer Asked(const std::string& who, const Request& request) {
    servers.TakeReceived(who);
    servers.Ask(who, request);
    for (const Packet& packet : servers.TakeReceived(who))
      if (packet.id == uint16_t(Answer::id)) return Unpack<Answer>(packet.payload);
    ADD_FAILURE() << who << " got no reply";
    return {};
  }
  void Begin() {
    servers.Ask("veteran", GameStartReq{});
    for (const char* name : {"veteran", "recruit", "bob"}) {
      servers.SendInMatch(name, EnterReq{});
      servers.Ask(name, EndDataLoadingReq{});
    }
    servers.Advance(5);
  }
  uint16_t IdOf(const std::string& name) {
    return FindBy(servers.FindRoom(1)->state.members, &XQ_GAMEROOM_USERINFO::nickname, name)->id;
  }

  Servers servers{Options::ForTests(CONTENT_FOLDER)};
};

}  // namespace

TEST_F(ClanWar, SeatsEachClanInItsOwnTeam) {
  auto sides = [&] {
    const Room room = *servers.FindRoom(1);
    std::string sides;
    for (auto& member : room.state.members) sides += member.IsBlue() ? "b" : "r";
    return sides;
  };
  EXPECT_EQ(sides(), "rrb");
  EXPECT_NE(Asked<UserLocationAck>("bob", UserLocationReq{3}).result, 0);
  servers.Ask("veteran", PlatformClanTeamAllChangeReq{});
  EXPECT_EQ(sides(), "bbr") << "both teams swap";
  EXPECT_EQ(servers.FindRoom(1)->FreeSeat("Wolves"), 8) << "there is no place for a third one";
}

TEST_F(ClanWar, CountsForBothClansAndTheirMembers) {
  Begin();
  const uint16_t me = IdOf("veteran"), enemy = IdOf("recruit");
  for (int second = 0; second < 90 && servers.FindRoom(1)->status == Room_Info::Playing; ++second) {
    servers.SendInMatch("veteran", FireReq{me, "Longshore", {{.victim = enemy, .damage = 100}}});
    servers.Advance(1);
  }
  const auto dockers = Asked<OwnClanNotice>("veteran", ClanInfoReq{}),
             foxes = Asked<OwnClanNotice>("recruit", ClanInfoReq{});
  EXPECT_EQ(dockers.clan_win_count, 1u);
  EXPECT_EQ(foxes.clan_lose_count, 1u);
  EXPECT_EQ(foxes.clan_rank, 2u);
  for (int report = 0; report < 2; ++report) servers.Ask("veteran", PlatformSaveClanPointReq{.assists = 3});
  const auto best = Asked<ClanTopRecordUserNotice>("veteran", ClanFightRecordReq{}).allTime;
  EXPECT_EQ(best[ClanTopRecordUserNotice::Sniper].nickname, "veteran");
  EXPECT_EQ(best[ClanTopRecordUserNotice::Sniper].count, 5u) << "one per round";
  EXPECT_EQ(best[ClanTopRecordUserNotice::Assist].count, 3u) << "reported twice, counted once";
}

TEST_F(ClanWar, IsLostByTheTeamThatLeaves) {
  Begin();
  const auto removed =
      ClanChangeMemberGradeReq{.page = 1, .grade = uint16_t(GradeInClan::GRADE_MAX), .nickname = "bob"};
  EXPECT_EQ(Asked<ClanChangeMemberGradeAck>("veteran", removed).result, 0) << "in the middle of a match";
  servers.Ask("recruit", ExitGameReq{});
  EXPECT_EQ(Asked<OwnClanNotice>("veteran", ClanInfoReq{}).clan_win_count, 1u);
  EXPECT_EQ(Asked<ClanUserListAck>("veteran", ClanUserListReq{}).total, 1);
  servers.Ask("bob", EndClientLoadingReq{});
  EXPECT_EQ(servers.FindRoom(1)->state.members.size(), 1u) << "bob may finish the match, but not stay in the room";
  EXPECT_NE(
      Asked<CreateRoomAck>("bob", CreateRoomReq{.mode = EGameModeType::MODETYPE_CLAN, .name = "mine", .maxUsers = 8})
          .result,
      0)
      << "players without a clan can't create a clan match";
}
