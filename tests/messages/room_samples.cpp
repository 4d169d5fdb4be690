#include "messages/rooms.h"
#include "tests/messages/sample.h"

namespace {
XQ_GAMEROOM_USERINFO Ann() {
  return {.pos = 3,
          .id = 258,
          .nickname = "Ann",
          .color_nickname = "3",
          .clan_name = "Foxes",
          .color_clan_name = "4",
          .clan_mark_pos = 5,
          .clan_mark = "m",
          .rank = 6,
          .redcap = true,
          .force_define_id = 7,
          .team_kill = 8,
          .total_game = 9,
          .out_rate = 10,
          .kick_count = 11,
          .emblem_id = 12,
          .title_id = 13,
          .emblem_effect = -14,
          .rainbow = {15, {{16, 17}}},
          .nCode = 18};
}
}  // namespace

TEST(Samples, EnteringARoom) {
  ExpectSample(CreateRoomReq{.mode = EGameModeType::MODETYPE_TEAMSLAYER,
                             .name = "duel",
                             .maxUsers = 16,
                             .autoFire = true,
                             .inGameView = false,
                             .isPrivate = true,
                             .password = "pw",
                             .titleColor = 2,
                             .observers = true,
                             .spectatorPassword = "sp",
                             .intrude = false,
                             .teamSwap = true},
               "09 'duel'00 10 01 00 01 'pw'00 02 01 'sp'00 00 01");
  ExpectSample(CreateRoomAck{.result = CreateRoomAck::WrongSettings, .room = 258}, "02 0201");
  ExpectSample(EnterRoomReq{.password = "pw", .room = 258}, "00000000 'pw'00 0201");
  ExpectSample(EnterRoomAck{.result = EnterRoomAck::Full}, "00000000 05 00000000");
  ExpectSample(PlatformQuickMatchCheckAck{.allowed = true}, "01");
  ExpectSample(QuickJoinAck{QuickJoinAck::Refused}, "01");
  ExpectSample(GameRoomIdNotice{.room = 258, .captain = "Ann"}, "0201 'Ann'00 00");
  ExpectSample(InvitationReq{.user = 258, .message = "Come"}, "0201 'Come'00");
  ExpectSample(InvitationAck{.room = 258,
                             .inviter = "Ann",
                             .message = "Come",
                             .password = "pw",
                             .gameType = EGameModeType::MODETYPE_TEAM,
                             .condition = 2,
                             .map = 57,
                             .intrude = true},
               "0201 'Ann'00 00 'Come'00 'pw'00 01 02 39 00 01 00");
}

