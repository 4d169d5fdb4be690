#include "messages/frames.h"

#include "tests/messages/sample.h"

TEST(Frames, CarryTheSamePayloadInBothFormats) {
  Packet packet{30000, {1, 2, 3}};
  EXPECT_EQ(Hex(ToTcpFrame(packet)), "03 00 00 00 30 75 01 02 03");
  EXPECT_EQ(Hex(ToUdpFrame(packet)), "0B 00 30 75 00 00 00 00 01 02 03");
  auto read = FromUdpFrame(ToUdpFrame(packet));
  ASSERT_TRUE(read);
  EXPECT_EQ(read->id, packet.id);
  EXPECT_EQ(read->payload, packet.payload);
  EXPECT_TRUE(ToUdpFrame({1, std::vector<uint8_t>(32760)}).empty());
}

TEST(Frames, AreExtractedFromAStreamInAnyChunks) {
  std::vector<uint8_t> stream;
  for (uint16_t id : {49, 50, 51}) {
    auto frame = ToTcpFrame({id, std::vector<uint8_t>(id % 3, 7)});
    stream.insert(stream.end(), frame.begin(), frame.end());
  }
  for (size_t piece = 1; piece <= stream.size(); ++piece) {
    TcpFrames frames;
    std::string read;
    for (size_t at = 0; at < stream.size(); at += piece) {
      frames.Feed({stream.data() + at, std::min(piece, stream.size() - at)});
      while (auto packet = frames.Next())
        read += std::to_string(packet->id) + ":" + std::to_string(packet->payload.size()) + " ";
    }
    EXPECT_EQ(read, "49:1 50:2 51:0 ") << "in pieces of " << piece;
  }
}

TEST(Frames, RejectInvalidLengths) {
  for (auto length : {"FFFFFFFF", "01000001"}) {  // -1 and one byte above the limit
    TcpFrames frames;
    frames.Feed(Bytes(std::string(length) + "3100"));
    EXPECT_FALSE(frames.Next());
    EXPECT_TRUE(frames.Broken()) << length;
  }
  for (auto datagram : {"0700 3100 00000000", "FFFF 3100 00000000", "0900 3100 00000000", "0800 3100 000000"})
    EXPECT_FALSE(FromUdpFrame(Bytes(datagram))) << datagram;
  EXPECT_TRUE(FromUdpFrame(Bytes("0800 3100 00000000 FF")));  // bytes after the frame are ignored
}
