#pragma once
#include "messages/identifiers.h"
#include "messages/records.h"

// Signing in to the session server, then to a game server, and choosing a new account's nickname.

// --- session server

struct ConnectAck {
  static constexpr auto id = XQ_CONNECT_ACK;
  FIELDS()
};

struct PlatformLoginReq {
  static constexpr auto id = XQ_PLATFORM_LOGIN_REQ;
  PlatformType platformType = PlatformType::PC;
  std::string platformId;
  int32_t country = 0;
  std::string email;
  int32_t system = 0;       // 0 = Android, 1 = iPhone
  bool withAccount = true;  // a platform account that isn't linked yet sends no id at all
  bool again = false;       // the server may ask to repeat the request, then without email and system
  FIELDS(platformType, When(withAccount, Secret(platformId)), country, When(!again, Secret(email)),
         When(!again, system))
};

struct PlatformLoginAck {
  static constexpr auto id = XQ_PLATFORM_LOGIN_ACK;
  enum Result : int32_t { Known = 0, Banned = -2 };
  Result result = Known;  // with usn 0: repeat the request
  int32_t usn = 0;
  FIELDS(result, Secret(usn))
};

struct LoginReq {
  static constexpr auto id = XQ_LOGIN_REQ;
  uint16_t number = 0;
  int32_t usn = 0;
  std::string account;
  int64_t longNumber = 0;
  std::string region;
  std::string token;
  FIELDS(number, Secret(usn), account, longNumber, region, Secret(token))
};

struct LoginAck {
  static constexpr auto id = XQ_LOGIN_ACK;
  enum Result : uint8_t { LetIn = 0, Refused = 1, TryLater = 5 };
  Result result = LetIn;
  uint16_t loginServer = 0;
  FIELDS(result, loginServer)
};

struct ServerListReq {
  static constexpr auto id = XQ_SERVERLIST_REQ;
  uint16_t loginServer = 0;
  bool pcRoom = false;
  FIELDS(loginServer, pcRoom)
};

struct ServerListAck {
  static constexpr auto id = XQ_SERVERLIST_ACK;
  uint32_t usn = 0;
  std::vector<XQ_SERVER> servers;
  FIELDS(Secret(usn), Counted<uint16_t>(servers))
};

struct ServerIpReq {
  static constexpr auto id = XQ_SERVERIP_REQ;
  uint16_t loginServer = 0;
  uint16_t server = 0;
  FIELDS(loginServer, server)
};

struct ServerIpAck {
  static constexpr auto id = XQ_SERVERIP_ACK;
  std::vector<uint8_t> address;  // encrypted, see address_cipher.h
  FIELDS(Rest(address))
};

struct ReloginReq {
  static constexpr auto id = XQ_RELOGIN_REQ;
  int32_t usn = 0;
  uint32_t timestamp = 0;
  uint16_t loginServer = 0;
  FIELDS(Secret(usn), timestamp, loginServer)
};

struct ReloginAck {
  static constexpr auto id = XQ_RELOGIN_ACK;
  bool accepted = false;
  FIELDS(accepted)
};

// --- game server

struct ForcedDisconnectUserAck {
  static constexpr auto id = XQ_FORCEDDISCONNECTUSER_ACK;
  FIELDS()
};

struct UserGameServerIpAck {
  static constexpr auto id = XQ_USERGAMESERVERIP_ACK;
  std::string address;
  FIELDS(Skipped<int32_t>(), address)
};

struct ConnectionAcceptAck {
  static constexpr auto id = XQ_CONNECTIONACCEPT_ACK;
  FIELDS()
};

struct ConnectionReq {
  static constexpr auto id = XQ_CONNECTION_REQ;
  uint16_t loginServer = 0;
  int32_t usn = 0;
  std::vector<uint8_t> publicKey;
  bool withKey = true;  // the first connection after signing in sends none
  FIELDS(loginServer, Secret(usn), When(withKey, Counted<int32_t>(publicKey)))
};

