#include "messages/clan_cards.h"
#include "messages/clan_names.h"
#include "messages/clans.h"
#include "tests/messages/sample.h"

TEST(Samples, FindingAndFoundingAClan) {
  ExpectSample(ClanWantedAdListReq{.page = 3, .kind = 4}, "00*4 0300 0000 0400 00 0000");
  ExpectSample(ClanWantedAdListAck{{{"Foxes", "Ann", 31, 2, ClanJoinKind::OnApproval}}},
               "0100 'Foxes'00 'Ann'00 1F000000 0200 0100");
  ExpectSample(ClanIntroduceAck{.founded = "2026.01.02",
                                .introduction = "Hi",
                                .mark = "m",
                                .connectionRatio = 1,
                                .allTime = {1, 2, 3, 4, 5},
                                .season = {6, 7, 8, 9, 10},
                                .members = 11,
                                .limitGrade = 4,
                                .joinKind = ClanJoinKind::OnApproval},
               "'2026.01.02'00 'Hi'00 'm'00 0000803F 01000000 02000000 03000000 04000000 05000000 06000000 07000000 "
               "08000000 09000000 0A000000 0B000000 0400 0100");
  ExpectSample(ClanJoinReq{.clan = "Foxes", .invited = 1}, "'Foxes'00 0100");
  ExpectSample(ClanJoinAck{ClanJoinAck::RankTooLow}, "FCFFFFFF");
  ExpectSample(ClanOverlapNameAck{ClanOverlapNameAck::Taken}, "FC");
  ExpectSample(ClanCreateReq{"Foxes", 3, ClanJoinKind::OnApproval}, "'Foxes'00 0300 0100");
}

TEST(Samples, OwnClan) {
  ExpectSample(OwnClanNotice{.clan_name = "Foxes",
                             .clan_master_name = "Ann",
                             .clan_member_count = 1,
                             .clan_regdate = "d",
                             .clan_total_count = 2,
                             .clan_win_count = 3,
                             .clan_lose_count = 4,
                             .clan_clanpoint = 5,
                             .clan_rank = 6,
                             .clan_rankrising = -1,
                             .clan_limit_grade = 7,
                             .clan_joinkind = ClanJoinKind::OnApproval,
                             .clan_topic = "t",
                             .clan_mark = "m"},
               "'Foxes'00 'Ann'00 01000000 'd'00 02000000 03000000 04000000 05000000 06000000 FFFFFFFF 0700 0100 't'00 "
               "'m'00");
  ExpectSample(ClanUserListReq{.page = 2}, "0200");
  ExpectSample(ClanUserListAck{.total = 9,
                               .members = {{.nickName = "Ann",
                                            .serverID = 1,
                                            .channelID = 2,
                                            .roomID = 3,
                                            .rank = 4,
                                            .gradeInClan = GradeInClan::GRADE_STEP,
                                            .country = 5}},
                               .loggedIn = 6},
               "0900 0100 'Ann'00 0100 0200 0300 0400 0200 00*8 05000000 0600");
  ExpectSample(ClanUserListKdaNotice{{{"Ann", 1, 2, 3}}}, "0100 'Ann'00 01000000 02000000 03000000");
  ExpectSample(ClanFightRecordAck{{1, -2, 3, 4, 5, 1, 2}, {6, 7, 8, 9, 10, 2, 1}},
               "01000000 FEFFFFFF 03000000 04000000 05000000 0000803F 00000040 06000000 07000000 08000000 09000000 "
               "0A000000 00000040 0000803F");
  ExpectSample(ClanTopRecordUserNotice{.allTime = {{{"a", 1}, {"b", 2}, {"c", 3}, {"d", 4}}}, .season = {{{"e", 5}}}},
               "'a'00 01000000 'b'00 02000000 'c'00 03000000 'd'00 04000000 'e'00 05000000 00*15");
  ExpectSample(ClanRankReq{.page = 2}, "00 0000 0000 0200 00");
  ExpectSample(ClanRankAck{{{"Foxes", "Ann", 1, 2, -3, 4, 5, 6}}},
               "0100 'Foxes'00 'Ann'00 01000000 02000000 FDFFFFFF 04000000 05000000 06000000");
}