TEST(Samples, RoomMembers) {
  XQ_GAMEROOM_USERINFO ann = Ann();
  ExpectSample(
      EnterRoomNotice{.member = ann},
      "0201 'Ann'00 03 '3'00 'Foxes'00 '4'00 05 'm'00 06 01 0700 08000000 09000000 0A 0B000000 0C000000 0D000000 F2FFFFFF"
      "0F 12000000 01000000 10000000 11000000");
  ann.captain = true;
  ann.ready = StatusType::LoadingEnd;
  ann.client_loading = true;
  ann.team_viproom = true;
  ExpectSample(
      UserListInRoomAck{.members = {ann},
                        .room_type = EGameModeType::MODETYPE_TEAMSLAYER,
                        .condition = 2,
                        .autoFire = true,
                        .enemy = false,
                        .intrude = true,
                        .map = 57,
                        .teamswap = false,
                        .observer = true},
      "01  03 0201 'Ann'00 '3'00 'Foxes'00 '4'00 05 'm'00 06 01 0700 08000000 09000000 0A 01 04 01 0B000000 0C000000 0D000000 F2FFFFFF"
      "12000000 0F 01000000 10000000 11000000 01"
      "09 02 01 00 01 39 00 01");
  ExpectSample(LeaveRoomNotice{.user = 258}, "0201");
  ExpectSample(ForcedLeaveRoomReq{.user = 258}, "0201");
  ExpectSample(UserLocationReq{.pos = 3}, "03");
  ExpectSample(UserLocationAck{.result = UserLocationAck::Taken, .user = 258, .pos = 3}, "01 0201 03");
  ExpectSample(ChangeOrderNotice{.user = 258, .superOrder = true}, "0201 01");
  ExpectSample(PlatformClanTeamAllChangeNotice{.seats = {{258, 3}, {259, 4}}}, "02000000 0201 03 0301 04");
  ExpectSample(GameReadyReq{.status = StatusType::Inventory}, "00 00 05 00");
  ExpectSample(GameReadyAck{.status = StatusType::Inventory}, "00 00 05 00");
  ExpectSample(GameReadyNotice{.user = 258, .status = StatusType::Ready}, "0201 01");
  ExpectSample(AllUserStateNotice{.states = {{258, StatusType::Ready}, {259, StatusType::Ingame}}},
               "02 0201 01 0301 03");
  ExpectSample(ChangeMainEmblemNotice{.user = 258, .emblem = 1, .title = 2, .emblemEffect = -3},
               "0201 01000000 02000000 FDFFFFFF");
  ExpectSample(PlatformChangeNicknameNotice{.user = 258, .nickname = "Ann"}, "0201 'Ann'00");
  ExpectSample(PlatformChangeNicknameColorNotice{.user = 258, .color = "3"}, "0201 '3'00");
  ExpectSample(PlatformClanCloseNotice{.nickname = "Ann"}, "'Ann'00");
  ExpectSample(PlatformClanJoinNotice{.nickname = "Ann", .clan = "Foxes"}, "'Ann'00 'Foxes'00");
}

TEST(Samples, RoomSettings) {
  ExpectSample(ChangeGameTypeReq{.mode = EGameModeType::MODETYPE_TEAMSLAYER}, "09");
  ExpectSample(ChangeGameTypeAck{.mode = EGameModeType::MODETYPE_TEAMSLAYER}, "09");
  ExpectSample(ChangeVictoryConditionReq{.condition = 10}, "0A");
  ExpectSample(ChangeVictoryConditionAck{.condition = 10}, "0A");
  ExpectSample(ChangeTeamSwapReq{.teamSwap = true}, "01");
  ExpectSample(ChangeTeamSwapAck{.teamSwap = true}, "01");
  ExpectSample(ChangeThirdViewReq{.autoFire = true}, "01");
  ExpectSample(ChangeThirdViewAck{.autoFire = true}, "01");
  ExpectSample(ChangeIntrudeReq{.intrude = true}, "01");
  ExpectSample(ChangeIntrudeAck{.intrude = true}, "01");
  ExpectSample(ChangeGameMapReq{.map = 57}, "39");
  ExpectSample(ChangeMapNotice{.map = 57}, "39");
}

TEST(Samples, ProfileCard) {
  ExpectSample(CharacterInfoCReq{.user = 258}, "02010000");
  ExpectSample(
      CharacterInfoCAck{.rank = 1,
                        .winRate = 2,
                        .killsPerDeath = 1.5,
                        .accuracy = 3,
                        .survivalRate = 4,
                        .army = 5,
                        .escapes = 6,
                        .assists = 7,
                        .assistsPerRound = -2,
                        .headshotKills = 8,
                        .teamKills = 9,
                        .missions = 10,
                        .clan = "Foxes",
                        .emblem = 11,
                        .title = 12,
                        .wins = 13,
                        .losses = 14,
                        .text = "Hi",
                        .clanMark = "m",
                        .nickname = "Ann",
                        .characterType = 15,
                        .wares = {{{{"DA01", 1, 2, 3}}}, {}},
                        .items = {{"CA02", 4}}},
      "01 02 0000C03F 03 04 0500 06000000 07000000 000000C0 08000000 09000000 0A000000 'Foxes'00 00 0B000000 0C000000 00000000"
      "00 00000000  0D000000 0E000000 'Hi'00 00 'm'00 'Ann'00 0000 0200 0F"
      "01 'DA01'00 01 02 03  00"
      "01 'CA02'00 04");
}
