#include "messages/chat.h"
#include "tests/messages/sample.h"

TEST(Samples, Chat) {
  ExpectSample(ChatInChannelAllReq{"Go!"}, "00 'Go!'00");
  ExpectSample(ChatInRoomAllReq{.type = 7, .text = "Go!"}, "07 'Go!'00");
  ExpectSample(ChatInRoomAllAck{.type = 7, .nickname = "Ann", .text = "Go!"}, "07 'Ann'00 'Go!'00");
  ExpectSample(MessengerExAllChatReq{.text = "Go!"}, "01 'Go!'00");
  ExpectSample(MessengerExWhisperReq{"Ann", "Go!"}, "00 'Ann'00 'Go!'00");
}
