// A room and its members, without anybody to talk to.
#pragma once
#include <cstdint>
#include <string>

#include "game/messages/rooms.h"

namespace localserver {

enum Ready : uint8_t { NotReady = 0, IsReady = 1, IsLoading = 2, InGame = 3, InInventory = 5, Elsewhere = 6 };

enum Mode : uint8_t {
  Single = 0,
  Team = 1,
  Clan = 2,
  ClanNoSnipers = 5,
  Training = 7,
  TeamPoints = 9,
  ClanLadder = 12,
  Sniper = 14,
  Tutorial = 29,
  Event = 30
};

struct Room {
  static constexpr uint8_t firstObserver = 12;  // in rooms with observers

  uint16_t id = 0;
  uint8_t channel = 0;
  std::string title;
  bool isPrivate = false;
  std::string password;
  uint8_t most = 0;
  Room_Info::Status status = Room_Info::Waiting;
  UserListInRoomAck state;  // members, in the order of their coming, and settings

  XQ_GAMEROOM_USERINFO* Find(uint16_t user);
  const XQ_GAMEROOM_USERINFO* Captain() const;
  bool IsCaptain(uint16_t user) const { return Captain() && Captain()->id == user; }
  bool Taken(uint8_t pos) const;
  bool Plays(uint16_t user) const;  // the room's match, or loads it
  bool Observes(const XQ_GAMEROOM_USERINFO& member) const { return state.observer && member.pos >= firstObserver; }

  uint8_t FreePlace() const;  // in the smaller team, where there are teams; `most` if the room is full
  bool CanStart() const;
  Room_Info Info() const;
};

bool HasTeams(uint8_t mode);
bool ConditionFits(uint8_t mode, uint8_t condition);
uint8_t UsualCondition(uint8_t mode);
bool MapFits(uint8_t mode, uint8_t map);
uint8_t UsualMap(uint8_t mode);

}  // namespace localserver
