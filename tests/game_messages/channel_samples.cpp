#include "game/messages/channels.h"
#include "tests/game_messages/sample.h"

TEST(Samples, Channels) {
  ExpectSample(ChannelListReq{.atLogin = true}, "01");
  ExpectSample(ChannelListAck{.channels = {{"One", 294, 300, 8}, {"", 1, 2, 0}}}, "02  'One'00 2601 2C01 08000000  00 0100 0200 00000000");
  ExpectSample(EnterChannelReq{.channel = 5}, "05");
  ExpectSample(EnterChannelAck{.result = 3, .channelType = 8, .entered = true}, "03000000 08000000 01");
  ExpectSample(LeaveChannelReq{}, "");
  ExpectSample(LeaveChannelAck{}, "");
}
