#include "localserver/clans.h"

#include <gtest/gtest.h>

#include "game/messages/account.h"
#include "game/messages/find.h"
#include "game/messages/possessions.h"
#include "game/messages/rooms.h"
#include "sign_in.h"

using namespace localserver;

namespace {

struct ClanPeople : testing::Test {
  void TearDown() override { EXPECT_EQ(servers.Complaints(), std::vector<std::string>()); }

  RawClient Enter(const std::string& name) {
    RawClient client = InLobby(servers, name);
    client.Ask<SaveNicknameAck>(SaveNicknameReq{name});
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

TEST_F(ClanPeople, CostMoneyAndHaveNamesOfTheirOwn) {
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
  EXPECT_FALSE(rich.Ask<ClanCreateAck>(ClanCreateReq{"Wolves"}).founded) << "one is enough";
  EXPECT_EQ(rich.Ask<OwnClanNotice>(ClanInfoReq{}).clan_master_name, "recruit");
}

TEST_F(ClanPeople, TakePeopleInPromoteThemAndLetThemGo) {
  using enum GradeInClan;
  EXPECT_EQ(bob.Ask<ClanJoinAck>(ClanJoinReq{"Dockers"}).result, ClanJoinAck::Sent);
  EXPECT_EQ(Hears(bob), ClanPopupNotice::Joined) << "it is open to all";
  EXPECT_EQ(ann.Receive<MessengerExAddClanMemberNotice>()->nickname, "bob");

  ann.Ask<ClanUpdateBaseInfoAck>(ClanUpdateBaseInfoReq{0, ClanJoinKind::OnApproval});
  EXPECT_EQ(cid.Ask<ClanJoinAck>(ClanJoinReq{"Dockers"}).result, ClanJoinAck::Sent);
  EXPECT_EQ(cid.Ask<ClanJoinAck>(ClanJoinReq{"Dockers"}).result, ClanJoinAck::AskedAlready);
  EXPECT_EQ(GradeOf("cid"), GRADE_NOCLAN);
  EXPECT_EQ(ann.Ask<ClanApplyMemberListAck>(ClanApplyMemberListReq{}).applicants.at(0).nickname, "cid");
  ann.Send(ClanJoinAcceptReq{"cid"});
  EXPECT_EQ(Hears(cid), ClanPopupNotice::Joined);
  EXPECT_TRUE(ann.Ask<ClanApplyMemberListAck>(ClanApplyMemberListReq{}).applicants.empty());

  EXPECT_NE(Grade(GRADE_ADMIN, "bob"), 0) << "he is no officer";
  EXPECT_EQ(Grade(GRADE_STEP, "bob"), 0);
  EXPECT_EQ(Hears(bob), ClanPopupNotice::NewGrade);
  EXPECT_EQ(bob.Ask<ClanChangeMemberGradeAck>(ClanChangeMemberGradeReq{.grade = 4, .nickname = "cid"}).result, -1)
      << "only the master";
  EXPECT_EQ(Grade(GRADE_MAX, "cid"), 0);
  EXPECT_EQ(Hears(cid), ClanPopupNotice::Removed);
  EXPECT_EQ(ann.Ask<ClanQuitAck>(ClanQuitReq{}).result, 1) << "a master can't leave his people";

  EXPECT_EQ(Grade(GRADE_ADMIN, "bob"), 0);
  EXPECT_EQ(Hears(ann), ClanPopupNotice::NewGrade);
  EXPECT_EQ(GradeOf("veteran"), GRADE_STEP) << "there is one master";
  EXPECT_EQ(ann.Ask<ClanCloseAck>(ClanCloseReq{}).result, 1);
  EXPECT_EQ(bob.Ask<ClanCloseAck>(ClanCloseReq{}).result, 0);
  EXPECT_EQ(Hears(ann), ClanPopupNotice::Closed);
  EXPECT_TRUE(ann.Ask<ClanWantedAdListAck>(ClanWantedAdListReq{}).clans.empty());
}

TEST_F(ClanPeople, InviteWhoIsFreeAndHere) {
  using enum PlatformClanInviteAck::Result;
  auto invite = [&](const char* name) { return ann.Ask<PlatformClanInviteAck>(PlatformClanInviteReq{name}).result; };
  ann.Ask<ClanUpdateBaseInfoAck>(ClanUpdateBaseInfoReq{4, ClanJoinKind::OnApproval});
  EXPECT_EQ(invite("nobody"), NotHim);
  EXPECT_EQ(invite("veteran"), NotHim) << "has a clan";
  EXPECT_EQ(bob.Ask<ClanJoinAck>(ClanJoinReq{"Dockers", 1}).result, ClanJoinAck::RankTooLow) << "nobody invited him";
  EXPECT_EQ(invite("bob"), Sent);
  EXPECT_EQ(bob.Receive<ClanInviteAck>()->clan, "Dockers");
  EXPECT_EQ(bob.Ask<ClanJoinAck>(ClanJoinReq{"Dockers", 1}).result, ClanJoinAck::Sent) << "whatever his rank";
  EXPECT_EQ(Hears(bob), ClanPopupNotice::Joined);
}
