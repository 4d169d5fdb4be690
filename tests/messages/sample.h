#pragma once
#include <gtest/gtest.h>

#include "messages/packet.h"

// The bytes of a message, written by hand: pairs of hexadecimal digits, 'texts' (without their closing zero) and 00*13
// for thirteen zeros.
std::vector<uint8_t> Bytes(std::string_view written);
std::string Hex(const std::vector<uint8_t>& bytes);

// Both directions: the message gives these bytes, and these bytes give the message back.
template <class Message>
void ExpectSample(const Message& message, std::string_view written) {
  std::vector<uint8_t> bytes = Bytes(written);
  EXPECT_EQ(Hex(Pack(message).payload), Hex(bytes)) << Describe(message);
  Message read = message;  // keeps what the layout needs from outside; everything sent is overwritten
  Unpack(bytes, read);
  EXPECT_EQ(Describe(read), Describe(message));
  EXPECT_EQ(Hex(Pack(read).payload), Hex(bytes)) << Describe(message);
  bool hasFields = Describe(message).find('=') != std::string::npos;
  EXPECT_TRUE(!hasFields || Describe(Message{}) != Describe(message))
      << "zeros show no wrong order: " << Describe(message);
}
