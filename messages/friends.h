#pragma once
#include "messages/fields.h"
#include "messages/identifiers.h"

// Friends: the friend list, friend requests, and who is online.

struct MessengerExMessengerOpen {  // requests the friend list
  static constexpr auto id = XQ_MESSENGER_EX_MESSENGER_OPEN;
  FIELDS()
};

struct XQ_FRIEND {
  std::string nickname;
  int16_t state = 0;  // 0 = offline
  uint8_t server = 0;
  uint8_t channel = 0;
  uint8_t room = 0;
  int32_t rank = 0;
  int32_t emblem_id = 0;
  int32_t emblem_effect = 0;
  int32_t title_id = 0;
  int32_t title_effect = 0;
  std::string facebook_uid;
  int32_t nCode = 0;
  std::string clan;
  FIELDS(nickname, state, server, channel, room, rank, emblem_id, emblem_effect, title_id, title_effect, facebook_uid,
         nCode, clan)
};

struct MessengerExFriendListNotice {
  static constexpr auto id = XQ_MESSENGER_EX_FRIENDLIST_NOTICE;
  std::vector<XQ_FRIEND> friends;
  FIELDS(Counted<int32_t>(friends))
};

struct MessengerExAddFriendNotice {
  static constexpr auto id = XQ_MESSENGER_EX_ADDFRIEND_NOTICE;
  std::string nickname;
  uint8_t state = 0;
  uint8_t server = 0;
  uint8_t channel = 0;
  uint16_t room = 0;
  int32_t rank = 0;
  int32_t emblem_id = 0;
  int32_t emblem_effect = 0;
  int32_t title_id = 0;
  int32_t title_effect = 0;
  std::string facebook_uid;
  std::string unused;
  FIELDS(nickname, state, server, channel, room, rank, emblem_id, emblem_effect, title_id, title_effect, facebook_uid,
         unused)
};

struct MessengerExRemoveFriendNotice {
  static constexpr auto id = XQ_MESSENGER_EX_REMOVE_FRIEND_NOTICE;
  std::string nickname;
  FIELDS(nickname)
};

struct MessengerExLoginNotice {
  static constexpr auto id = XQ_MESSENGER_EX_LOGIN_NOTICE;
  std::string nickname;
  FIELDS(Skipped<uint8_t>(), nickname, Skipped<uint8_t>())
};

struct MessengerExLogoutNotice {
  static constexpr auto id = XQ_MESSENGER_EX_LOGOUT_NOTICE;
  std::string nickname;
  FIELDS(Skipped<uint8_t>(), nickname)
};

struct MessengerExCodeNameChangeNotice {  // a friend has changed their nickname
  static constexpr auto id = XQ_MESSENGER_EX_CODENAMECHANGE_NOTICE;
  enum Result : uint8_t { Changed, NotChanged };
  Result result = Changed;
  std::string before;
  std::string now;
  FIELDS(result, before, now)
};

struct MessengerExRemoveFriendReq {
  static constexpr auto id = XQ_MESSENGER_EX_REMOVEFRIEND_REQ;
  std::string nickname;
  FIELDS(nickname)
};

// --- friend requests

struct PlatformGetNicknameUidReq {  // asks for the nickname of a social network user
  static constexpr auto id = XQ_PLATFORM_GETNICKNAME_UID_REQ;
  std::string uid;
  FIELDS(uid)
};

struct PlatformGetNicknameUidAck {
  static constexpr auto id = XQ_PLATFORM_GETNICKNAME_UID_ACK;
  std::string nickname;  // empty if they don't play
  FIELDS(nickname)
};

struct UserFacebookFriendCheckAck {  // a social network friend, to whom the client then sends a friend request
  static constexpr auto id = XQ_USER_FACEBOOK_FRIEND_CHACK_ACK;
  std::string nickname;  // empty if they don't play
  FIELDS(nickname)
};

struct MessengerExProposeFriendReq {
  static constexpr auto id = XQ_MESSENGER_EX_PROPOSE_FRIEND_REQ;
  std::string nickname;
  FIELDS(nickname)
};

struct MessengerExProposeFriendAck {
  static constexpr auto id = XQ_MESSENGER_EX_PROPOSE_FRIEND_ACK;
  enum Result : int32_t { Refused = 0, Sent = 1 };
  Result result = Refused;
  FIELDS(result)
};

struct MessengerRequestUserFriendAck {  // a more detailed result, which is shown to the player
  static constexpr auto id = XQ_MESSENGER_REQUEST_USER_FRIEND_ACK;
  enum Result : int32_t {
    NotThisOne = -6,  // this player can't be added
    NotNow,
    Refused,
    Already,
    Impossible,
    Failed,
    Sent = 1
  };
  Result result = Sent;
  FIELDS(result)
};

struct MessengerExAcceptFriendReq {  // another player's friend request
  static constexpr auto id = XQ_MESSENGER_EX_ACCEPT_FRIEND_REQ;
  std::string nickname;
  FIELDS(nickname)
};

struct MessengerExAcceptFriendAck {  // the player's answer
  static constexpr auto id = XQ_MESSENGER_EX_ACCEPT_FRIEND_ACK;
  bool accept = false;
  std::string nickname;
  FIELDS(accept, nickname)
};

struct MessengerGetRequestUserFriendListReq {
  static constexpr auto id = XQ_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_REQ;
  FIELDS()
};

struct XQ_FRIEND_REQUEST {
  std::string nickname;
  int32_t rank = 0;
  int32_t emblem_id = 0;
  int32_t emblem_effect = 0;
  int32_t title_id = 0;
  int32_t title_effect = 0;
  std::string clan_id;
  FIELDS(nickname, rank, emblem_id, emblem_effect, title_id, title_effect, clan_id)
};

struct MessengerGetRequestUserFriendListAck {
  static constexpr auto id = XQ_MESSENGER_GET_REQUEST_USER_FRIEND_LIST_ACK;
  std::vector<XQ_FRIEND_REQUEST> requests;
  FIELDS(Counted<uint16_t>(requests))
};

struct FacebookLoginReq {  // reports that a social network account was unlinked; has no reply
  static constexpr auto id = XQ_FACEBOOK_LOGIN_REQ;
  std::string uid;
  int32_t isLinked = 0;
  FIELDS(uid, isLinked)
};
