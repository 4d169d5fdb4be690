#include "messages/match_start.h"
#include "tests/messages/sample.h"

TEST(Samples, MatchStart) {
  ExpectSample(GameStartAck{.started = true, .mode = EGameModeType::MODETYPE_TEAMSLAYER}, "01 09");
  ExpectSample(IntrusionModeReq{}, "0000 00");
  ExpectSample(IntrusionModeAck{.result = IntrusionModeAck::TooLate}, "08");
  ExpectSample(GameRoomStatusNotice{.status = Room_Info::Loading}, "01");
  ExpectSample(UserReadyNotice{.map = 57,
                               .room_type = EGameModeType::MODETYPE_TEAMSLAYER,
                               .mode = 1,
                               .condition = 2,
                               .autoFire = true,
                               .enemy = false,
                               .encrypt_key = 0x01020304,
                               .shootsync_key = 5,
                               .event_map = true,
                               .event_type = false,
                               .teamswap = true,
                               .address = "10.0.0.7",
                               .port = 27940},
               "39 09 01 02 01 00 04030201 05000000 00 00000000 00000000 01 00 01 '10.0.0.7'00 246D");
  ExpectSample(ClientLoadingNotice{.user = 258, .loading = true}, "0201 01");
  ExpectSample(PlayTimeNotice{.playTime = 10}, "0A");
  ExpectSample(DataLoadingStart{.room = 258}, "0201 00");
  ExpectSample(EndClientLoadingReq{}, "00");
  ExpectSample(UserRankNotice{.pos = 3, .rank = 300}, "03 2C010000");
  ExpectSample(IncreaseClassNotice{.rank = 12}, "0C000000 00");
  ExpectSample(
      SaveGamePointInDbReq{.character = 7,
                           .check = 900,
                           .roundWins = 5,
                           .roundLosses = 3,
                           .kills = 12,
                           .deaths = 4,
                           .sp = 400,
                           .assists = 2,
                           .checkConstant = 1000,
                           .hits = 60,
                           .rounds = 8,
                           .hitsOnHeadAndBody = 40,
                           .headshotKills = 6,
                           .roundsSurvived = 4,
                           .missions = 1},
      "01 07000000 64000000 84030000 0500 0300 0C00 0400 00000000 00000000 90010000 0000 02 E8030000 3C00 08 00 2800 06 00 04 01 00 00");
}

TEST(Samples, MemberDataForAMatch) {
  XQ_GAMEROOM_USERINFO ann{
      .pos = 3,
      .id = 258,
      .nickname = "Ann",
      .clan_name = "Foxes",
      .clan_mark_pos = 5,
      .clan_mark = "m",
      .rank = 6,
      .emblem_id = 12,
      .title_id = 13,
      .emblem_effect = -14,
      .id_in_room = 1,
      .country = 2,
      .character_type = 4,
      .league_rank = 7,
      .league_placement_grade = 8,
      .xq_equip_weapon_info = {{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19}},
      .nCode = 9};
  ann.character_equip_itemcode[0] = 300;
  ann.character_equip_itemcode[19] = 301;
  ExpectSample(
      UserDbInfoNotice{.member = ann},
      "00 0100 0201 0200 04 03 'Foxes'00 05 'm'00 06 07 08 0C000000 0D000000 F2FFFFFF 09000000 'Ann'00*13"
      " 0100  0100 0200 0300 0400 0500 06000000  0700 0800 0900 0A00 0B00 0C000000  0D00 0E00 0F00 1000 1100 1200 1300"
      "2C010000 00*72 2D010000");

  XQ_GAMEROOM_USERINFO bob{.id = 258,
                           .color_nickname = "3",
                           .rainbow = {1, {{2, 3}}},
                           .pcbang = true,
                           .crosshair = "x",
                           .change_speed = true,
                           .add_type = true,
                           .spray_id = 4,
                           .disguise_character = 5};
  ExpectSample(
      WebItemListNotice{.member = bob},
      "0201 0000 '3'00 00 01 'x'00  00 01 00 00 00 00 00 00 00 00 00 00 00 00 00 01  0400 0500 01 01000000 02000000 03000000");
  ExpectSample(BuffItemListNotice{.user = 258, .buffs = {7, -8}}, "0201 0000 02000000 07000000 F8FFFFFF");
}

TEST(RoomMembers, KeepFieldsThatANoticeDoesNotCarry) {
  XQ_GAMEROOM_USERINFO ann{.pos = 3, .id = 258, .nickname = "Ann", .color_nickname = "1", .rank = 6};
  Update(ann, WebItemListNotice{.member = {.id = 258, .color_nickname = "3", .double_up = true}});
  EXPECT_EQ(ann.color_nickname, "3");
  EXPECT_TRUE(ann.double_up);
  EXPECT_EQ(ann.nickname, "Ann");
  EXPECT_EQ(ann.rank, 6);
}
