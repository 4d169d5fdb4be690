#pragma once
#include "messages/fields.h"
#include "messages/identifiers.h"

// Chat. Servers forward each message to its recipients, but not back to the sender.

struct ChatInChannelAllReq {
  static constexpr auto id = XQ_CHATINCHANNELALL_REQ;
  std::string text;
  FIELDS(Skipped<uint8_t>(), text)
};

struct ChatInChannelAllAck {
  static constexpr auto id = XQ_CHATINCHANNELALL_ACK;
  uint8_t type = 0;
  std::string nickname;
  std::string text;
  FIELDS(type, nickname, text)
};

// Chat within a room: in the lobby, to one side of a match, or one of the quick messages there.
struct ChatInRoomAllReq {
  static constexpr auto id = XQ_CHATINROOMALL_REQ;
  enum Type : uint8_t { inLobby = 1, Individual, Group_Red, Group_Blue, quickToRed = 7, quickToBlue };
  uint8_t type = inLobby;
  std::string text;
  FIELDS(type, Secret(text))
};

struct ChatInRoomAllAck {
  static constexpr auto id = XQ_CHATINROOMALL_ACK;
  uint8_t type = ChatInRoomAllReq::inLobby;
  std::string nickname;
  std::string text;
  FIELDS(type, nickname, Secret(text))
};

struct MessengerExWhisperReq {
  static constexpr auto id = XQ_MESSENGER_EX_WHISPER_REQ;
  std::string nickname;
  std::string text;
  FIELDS(Skipped<uint8_t>(), nickname, Secret(text))
};

struct MessengerExWhisperAck {
  static constexpr auto id = XQ_MESSENGER_EX_WHISPER_ACK;
  uint8_t type = 0;
  std::string nickname;
  std::string text;
  FIELDS(type, nickname, Secret(text))
};

// Clan chat.
struct MessengerExAllChatReq {
  static constexpr auto id = XQ_MESSENGER_EX_ALLCHAT_REQ;
  uint8_t type = 1;
  std::string text;
  FIELDS(type, Secret(text))
};

struct MessengerExAllChatAck {
  static constexpr auto id = XQ_MESSENGER_EX_ALLCHAT_ACK;
  uint8_t type = 1;
  std::string nickname;
  std::string text;
  FIELDS(type, nickname, Secret(text))
};
