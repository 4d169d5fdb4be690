// A room with its settings and members.
#pragma once
#include <cstdint>
#include <string>

#include "messages/rooms.h"

namespace servers {

struct Room {
  uint16_t id = 0;
  uint8_t channel = 0;
  std::string title;
  bool isPrivate = false;
  bool isQuickMatch = false;  // created by a search for a quick match
  std::string password;
  uint8_t seatCount = 0;
  double createdAt = 0, clientLeftAt = 0;
  Room_Info::Status status = Room_Info::Waiting;
  UserListInRoomAck state;  // the settings, and the members in the order of joining

  XQ_GAMEROOM_USERINFO* Find(uint16_t user);
  const XQ_GAMEROOM_USERINFO* Captain() const;
  bool IsCaptain(uint16_t user) const { return Captain() && Captain()->id == user; }
  bool Taken(uint8_t pos) const;
  bool Plays(uint16_t user) const;  // plays or loads the room's match
  bool Observes(const XQ_GAMEROOM_USERINFO& member) const { return state.observer && member.pos >= firstObserver; }

  // Prefers the smaller team in team modes, and the clan's own side in clan modes. Returns the number of seats if
  // none is free.
  uint8_t FreeSeat(const std::string& clan) const;
  bool MayTakeSeat(const std::string& clan, uint8_t pos) const;  // for clan modes
  bool CanStart() const;
  Room_Info Info() const;
};

uint8_t DefaultCondition(EGameModeType mode);
bool IsValidCondition(EGameModeType mode, uint8_t condition);
bool IsValidMap(EGameModeType mode, uint8_t map);

}  // namespace servers
