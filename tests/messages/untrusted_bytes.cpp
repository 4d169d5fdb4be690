#include "messages/account.h"
#include "messages/catalogue.h"
#include "messages/channels.h"
#include "messages/rooms.h"
#include "messages/sign_in.h"
#include "tests/messages/sample.h"

TEST(UntrustedBytes, AreReadAsFarAsPossible) {
  const std::tuple<uint16_t, const char*, const char*> cases[] = {
      // Three bytes are too few for an int32; they are left for the next fields.
      {XQ_ENTERCHANNEL_ACK, "010203", "XQ_ENTERCHANNEL_ACK result=0 channelType=0 entered=1"},
      {XQ_ENTERCHANNEL_ACK, "", "XQ_ENTERCHANNEL_ACK result=0 channelType=0 entered=0"},
      {XQ_SAVENICKNAME_ACK, "01 'Rex'",
       "XQ_SAVENICKNAME_ACK saved=1 nickname=\"\""},  // the terminating zero is missing
      {XQ_SAVENICKNAME_ACK, "07 'R'C3'x'00", "XQ_SAVENICKNAME_ACK saved=1 nickname=\"R\uFFFDx\""},
      {XQ_SAVENICKNAME_ACK, "01 EDA080 C0AF 'ok'00",
       "XQ_SAVENICKNAME_ACK saved=1 nickname=\"\uFFFD\uFFFD\uFFFD\uFFFD\uFFFDok\""},
      // The count claims four billion members.
      {XQ_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE, "FFFFFFFF 0201 03",
       "XQ_PLATFORM_CLAN_TEAMALL_CHANGE_NOTICE seats=[{ user=258 pos=3 }]"},
      {XQ_TITLE_COMPLETELIST_NOTICE, "01000000 FEFFFFFF 0800000001",
       "XQ_TITLE_COMPLETELIST_NOTICE current=1 titles=[]"},
      {XQ_CONNECTION_ACK, "00 0700 FFFFFFFF 0102", "XQ_CONNECTION_ACK result=0 gameServer=7 serverKey=2 bytes"},
  };
  for (auto& [id, bytes, described] : cases) EXPECT_EQ(Describe({id, Bytes(bytes)}), described) << bytes;

  EXPECT_EQ(Unpack<UserDataInDbNotice>(Bytes("'Rex'")).nick, "");  // too short for its 16 bytes
  EXPECT_EQ(Unpack<UserDataInDbNotice>(Bytes("'Somchai Somchai!'")).nick, "Somchai Somchai!");
}

TEST(UntrustedBytes, WrittenValuesAreCutToWhatCanBeRead) {
  EXPECT_EQ(Hex(Pack(SaveNicknameAck{true, std::string("Re\0x", 4)}).payload), "01 52 65 00");

  UserDataInDbNotice thai{.nick = "สมชาย"};  // 15 bytes
  EXPECT_EQ(Unpack<UserDataInDbNotice>(Pack(thai).payload).nick, thai.nick);
  thai.nick += "ก";
  EXPECT_EQ(Unpack<UserDataInDbNotice>(Pack(thai).payload).nick, "สมชาย");

  ChannelListAck many{.channels = std::vector<XQ_CHANNEL>(300)};
  EXPECT_EQ(Unpack<ChannelListAck>(Pack(many).payload).channels.size(), 255u);
}
