#include "messages/catalogue.h"

#include <random>

#include "tests/messages/sample.h"

TEST(Catalogue, DescribesAnyPacket) {
  EXPECT_EQ(Describe({XQ_CREATEROOM_ACK, {0, 7, 0}}), "XQ_CREATEROOM_ACK result=0 room=7");
  EXPECT_EQ(Describe({XQ_LOGIN_REQ, Bytes("0102 70110100 'account'00 00*8 'abcd'00 'T0ken'00")}),
            "XQ_LOGIN_REQ number=513 usn=*** account=\"account\" longNumber=0 region=\"abcd\" token=***");
  EXPECT_EQ(Describe({XQ_MESSENGER_EX_WHISPER_REQ, Bytes("00 'ann'00 'a secret'00")}),
            "XQ_MESSENGER_EX_WHISPER_REQ nickname=\"ann\" text=***");
  EXPECT_EQ(Describe({XQ_CLAN_MAX, {1, 2}}), "XQ_CLAN_MAX (2 bytes)");
  EXPECT_EQ(Describe({65000, {}}), "message 65000 (0 bytes)");
}

// Whatever bytes arrive: what was parsed from them is serialised so that it parses to the same again.
TEST(Catalogue, SurvivesAnyBytes) {
  std::mt19937 random(1);
  const uint8_t likely[] = {0, 0, 0, 1, 2, 0x80, 0xFF, 'a', 0xC3};
  for (Server server : {Server::Lobby, Server::Match})
    for (uint16_t id : KnownMessages(server)) {
      for (int round = 0; round < 200; ++round) {
        Packet packet{id, std::vector<uint8_t>(random() % 300)};
        for (uint8_t& byte : packet.payload) byte = random() % 4 ? likely[random() % std::size(likely)] : random();
        Packet once{id, Rewrite(packet, server)};
        ASSERT_EQ(Hex(Rewrite(once, server)), Hex(once.payload)) << Describe(packet, server);
      }
    }
}
