#include "messages/profile.h"
#include "tests/messages/sample.h"

TEST(Samples, ProfileParts) {
  ExpectSample(UserProfileReq{.nickname = "Rex"}, "'Rex'00");
  ExpectSample(UserProfileInfoNotice{"Rex", 34, 5, 8, 3, 1, 9, 4, 100, 12, 40, 7, 6, 11, 12, 2, 1},
               "'Rex'00 22000000 05000000 08000000 03000000 01000000 09000000 04000000 00*8 64000000 0C000000 00*4 "
               "28000000 07000000 00*4 06000000 0B000000 0C000000 02000000 01000000");
  ExpectSample(UserProfileCharacterInfoNotice{411, {7, 8}}, "9B01 07 00*7 08 00*7 00*144");
  ExpectSample(UserProfileWareInfoNotice{{{1, {5}}, {2, {6}}}}, "0200 01000000 05000000 00*64 02000000 06000000 00*64");
  ExpectSample(UserProfileItemInfoNotice{{{.iasn = 5, .itemcode = "A0110", .duration = 10000, .timeleft = 7}}},
               "0100 00 05000000 'A0110' 000000 10270000 0700 00*4 00*4 00");
  ExpectSample(UserClanIdCardEtcInfoNotice{"dockers", "Dockers", "p", "m"}, "'dockers'00 'Dockers'00 'p'00 'm'00");
  ExpectSample(PlatformClanUserRecordNotice{1, 2, 3, 4, 5, 6, 7, 8, 9},
               "01000000 02000000 03000000 04000000 05000000 06000000 07000000 08000000 09000000");
  ExpectSample(UserProfileCheckReq{"Rex"}, "'Rex'00");
  ExpectSample(UserProfileCheckAck{UserProfileCheckAck::Known}, "01000000");
}

TEST(Samples, Rankings) {
  using enum RankingType;
  ExpectSample(PlatformRankingListReq{Fights}, "03000000");
  ExpectSample(PlatformMyRankingListReq{Wins}, "02000000");
  ExpectSample(PlatformRankingListAck{.type = Points, .points = {{1, 34, "Rex", 12345, 1.5f, "Crew", 2}}},
               "0100 01000000 01000000 22000000 'Rex'00 39300000 0000C03F 'Crew'00 02000000");
  ExpectSample(PlatformRankingListAck{.type = Wins, .wins = {{1, 34, "Rex", 3, 1, 75, "", 2}}},
               "0100 02000000 01000000 22000000 'Rex'00 03000000 01000000 00009642 00 02000000");
  ExpectSample(PlatformMyRankingListAck{.type = Fights, .fights = {4, 34, "Rex", 1.5f, 7, "Crew", 6, 2}},
               "0000 03000000 04000000 22000000 'Rex'00 0000C03F 07000000 00*4 'Crew'00 06000000 02000000");
}

TEST(Samples, NewEmblemsAndTitles) {
  ExpectSample(EmblemAcquireNotice{332, 15000}, "00 4C010000 983A0000");
  ExpectSample(TitleAcquireNotice{390, 15000}, "00 86010000 983A0000");
}
