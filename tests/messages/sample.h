#pragma once
#include <gtest/gtest.h>

#include "messages/packet.h"

// Bytes written by hand: pairs of hexadecimal digits, 'strings' (without terminating zero), and 00*13 for thirteen
// zeros.
std::vector<uint8_t> Bytes(std::string_view written);
std::string Hex(const std::vector<uint8_t>& bytes);

// Checks both directions: the message is serialised to these bytes, and parsed from them.
template <class Message>
void ExpectSample(const Message& message, std::string_view written) {
  std::vector<uint8_t> bytes = Bytes(written);
  EXPECT_EQ(Hex(Pack(message).payload), Hex(bytes)) << Describe(message);
  Message read = message;  // keeps the fields that the layout depends on; all others are overwritten
  Unpack(bytes, read);
  EXPECT_EQ(Describe(read), Describe(message));
  EXPECT_EQ(Hex(Pack(read).payload), Hex(bytes)) << Describe(message);
  bool hasFields = Describe(message).find('=') != std::string::npos;
  EXPECT_TRUE(!hasFields || Pack(Message{}).payload != Pack(message).payload)
      << "a sample with default values can't reveal a wrong order: " << Describe(message);
}
