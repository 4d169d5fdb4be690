#pragma once
#include "game/messages/identifiers.h"
#include "game/messages/records.h"

// The channels of a game server.

struct ChannelListReq {
  static constexpr auto id = XQ_CHANNELLIST_REQ;
  bool atLogin = false;
  FIELDS(atLogin)
};

struct ChannelListAck {
  static constexpr auto id = XQ_CHANNELLIST_ACK;
  std::vector<XQ_CHANNEL> channels;  // a channel's number is its place in the list, from 1
  FIELDS(Counted<uint8_t>(channels))
};

struct EnterChannelReq {
  static constexpr auto id = XQ_ENTERCHANNEL_REQ;
  uint8_t channel = 0;
  FIELDS(channel)
};

struct EnterChannelAck {
  static constexpr auto id = XQ_ENTERCHANNEL_ACK;
  int32_t result = 0;
  int32_t channelType = 0;
  bool entered = false;
  FIELDS(result, channelType, entered)
};

struct LeaveChannelReq {
  static constexpr auto id = XQ_LEAVECHANNEL_REQ;
  FIELDS()
};

struct LeaveChannelAck {
  static constexpr auto id = XQ_LEAVECHANNEL_ACK;
  FIELDS()
};
