// Starting a match from its room, and returning to the room.
#include "servers/match/start.h"

#include <algorithm>

#include "messages/channels.h"
#include "messages/match_start.h"
#include "messages/ranks.h"
#include "servers/events/supply_box.h"
#include "servers/match/match_server.h"
#include "servers/rooms/rooms.h"
#include "servers/shop/transactions.h"

namespace servers {

namespace {

constexpr double secondsToLoad = 10;

void ChangeStatus(GameServer& server, Room& room, Room_Info::Status status) {
  room.status = status;
  server.TellChannel(room.channel, ChangeRoomStatusNotice{room.id, status});
  if (status != Room_Info::Waiting) server.TellRoom(room, GameRoomStatusNotice{status});
}

// The id that matches use for the weapon in a slot of the set; 0 = none.
uint16_t WeaponIn(const XQ_WARE& ware, XQ_WARE::Slot slot, const Account& account, const Goods& goods) {
  const XQ_ITEM* item = account.FindItem(ware.iware[slot]);
  const WeaponRow* weapon = item ? goods.FindWeapon(item->itemcode) : nullptr;
  return weapon ? weapon->id : 0;
}

UserDbInfoNotice Equipment(const XQ_GAMEROOM_USERINFO& member, int32_t set, const Account& account,
                           const Goods& goods) {
  UserDbInfoNotice notice{member};
  notice.member.id_in_room = member.id;
  notice.member.character_type = set;
  for (const XQ_WARE& ware : account.wares.wares) {
    XQ_EQUIP_WEAPON_INFO& weapons = notice.member.xq_equip_weapon_info.emplace_back();
    weapons.primary_unique_id = WeaponIn(ware, XQ_WARE::Main, account, goods);
    weapons.secondary_unique_id = WeaponIn(ware, XQ_WARE::Second, account, goods);
    weapons.throw1_unique_id = WeaponIn(ware, XQ_WARE::Grenade, account, goods);
    weapons.throw2_unique_id = WeaponIn(ware, XQ_WARE::Smoke, account, goods);
    weapons.throw3_unique_id = WeaponIn(ware, XQ_WARE::Flash, account, goods);
    weapons.melee_unique_id = WeaponIn(ware, XQ_WARE::Melee, account, goods);
  }
  const XQ_CHARACTER* character = account.MainCharacter();
  if (!character) return notice;
  for (const Force& force : goods.forces)
    if (force.id == character->army) notice.member.country = force.country;
  for (size_t i = 0; i < character->equip_status.size(); ++i) {
    const XQ_ITEM* worn = account.FindItem(character->equip_status[i]);
    const Costume* costume = worn ? goods.FindCostume(worn->itemcode) : nullptr;
    if (costume) notice.member.character_equip_itemcode[i] = costume->id;
  }
  return notice;
}

UserReadyNotice MatchSettings(const Room& room, const GameServer& server) {
  const UserListInRoomAck& state = room.state;
  UserReadyNotice notice;
  notice.map = state.map;
  notice.room_type = state.room_type;
  notice.condition = state.condition;
  notice.autoFire = state.autoFire;
  notice.enemy = state.enemy;
  notice.teamswap = state.teamswap;
  notice.address = server.address;
  notice.port = server.matchServer->Port();
  return notice;
}

WebItemListNotice ActiveWebItems(const XQ_GAMEROOM_USERINFO& member, const Account& account, const Shared& shared) {
  WebItemListNotice notice{member};
  const auto has = [&](uint32_t item) { return HasWebItem(shared, account, item); };
  notice.member.point_x2 = has(WebItem::DoublePoints);
  notice.member.double_up = has(WebItem::DoubleUp);
  notice.member.prevent_deathpenalty = has(WebItem::CleanRecord);
  notice.member.prevent_teamkill = has(WebItem::SafeBlast);
  notice.member.pickup_weapon = has(WebItem::Scavenger);
  notice.member.change_speed = has(WebItem::QuickHands);
  notice.member.add_type = has(WebItem::ExtraWeaponSets);
  return notice;
}

// Everything that a match needs, followed by the signal to load it. The client creates a character for each member that
// it receives, so those who only wait in the room or are still joining late are left out.
void SendMatch(Player& receiver, const Room& room) {
  Match* match = receiver.server.matchServer->Of(room);
  for (const XQ_GAMEROOM_USERINFO& member : room.state.members)
    if (room.Plays(member.id) && (member.id == receiver.id || !match || !match->IsJoiningLate(member.id)))
      SendMember(receiver, member);
  receiver.Send(MatchSettings(room, receiver.server));
  receiver.Send(DataLoadingStart{room.id});
}

void Start(Player& player, const GameStartReq&) {
  if (!player.room || !player.room->IsCaptain(player.id)) return player.Complain("may not start a match");
  if (player.room->status != Room_Info::Waiting) return;  // repeated after a timeout
  Room& room = *player.room;
  const bool started = room.CanStart() && !player.SimulatesRefusal();
  player.Send(GameStartAck{started, room.state.room_type});
  if (started) StartMatch(player.server, room);
}

void Intrude(Player& player, const IntrusionModeReq&) {
  if (!player.room || player.room->Plays(player.id)) return;  // has just been removed, or repeated after a timeout
  const bool isAllowed = player.room->state.intrude || player.room->Observes(*player.room->Find(player.id));
  const bool may = player.room->status == Room_Info::Playing && isAllowed && !player.SimulatesRefusal();
  player.Send(IntrusionModeAck{may ? IntrusionModeAck::Joined : IntrusionModeAck::TooLate});
  if (may) JoinMatch(player);
}

void Promote(Player& player) {
  const int32_t rank = RankFor(player.account->Totals().exp);
  if (rank <= player.account->user.rank) return;
  player.account->user.rank = rank;
  player.Send(IncreaseClassNotice{rank});
  if (!player.room) return;
  XQ_GAMEROOM_USERINFO& member = *player.room->Find(player.id);
  member.rank = uint8_t(rank);
  player.server.TellRoom(*player.room, UserRankNotice{member.pos, rank});
}

// When a match ends, clients mark everybody as not ready. But others may have come back earlier and be ready again.
void TellWhoIsReady(Player& player) {
  AllUserStateNotice notice;
  for (const XQ_GAMEROOM_USERINFO& member : player.room->state.members)
    if (member.id != player.id && member.ready != StatusType::None) notice.states.push_back({member.id, member.ready});
  player.Send(notice);
}

// Sent when a client enters the lobby, also for the first time. A match ends when its last client has left it.
void Return(Player& player, const EndClientLoadingReq&) {
  if (player.room) {
    Room& room = *player.room;
    const bool played = room.Plays(player.id);
    if (Match* match = player.server.matchServer->Of(player)) match->Leave(player.id);
    player.server.TellRoom(room, ClientLoadingNotice{player.id, true}, &player);
    if (room.status == Room_Info::Waiting) {
      player.Send(GameEndAck{});
      TellWhoIsReady(player);
    } else {
      room.Find(player.id)->ready = StatusType::None;
    }
    if (played && room.status != Room_Info::Waiting && !HasClientInMatch(player.server, room))
      EndMatch(player.server, room);
    LeaveForeignClanRoom(player);
  }
  Promote(player);
  TellNewKeys(player);
  RemoveExpiredWebItems(player);
}

}  // namespace

void SendMember(Player& receiver, const XQ_GAMEROOM_USERINFO& member) {
  const Player* player = receiver.server.FindPlayer(member.id);
  Match* match = receiver.server.matchServer->Of(*player);
  const int32_t set = match ? match->WeaponSetOf(*player) : player->account->wareInUse;
  receiver.Send(Equipment(member, set, *player->account, receiver.shared.goods));
  receiver.Send(ActiveWebItems(member, *player->account, receiver.shared));
  receiver.Send(BuffItemListNotice{member.id, {}});
}

void StartMatch(GameServer& server, Room& room) {
  for (XQ_GAMEROOM_USERINFO& member : room.state.members) member.ready = StatusType::Loading;
  ChangeStatus(server, room, Room_Info::Loading);
  const bool isAlone = IsSolo(room.state.room_type);
  if (!isAlone) server.matchServer->Start(room);
  for (Player* player : server.players)
    if (player->room == &room) SendMatch(*player, room);
  if (!isAlone) return;
  server.shared.network.After(secondsToLoad, [&server, id = room.id] {
    const auto found = server.rooms.find(id);
    if (found != server.rooms.end() && found->second.status == Room_Info::Loading) BeginMatch(server, found->second);
  });
}

void JoinMatch(Player& player) {
  XQ_GAMEROOM_USERINFO& member = *player.room->Find(player.id);
  member.ready = StatusType::Ingame;
  if (Match* match = player.server.matchServer->Of(player)) match->Expect(member);
  player.server.TellRoom(*player.room, GameReadyNotice{player.id, member.ready}, &player);
  SendMatch(player, *player.room);
}

void BeginMatch(GameServer& server, Room& room) {
  for (XQ_GAMEROOM_USERINFO& member : room.state.members) {
    if (member.ready == StatusType::Loading) member.ready = StatusType::Ingame;  // the others have already returned
  }
  ChangeStatus(server, room, Room_Info::Playing);
}

void EndMatch(GameServer& server, Room& room) {
  for (XQ_GAMEROOM_USERINFO& member : room.state.members) member.ready = StatusType::None;
  ChangeStatus(server, room, Room_Info::Waiting);
  if (room.state.teamswap && HasTeams(room.state.room_type)) SwapTeams(server, room);
  server.TellRoom(room, GameEndAck{});
}

bool HasClientInMatch(const GameServer& server, const Room& room) {
  return std::any_of(server.players.begin(), server.players.end(), [&](const Player* player) {
    return player->room == &room && player->IsClient() && room.Plays(player->id);
  });
}

const Handlers matchStartHandlers = {On<Start>(), On<Intrude>(), On<Return>()};

}  // namespace servers
