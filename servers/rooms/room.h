// A room and its members, without anybody to talk to.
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
  bool isQuickMatch = false;  // nobody has chosen it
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

  // In the smaller team, where there are teams, and beside his clan, where clans fight; `most` if there is none.
  uint8_t FreeSeat(const std::string& clan) const;
  bool MaySit(const std::string& clan, uint8_t pos) const;  // among clans
  bool CanStart() const;
  Room_Info Info() const;
};

uint8_t UsualCondition(EGameModeType mode);
bool ConditionFits(EGameModeType mode, uint8_t condition);
bool MapFits(EGameModeType mode, uint8_t map);

}  // namespace servers