TEST(Samples, ClanMembers) {
  ExpectSample(ClanWantedAdUpdateAck{ClanWantedAdUpdateAck::Saved}, "01000000");
  ExpectSample(ClanUpdateBaseInfoReq{3, ClanJoinKind::OnApproval}, "0300 0100");
  ExpectSample(ClanChangeMemberGradeReq{.page = 2, .grade = 4, .nickname = "Ann"}, "0200 0100 0400 'Ann'00");
  ExpectSample(ClanApplyMemberListAck{{{"Ann", 3, 20260102, 4}}}, "0100 'Ann'00 0300 06253501 04000000");
  ExpectSample(ClanJoinAcceptReq{"Ann", 1}, "'Ann'00 0100");
  ExpectSample(PlatformClanInviteAck{PlatformClanInviteAck::NotThisOne}, "FEFFFFFF");
  ExpectSample(ClanCheckAck{true, 258}, "01 0201");
  ExpectSample(
      ClanInviteAck{.inviter = "Ann",
                    .clan = "Foxes",
                    .members = 1,
                    .mark = "m",
                    .average = 1,
                    .founded = "d",
                    .allTime = {1, 2, 3, 4},
                    .season = {5, 6, 7, 8}},
      "'Ann'00 'Foxes'00 01000000 'm'00 0000803F 'd'00 00*16 01000000 02000000 03000000 04000000 00*16 05000000 "
      "06000000 07000000 08000000");
  ExpectSample(ClanPopupNotice{ClanPopupNotice::Removed, "Foxes"}, "8D00 'Foxes'00 00");
  ExpectSample(MessengerExAddClanMemberNotice{"Ann", 1, 2, 3}, "'Ann'00 00 0100 0200 0300");
}

TEST(Samples, ClanProfileCards) {
  ExpectSample(ClanUserIdCardGameNotice{.rank = 1,
                                        .text = "t",
                                        .army = 2,
                                        .emblem = 3,
                                        .title = 4,
                                        .wins = 5,
                                        .losses = 6,
                                        .kills = 7,
                                        .deaths = 8,
                                        .hits = 9,
                                        .hitsOnHeadAndChest = 10,
                                        .aliveRate = 11,
                                        .assistsPerRound = 1,
                                        .headshotKills = 12,
                                        .teamKills = 15,
                                        .missions = 13,
                                        .assists = 14},
               "01 't'00 0200 03000000 04000000 05000000 06000000 07000000 08000000 09000000 0A000000 0000 0B 00*4 "
               "0000803F 00*4 0C000000 0F000000 0D000000 0E000000 00*32");
  ExpectSample(ClanUserIdCardArmsNotice{{"B2003", "B2016"}}, "0200 'B2003'00 'B2016'00");
  ExpectSample(ClanUserIdCardWeaponNotice{{{{{"A0111"}, {"A0112"}}}, {}}},
               "0200 00 0200 'A0111'00 000000 'A0112'00 000000 0000");
  ExpectSample(ClanUserIdCardEtcInfoNotice{"c", "Foxes"}, "'c'00 'Foxes'00 00 00");
  ExpectSample(ClanUserIdCardClanGameInfoNotice{.allTime = {1, 2, 3, 4, 5, 1, 2}, .season = {6, 7, 8, 9, 10, 2, 1}},
               "00*22 01000000 02000000 03000000 04 05 0000803F 00000040 00*22 06000000 07000000 08000000 09 0A "
               "00000040 0000803F");
}

TEST(ClanNames, AreValidated) {
  using enum ClanNameError::Kind;
  const struct {
    const char* name;
    ClanNameError::Kind fault;
    const char* part = "";
  } cases[] = {{"High Tide 7", None},
               {"", Empty},
               {"   ", Empty},
               {"123456789012", None},
               {"1234567890123", TooLong},
               {"a", TooShort},
               {"Sea_Dogs", Letter, "_"},
               {"ทะเล", Letter, "ท"},
               {"Sea 개", Korean},
               {"Sea ㄱ", Letter, "ㄱ"},
               {"goddamn", Word, "DAM"},
               {"fxqf", Word, "XQ"},
               {"a\xff", Letter, "\xef\xbf\xbd"}};
  for (auto& c : cases) {
    const ClanNameError fault = CheckClanName(c.name);
    EXPECT_EQ(fault.kind, c.fault) << c.name;
    EXPECT_EQ(fault.part, c.part) << c.name;
  }
}
