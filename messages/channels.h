#pragma once
#include "messages/identifiers.h"
#include "messages/records.h"
#include "messages/room_records.h"

// A game server's channels, the players in the current channel, and its rooms.

// Channel numbers on servers that aren't just for clans: general channels first, then beginners' and clan channels.
constexpr int lastGeneralChannel = 10, lastBeginnersChannel = 12;
constexpr CHANNEL_TYPE TypeOfChannel(int number) {
  return number > lastBeginnersChannel ? CHANNEL_TYPE::CT_CLAN_CHANNEL
         : number > lastGeneralChannel ? CHANNEL_TYPE::CT_RANK_CHANNEL
                                       : CHANNEL_TYPE::CT_GENERAL;
}

struct ChannelListReq {
  static constexpr auto id = XQ_CHANNELLIST_REQ;
  bool atLogin = false;
  FIELDS(atLogin)
};

struct ChannelListAck {
  static constexpr auto id = XQ_CHANNELLIST_ACK;
  std::vector<XQ_CHANNEL> channels;  // a channel's number is its position in the list, starting at 1
  FIELDS(Counted<uint8_t>(channels))
};

struct EnterChannelReq {
  static constexpr auto id = XQ_ENTERCHANNEL_REQ;
  uint8_t channel = 0;
  FIELDS(channel)
};

struct EnterChannelAck {
  static constexpr auto id = XQ_ENTERCHANNEL_ACK;
  enum Result : int32_t { Entered, NotForYou, OnlyBeginners, Full, NoSuchChannel = 5 };
  Result result = Entered;
  CHANNEL_TYPE channelType = CHANNEL_TYPE::CT_GENERAL;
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

// --- players in the channel

struct UserListInChannelReq {
  static constexpr auto id = XQ_USERLISTINCHANNEL_REQ;
  uint8_t channel = 0;
  bool withRooms = false;  // false for the list of players to invite
  FIELDS(channel, withRooms)
};

struct Invitee : XQ_CHANNELUSER {
  FIELDS(id, nickname, color_codename, woman, emblem_id, title_id, emblem_effect, rainbow)
};

struct UserListInChannelAck {
  static constexpr auto id = XQ_USERLISTINCHANNEL_ACK;
  std::vector<XQ_CHANNELUSER> users;
  std::vector<Invitee> invitees;  // replaces `users` if the request had withRooms = false
  bool withRooms = true;          // as in the request
  FIELDS(Skipped<uint16_t>(), When(withRooms, Counted<uint16_t>(users)), When(!withRooms, Counted<uint16_t>(invitees)))
};

struct EnterChannelNotice {
  static constexpr auto id = XQ_ENTERCHANNEL_NOTICE;
  XQ_CHANNELUSER user;
  FIELDS(user.woman, user.nickname, user.color_codename, user.id, user.emblem_id, user.title_id, user.emblem_effect,
         user.rainbow)
};

struct LeaveChannelNotice {
  static constexpr auto id = XQ_LEAVECHANNEL_NOTICE;
  uint16_t user = 0;
  FIELDS(user)
};

struct ChangeUserLocationNotice {
  static constexpr auto id = XQ_CHANGEUSERLOCATION_NOTICE;
  uint16_t user = 0;
  uint16_t room = 0;
  FIELDS(user, room)
};

// --- rooms

struct RoomListReq {
  static constexpr auto id = XQ_ROOMLIST_REQ;
  FIELDS()
};

struct RoomListAck {
  static constexpr auto id = XQ_ROOMLIST_ACK;
  std::vector<Room_Info> rooms;
  FIELDS(Counted<uint16_t>(rooms))
};

struct CreateRoomNotice {
  static constexpr auto id = XQ_CREATEROOM_NOTICE;
  Room_Info room;
  FIELDS(room)
};

struct DeleteRoomNotice {
  static constexpr auto id = XQ_DELETEROOM_NOTICE;
  uint16_t room = 0;
  FIELDS(room)
};

struct ChangeRoomTypeNotice {
  static constexpr auto id = XQ_CHANGEROOMTYPE_NOTICE;
  uint16_t room = 0;
  EGameModeType gameType = EGameModeType::MODETYPE_SINGLE;
  FIELDS(room, gameType, Skipped<uint8_t>())
};

struct ChangeRoomCountNotice {
  static constexpr auto id = XQ_CHANGEROOMCOUNT_NOTICE;
  uint8_t count = 0;
  uint16_t room = 0;
  FIELDS(count, room)
};

struct ChangeRoomStatusNotice {
  static constexpr auto id = XQ_CHANGEROOMSTATUS_NOTICE;
  uint16_t room = 0;
  Room_Info::Status status = Room_Info::Waiting;
  FIELDS(room, status)
};

struct ChangeIntrudeNotice {
  static constexpr auto id = XQ_CHANGEINTRUDE_NOTICE;
  uint16_t room = 0;
  bool intrude = false;
  FIELDS(room, intrude)
};

struct ChangeTeamSwapNotice {
  static constexpr auto id = XQ_CHANGETEAMSWAP_NOTICE;
  uint16_t room = 0;
  bool teamSwap = false;
  FIELDS(room, teamSwap)
};

struct ChangeRoomOrderNotice {
  static constexpr auto id = XQ_CHANGEROOMORDER_NOTICE;
  uint16_t room = 0;
  std::string captain;
  std::string color;
  NameColours rainbow;
  FIELDS(room, captain, color, rainbow)
};

struct PlatformChangeThirdViewNotice {
  static constexpr auto id = XQ_PLATFORM_CHANGETHIRDVIEW_NOTICE;
  uint16_t room = 0;
  bool autoFire = false;
  FIELDS(room, autoFire)
};
