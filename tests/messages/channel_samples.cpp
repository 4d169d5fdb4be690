#include "messages/channels.h"
#include "tests/messages/sample.h"

TEST(Samples, Channels) {
  ExpectSample(ChannelListReq{.atLogin = true}, "01");
  ExpectSample(ChannelListAck{.channels = {{"One", 294, 300, CHANNEL_TYPE::CT_RANK_CHANNEL}, {"", 1, 2}}},
               "02  'One'00 2601 2C01 08000000  00 0100 0200 00000000");
  ExpectSample(EnterChannelReq{.channel = 5}, "05");
  ExpectSample(
      EnterChannelAck{.result = EnterChannelAck::Full, .channelType = CHANNEL_TYPE::CT_RANK_CHANNEL, .entered = true},
      "03000000 08000000 01");
}

TEST(Samples, ChannelUsers) {
  XQ_CHANNELUSER ann{.id = 258,
                     .nickname = "Ann",
                     .color_codename = "3",
                     .woman = true,
                     .room_id = 7,
                     .emblem_id = 1,
                     .title_id = 2,
                     .emblem_effect = -3,
                     .rainbow = {4, {{0xFF00FF00, 5}}}};
  ExpectSample(UserListInChannelReq{.channel = 5, .withRooms = true}, "05 01");
  ExpectSample(UserListInChannelAck{.users = {ann}},
               "0000 0100  0201 'Ann'00 '3'00 01 0700 01000000 02000000 FDFFFFFF 04 01000000 00FF00FF 05000000");
  XQ_CHANNELUSER somewhere = ann;
  somewhere.room_id = 0;
  ExpectSample(UserListInChannelAck{.invitees = {{somewhere}, {somewhere}}, .withRooms = false},
               "0000 0200  0201 'Ann'00 '3'00 01 01000000 02000000 FDFFFFFF 04 01000000 00FF00FF 05000000"
               "           0201 'Ann'00 '3'00 01 01000000 02000000 FDFFFFFF 04 01000000 00FF00FF 05000000");
  ExpectSample(EnterChannelNotice{.user = somewhere},
               "01 'Ann'00 '3'00 0201 01000000 02000000 FDFFFFFF 04 01000000 00FF00FF 05000000");
  ExpectSample(LeaveChannelNotice{.user = 258}, "0201");
  ExpectSample(ChangeUserLocationNotice{.user = 258, .room = 7}, "0201 0700");
}

TEST(Samples, RoomList) {
  Room_Info room{.room_id = 258,
                 .game_type = EGameModeType::MODETYPE_TEAM,
                 .super = true,
                 .color_index = 2,
                 .room_name = "duel",
                 .captain = "Ann",
                 .color_captain = "3",
                 .currentuser_count = 4,
                 .maxuser_count = 16,
                 .room_private = true,
                 .room_status = Room_Info::Playing,
                 .room_intrude = true,
                 .room_teamswap = false,
                 .captain_emblem_id = 5,
                 .captain_title_id = 6,
                 .captain_rainbow = {7, {{8, 9}, {10, 11}}},
                 .obs_num = 12,
                 .obs_max = 13,
                 .obs_has_pass = true,
                 .autoFire = true};
  const std::string entry =
      "0201 01 01 02 'duel'00 'Ann'00 '3'00 04 10 01 02 01 00 01 05000000 06000000"
      "07 02000000 08000000 09000000 0A000000 0B000000  0C 0D 01";
  ExpectSample(RoomListAck{.rooms = {room, room}}, "0200" + entry + entry);
  ExpectSample(CreateRoomNotice{.room = room}, entry);
  ExpectSample(DeleteRoomNotice{.room = 258}, "0201");
  ExpectSample(ChangeRoomTypeNotice{.room = 258, .gameType = EGameModeType::MODETYPE_TEAMSLAYER}, "0201 09 00");
  ExpectSample(ChangeRoomCountNotice{.count = 5, .room = 258}, "05 0201");
  ExpectSample(ChangeRoomStatusNotice{.room = 258, .status = Room_Info::Playing}, "0201 02");
  ExpectSample(ChangeIntrudeNotice{.room = 258, .intrude = true}, "0201 01");
  ExpectSample(ChangeTeamSwapNotice{.room = 258, .teamSwap = true}, "0201 01");
  ExpectSample(ChangeRoomOrderNotice{.room = 258, .captain = "Ann", .color = "3", .rainbow = {1, {}}},
               "0201 'Ann'00 '3'00 01 00000000");
  ExpectSample(PlatformChangeThirdViewNotice{.room = 258, .autoFire = true}, "0201 01");
}
