#include "messages/sign_in.h"
#include "tests/messages/sample.h"

TEST(Samples, SessionServer) {
  ExpectSample(
      PlatformLoginReq{
          .platformType = PlatformType::Google, .platformId = "ann", .country = 2, .email = "a@b.c", .system = 1},
      "05000000 'ann'00 02000000 'a@b.c'00 01000000");
  ExpectSample(PlatformLoginReq{.platformType = PlatformType::Google, .platformId = "ann", .country = 2, .again = true},
               "05000000 'ann'00 02000000");
  ExpectSample(
      PlatformLoginReq{
          .platformType = PlatformType::Google, .country = 2, .email = "a@b.c", .system = 1, .withAccount = false},
      "05000000 02000000 'a@b.c'00 01000000");
  ExpectSample(PlatformLoginAck{.result = PlatformLoginAck::Banned, .usn = 258}, "FEFFFFFF 02010000");
  ExpectSample(
      LoginReq{.number = 513, .usn = 70000, .account = "account", .longNumber = -2, .region = "abcd", .token = "T0ken"},
      "0102 70110100 'account'00 FEFFFFFFFFFFFFFF 'abcd'00 'T0ken'00");
  ExpectSample(LoginAck{.result = LoginAck::TryLater, .loginServer = 260}, "05 0401");
  ExpectSample(ServerListReq{.loginServer = 260, .pcRoom = true}, "0401 01");
  ExpectSample(
      ServerListAck{.usn = 70000,
                    .servers = {{eGameServerType::Normal, 3, 940, 1000, "One"}, {eGameServerType::Clan, 4, 1, 2, ""}}},
      "70110100 0200  00 0300 AC03 E803 'One'00  02 0400 0100 0200 00");
  ExpectSample(ServerIpReq{.loginServer = 260, .server = 3}, "0401 0300");
  ExpectSample(ServerIpAck{.address = {0x31, 0xFF, 0x00}}, "31 FF 00");
  ExpectSample(ReloginReq{.usn = 70000, .timestamp = 0xFFFFFFFF, .loginServer = 260}, "70110100 FFFFFFFF 0401");
  ExpectSample(ReloginAck{.accepted = true}, "01");
}

TEST(Samples, GameServerConnection) {
  ExpectSample(UserGameServerIpAck{.address = "10.0.0.7"}, "00000000 '10.0.0.7'00");
  ExpectSample(ConnectionReq{.loginServer = 260, .usn = 70000, .withKey = false}, "0401 70110100");
  ExpectSample(ConnectionReq{.loginServer = 260, .usn = 70000, .publicKey = {0x30, 0x81}},
               "0401 70110100 02000000 30 81");
  ExpectSample(ConnectionAck{.result = ConnectionAck::Refused, .gameServer = 9, .serverKey = {7, 8, 9}},
               "01 0900 03000000 07 08 09");
  ExpectSample(SendUserDataReq{.account = "account", .region = "abcd", .localAddress = "10.0.0.7"},
               "00000000 00000000 'account'00 'abcd'00 '10.0.0.7'00");
  ExpectSample(SendUserDataAck{.accepted = true}, "01");
  ExpectSample(GetDbDataReq{.platformId = "ann", .platformType = PlatformType::VARNID}, "'ann'00 08000000");
  ExpectSample(ExitGameServerAck{.timestamp = 0x01020304}, "04030201");
  ExpectSample(PlatformServerListAck{.servers = {{eGameServerType::Clan, 4, 1, 2, "Two"}}},
               "00000000 0100 02 0400 0100 0200 'Two'00");
  ExpectSample(PlatformServerIpReq{.server = 3}, "0300");
  ExpectSample(MessengerExLoginAck{MessengerExLoginAck::Result(-1)}, "FFFFFFFF");
}

TEST(Samples, Nickname) {
  ExpectSample(PlatformRandomNicknameAck{.nickname = "Rex"}, "'Rex'00");
  ExpectSample(CheckOverlapNicknameReq{.nickname = "Rex"}, "'Rex'00");
  ExpectSample(CheckOverlapNicknameAck{.taken = true}, "01");
  ExpectSample(SaveNicknameReq{.nickname = "Rex"}, "'Rex'00");
  ExpectSample(SaveNicknameAck{.saved = true, .nickname = "Rex"}, "01 'Rex'00");
  ExpectSample(SetItemAttributeReq{.item = 1029, .value = "Rex"}, "0504 'Rex'00");
  ExpectSample(PlatformNicknameSendReq{.nickname = "Rex"}, "'Rex'00");
}
