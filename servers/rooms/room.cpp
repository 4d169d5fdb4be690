#include "servers/rooms/room.h"

#include <algorithm>
#include <map>
#include <vector>

#include "messages/maps.h"

namespace servers {

using enum EGameModeType;

uint8_t DefaultCondition(EGameModeType mode) {
  if (mode == MODETYPE_SINGLE || mode == MODETYPE_TRAINING) return 10;
  const std::vector<uint8_t>& known = VictoryConditions(mode);
  return known.empty() ? 0 : known.front();
}
bool IsValidCondition(EGameModeType mode, uint8_t condition) {
  const std::vector<uint8_t>& known = VictoryConditions(mode);
  return known.empty() ? condition == 0 : Contains(known, condition);
}
bool IsValidMap(EGameModeType mode, uint8_t map) {
  return mode == MODETYPE_EVENT ? map == sniperValley : MapOf(map).number == map;
}

XQ_GAMEROOM_USERINFO* Room::Find(uint16_t user) { return FindBy(state.members, &XQ_GAMEROOM_USERINFO::id, user); }

const XQ_GAMEROOM_USERINFO* Room::Captain() const {
  return FindBy(state.members, &XQ_GAMEROOM_USERINFO::captain, true);
}

bool Room::Taken(uint8_t pos) const { return FindBy(state.members, &XQ_GAMEROOM_USERINFO::pos, pos); }

bool Room::Plays(uint16_t user) const {
  return status != Room_Info::Waiting &&
         std::any_of(state.members.begin(), state.members.end(), [&](const auto& member) {
           return member.id == user && (member.ready == StatusType::Loading || member.ready == StatusType::Ingame);
         });
}

// Each side belongs to one clan.
bool Room::MayTakeSeat(const std::string& clan, uint8_t pos) const {
  if (!IsForClans(state.room_type) || (state.observer && pos >= firstObserver)) return true;
  return std::none_of(state.members.begin(), state.members.end(), [&](const XQ_GAMEROOM_USERINFO& member) {
    return !Observes(member) && (member.clan_name == clan) != (member.pos % 2 == pos % 2);
  });
}

uint8_t Room::FreeSeat(const std::string& clan) const {
  if (IsForClans(state.room_type)) {
    uint8_t pos = 0;
    while (pos < seatCount && (Taken(pos) || !MayTakeSeat(clan, pos))) ++pos;
    return pos;
  }
  if (HasTeams(state.room_type)) {
    long blue = 0, red = 0;
    for (const XQ_GAMEROOM_USERINFO& member : state.members)
      if (!Observes(member)) ++(member.IsBlue() ? blue : red);
    for (uint8_t pos = blue < red; pos < (state.observer ? firstObserver : seatCount); pos = uint8_t(pos + 2))
      if (!Taken(pos)) return pos;
  }
  uint8_t pos = 0;
  while (pos < seatCount && Taken(pos)) ++pos;
  return pos;
}

bool Room::CanStart() const {
  int players = 0, blue = 0;
  for (const XQ_GAMEROOM_USERINFO& member : state.members) {
    if (!member.captain && member.ready != StatusType::Ready) return false;
    if (Observes(member)) continue;
    ++players;
    blue += member.IsBlue();
  }
  if (IsSolo(state.room_type)) return true;
  const int red = players - blue;
  if (HasTeams(state.room_type) && (blue == 0 || red == 0 || std::abs(blue - red) > 1)) return false;
  return players >= 2;
}

Room_Info Room::Info() const {
  Room_Info info;
  info.room_id = id;
  info.game_type = state.room_type;
  info.room_name = title;
  info.currentuser_count = uint8_t(state.members.size());
  info.maxuser_count = seatCount;
  info.room_private = isPrivate;
  info.room_status = status;
  info.room_intrude = state.intrude;
  info.room_teamswap = state.teamswap;
  info.autoFire = state.autoFire;
  if (const XQ_GAMEROOM_USERINFO* captain = Captain()) {
    info.captain = captain->nickname;
    info.color_captain = captain->color_nickname;
    info.captain_emblem_id = captain->emblem_id;
    info.captain_title_id = captain->title_id;
  }
  if (state.observer) {
    info.obs_max = 4;
    info.obs_num = uint8_t(
        std::count_if(state.members.begin(), state.members.end(), [this](auto& member) { return Observes(member); }));
  }
  return info;
}

}  // namespace servers
