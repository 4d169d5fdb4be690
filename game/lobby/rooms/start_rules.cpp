#include "game/lobby/rooms/start_rules.h"

#include "game/common/data/sort_lobby_ui_item.h"
#include "game/lobby/rooms/texts.h"

using enum EGameModeType;

using namespace Texts;

namespace {
// A difference of one player is fair, an empty team is not.
int Balance(int blue, int red) {
  if (blue + red == 0) return 0;
  if (red == 0 || blue >= red + 2) return redNeedsMore;
  return blue == 0 || red >= blue + 2 ? blueNeedsMore : 0;
}
template <class Counts>
int Balance(const GameRoomData& room, Counts counts) {
  int teams[2] = {};
  for (auto& [id, member] : room.room_userdata)
    if (!room.IsObserverSlot(member.pos) && counts(member)) ++teams[member.IsBlue()];
  return Balance(teams[1], teams[0]);
}
}  // namespace

int WhyNotArmed(const LobbyUserData& user, EGameModeType mode) {
  const size_t set = user.weaponType >= 0 && user.weaponType < 4 ? size_t(user.weaponType) : 0;
  if (set >= user.xq_ware.size() || user.xq_ware[set].iware[XQ_WARE::Main] < 1) return noMainWeapon;
  if (mode != MODETYPE_SNIPER) return 0;
  for (const XQ_WARE& ware : user.xq_ware) {
    const XQ_ITEM* main = user.xq_item.Find(ware.iware[XQ_WARE::Main]);
    if (main && WeaponOf(main->itemcode).group != WeaponGroup::Sniper) return onlySniperRifles;
  }
  return 0;
}

int WhyNotStart(const GameRoomData& room, uint16_t captain) {
  const auto mode = room.room_type;
  const bool teams = HasTeams(room.room_type);
  if (mode != MODETYPE_TRAINING && room.room_userdata.Size() < 2) return alone;
  if (!teams && mode != MODETYPE_SINGLE && mode != MODETYPE_TRAINING) return 0;  // decided by the server
  for (auto& [id, member] : room.room_userdata)
    if (id != captain && member.ready != StatusType::Ready) return notEveryoneReady;
  return teams ? Balance(room, [](auto&) { return true; }) : 0;
}

int WhyNotJoin(const GameRoomData& room, uint16_t latecomer) {
  const XQ_GAMEROOM_USERINFO* me = room.room_userdata.Find(latecomer);
  const bool clans = room.room_type == MODETYPE_CLAN;  // where players can't choose their team
  if (!me || !HasTeams(room.room_type) || clans || room.IsObserverSlot(me->pos)) return 0;
  const int unfair = Balance(room, [&](auto& member) { return &member != me; });
  return unfair == (me->IsBlue() ? redNeedsMore : blueNeedsMore) ? unfair : 0;  // joining the smaller team is fine
}
