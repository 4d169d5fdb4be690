#include "messages/match_rounds.h"

#include "tests/messages/sample.h"

TEST(Samples, EnteringAMatch) {
  ExpectSample(EndDataLoadingAck{.refused = 1}, "01");
  ExpectSample(IntrusionUserSerialNotice{.user = 258, .pos = 3}, "0201 03 00000000 0000");
}

TEST(Samples, Rounds) {
  ExpectSample(EndGameRoundReq{.winner = eTEAMFLAG::BLUETEAM}, "01");
  UserDeadNotice dead;
  dead.killer = 258;
  dead.dead = 259;
  dead.weapon = "M9";
  dead.headshot = true;
  dead.kills = 12;
  ExpectSample(dead, "0201 0301 'M9'00 01 0C000000");
  UserReviveNotice back;
  back.users = {{.user = 258, .set = 2, .spawn = 15}, {.user = 259, .set = 0, .spawn = 1}};
  ExpectSample(back, "02 0201 02000000 0F 0301 00000000 01");
}

TEST(Samples, MatchPlayers) {
  ExpectSample(LeaveGameNotice{.user = 258}, "0201");
  ExpectSample(PlatformIngameLoadingUserNotice{.user = 258}, "0201");
  ExpectSample(PlatformIngameBackgroundUserNotice{.background = true, .user = 258}, "01 0201");
}

TEST(Samples, MatchEnd) {
  ExpectSample(PlatformGerilaEventInfoAck{.eventRoom = true, .exp = 50, .sp = -20}, "01 32000000 ECFFFFFF");
  ExpectSample(PlatformHighestKillCountReq{.wins = 3}, "03");
  ExpectSample(SupplyBoxKeyReq{.event = 1909, .kills = 12}, "75070000 0C000000");
  ExpectSample(SaveEquipDurationInDbReq{.items = {{.item = 70000, .wear = 1000}, {.item = 2, .wear = 0}}},
               "02 70110100 E803 02000000 0000");
  ExpectSample(PlatformSaveClanPointReq{.roundWins = 5,
                                        .roundLosses = 3,
                                        .kills = 12,
                                        .deaths = 4,
                                        .assists = 2,
                                        .hits = 600,
                                        .hitsOnHeadAndBody = 400,
                                        .headshotKills = 6},
               "0500 0300 0C00 0400 02 5802 9001 06");
  ExpectSample(ExitGameReq{}, "00 00*40");
}