struct ConnectionAck {
  static constexpr auto id = XQ_CONNECTION_ACK;
  enum Result : uint8_t { LetIn = 0, Refused = 1 };
  Result result = LetIn;
  uint16_t gameServer = 0;
  std::vector<uint8_t> serverKey;  // encrypted with the client's public key, if it sent one
  FIELDS(result, gameServer, Counted<uint32_t>(serverKey))
};

struct SendUserDataReq {
  static constexpr auto id = XQ_SENDUSERDATA_REQ;
  std::string account;
  std::string region;
  std::string localAddress;
  FIELDS(Skipped<int32_t>(), Skipped<int32_t>(), account, region, localAddress)
};

struct SendUserDataAck {
  static constexpr auto id = XQ_SENDUSERDATA_ACK;
  bool accepted = false;
  FIELDS(accepted)
};

struct GetDbDataReq {
  static constexpr auto id = XQ_GETDBDATA_REQ;
  std::string platformId;
  PlatformType platformType = PlatformType::PC;
  FIELDS(Secret(platformId), platformType)
};

struct ExitGameServerReq {
  static constexpr auto id = XQ_EXITGAMESERVER_REQ;
  FIELDS()
};

struct ExitGameServerAck {
  static constexpr auto id = XQ_EXITGAMESERVER_ACK;
  uint32_t timestamp = 0;
  FIELDS(timestamp)
};

struct PlatformServerListReq {
  static constexpr auto id = XQ_PLATFORM_SERVERLIST_REQ;
  FIELDS()
};

struct PlatformServerListAck {
  static constexpr auto id = XQ_PLATFORM_SERVERLIST_ACK;
  std::vector<XQ_SERVER> servers;
  FIELDS(Skipped<uint32_t>(), Counted<uint16_t>(servers))
};

struct PlatformServerIpReq {
  static constexpr auto id = XQ_PLATFORM_SERVERIP_REQ;
  uint16_t server = 0;
  FIELDS(server)
};

struct PlatformReconnectNotice {
  static constexpr auto id = XQ_PLATFORM_RECONNECT_NOTICE;
  FIELDS()
};

struct MessengerExLoginReq {
  static constexpr auto id = XQ_MESSENGER_EX_LOGIN_REQ;
  FIELDS()
};

struct MessengerExLoginAck {
  static constexpr auto id = XQ_MESSENGER_EX_LOGIN_ACK;
  enum Result : int32_t { LetIn = 0, Refused = 1 };
  Result result = LetIn;
  FIELDS(result)
};

// --- nickname

struct PlatformRandomNicknameReq {
  static constexpr auto id = XQ_PLATFORM_RANDOM_NICKNAME_REQ;
  FIELDS()
};

struct PlatformRandomNicknameAck {
  static constexpr auto id = XQ_PLATFORM_RANDOM_NICKNAME_ACK;
  std::string nickname;
  FIELDS(nickname)
};

struct CheckOverlapNicknameReq {
  static constexpr auto id = XQ_CHECKOVERLAPNICKNAME_REQ;
  std::string nickname;
  FIELDS(nickname)
};

struct CheckOverlapNicknameAck {
  static constexpr auto id = XQ_CHECKOVERLAPNICKNAME_ACK;
  bool taken = false;
  FIELDS(taken)
};

struct SaveNicknameReq {
  static constexpr auto id = XQ_SAVENICKNAME_REQ;
  std::string nickname;
  FIELDS(nickname)
};

struct SaveNicknameAck {
  static constexpr auto id = XQ_SAVENICKNAME_ACK;
  bool saved = false;
  std::string nickname;
  FIELDS(saved, nickname)
};

// Sends the current nickname when the popup of the name-change item is closed.
struct PlatformNicknameSendReq {
  static constexpr auto id = XQ_PLATFORM_NICKNAME_SEND_REQ;
  std::string nickname;
  FIELDS(nickname)
};

struct SetItemAttributeReq {
  static constexpr auto id = XQ_SETITEMATTRIBUTE_REQ;
  uint16_t item = 0;
  std::string value;
  FIELDS(item, value)
};
