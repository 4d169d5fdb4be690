#include "game/data/user_info.h"

LobbyUserData& UserInfo::User() {
  static LobbyUserData user;
  return user;
}
GameRoomData& UserInfo::Room() {
  static GameRoomData room;
  return room;
}
ClanData& UserInfo::Clan() {
  static ClanData clan;
  return clan;
}

void LobbyUserData::Init() {
  LobbyUserData fresh;
  fresh.my_usn = my_usn;
  fresh.my_server = my_server;
  fresh.my_server_type = my_server_type;
  fresh.my_channel_type = my_channel_type;
  fresh.User_email = std::move(User_email);
  fresh.platform_type = platform_type;
  fresh.platform_id = std::move(platform_id);
  fresh.session_server_connect = session_server_connect;
  fresh.loginserver_id = loginserver_id;
  fresh.timestamp = timestamp;
  fresh.nowViewWeaponType = nowViewWeaponType;
  // The colour of the name, the coins and the shop belong to the account that has gone, so they go too.
  *this = std::move(fresh);
}

void GameRoomData::Init() {
  const bool observed = isObserverUI;
  *this = {};
  map = 57;
  isObserverUI = observed;
}
