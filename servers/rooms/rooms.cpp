// Listing, creating, entering and leaving rooms, and what members do in them.
#include "servers/rooms/rooms.h"

#include <algorithm>

#include "messages/channels.h"
#include "messages/rooms.h"
#include "servers/match/match_server.h"
#include "servers/match/start.h"

namespace servers {

namespace {

XQ_GAMEROOM_USERINFO MemberOf(const Player& player, uint8_t pos) {
  const Account& account = *player.account;
  XQ_GAMEROOM_USERINFO member;
  member.id = player.id;
  member.pos = pos;
  member.nickname = account.user.nick;
  member.color_nickname = account.nameColour;
  member.clan_name = account.clan.clan_name;
  member.rank = uint8_t(account.user.rank);
  member.emblem_id = account.emblems.current;
  member.title_id = account.titles.current;
  member.nCode = account.user.nCode;
  if (const XQ_CHARACTER* character = account.MainCharacter()) member.force_define_id = character->army;
  return member;
}

void TellRoomCount(GameServer& server, const Room& room) {
  server.TellChannel(room.channel, ChangeRoomCountNotice{uint8_t(room.state.members.size()), room.id});
}

// --- rooms of a channel

void ListRooms(Player& player, const RoomListReq&) {
  RoomListAck answer;
  for (auto& [id, room] : player.server.rooms)
    if (room.channel == player.channel) answer.rooms.push_back(room.Info());
  player.Send(answer);
}

std::string WhyNotCreated(const Player& player, const CreateRoomReq& request) {
  if (player.channel == 0) return "creates a room outside a channel";
  if (player.room) return "is already in a room";
  if (request.name.empty() || request.name.size() > maxTextSize) return "gives the room an invalid name";
  if (request.password.size() > maxTextSize) return "sets too long a password";
  if (request.maxUsers < 1 || request.maxUsers > 16) return "creates a room for " + std::to_string(request.maxUsers);
  if (request.isPrivate && request.password.empty()) return "creates a private room without a password";
  if (!HasMode(player.server.channels[player.channel - 1], request.mode))
    return "chooses a mode that the channel doesn't have";
  return "";
}

void CreateRoom(Player& player, const CreateRoomReq& request) {
  const std::string why = WhyNotCreated(player, request);
  if (!why.empty()) player.Complain(why);
  const bool hasLostClan = IsForClans(request.mode) && !HasClan(*player.account);
  if (!why.empty() || hasLostClan || player.SimulatesRefusal() || player.SimulatesFull())
    return player.Send(CreateRoomAck{CreateRoomAck::WrongSettings});

  Room& room = MakeRoom(player.server, player.channel, request);
  Join(player, room);
  player.Send(CreateRoomAck{CreateRoomAck::Created, room.id});
  TellCreated(player.server, room);
}

EnterRoomAck::Result MayEnter(const Player& player, const Room* room, const std::string& password) {
  using enum EnterRoomAck::Result;
  if (!room || room->channel != player.channel) return Gone;
  if (player.SimulatesFull() || room->state.members.size() >= room->seatCount) return Full;
  if (player.SimulatesRefusal() || player.room) return Forbidden;
  if (room->isPrivate && room->password != password) return WrongPassword;
  const bool forClans = IsForClans(room->state.room_type);  // each room takes two clans
  if (forClans && (!HasClan(*player.account) || room->FreeSeat(player.account->clan.clan_name) >= room->seatCount))
    return Forbidden;
  if (room->status != Room_Info::Waiting &&
      (!room->state.intrude || room->state.room_type == EGameModeType::MODETYPE_TRAINING))
    return Running;
  return Entered;
}

void EnterRoom(Player& player, const EnterRoomReq& request) {
  const auto found = player.server.rooms.find(request.room);
  Room* room = found == player.server.rooms.end() ? nullptr : &found->second;
  const EnterRoomAck::Result result = MayEnter(player, room, request.password);
  player.Send(EnterRoomAck{result});
  if (result != EnterRoomAck::Entered) return;
  Join(player, *room);
  TellJoined(player);
}

void TellMembers(Player& player, const UserListInRoomReq&) {
  if (player.room) player.Send(player.room->state);  // otherwise the captain has just removed the player
}

void Leave(Player& player, const LeaveRoomReq&) {
  player.wantsQuickMatch = false;  // clients also cancel the search for a quick match this way
  LeaveRoom(player);
  player.Send(LeaveRoomAck{});
}

// --- members

void Kick(Player& player, const ForcedLeaveRoomReq& request) {
  Player* victim = player.server.FindPlayer(request.user);
  if (!player.room || !player.room->IsCaptain(player.id) || victim == &player)
    return player.Complain("may not remove player " + std::to_string(request.user));
  if (!victim || victim->room != player.room) return;  // has just left
  LeaveRoom(*victim);
  victim->Send(ForcedLeaveRoomAck{});
}

void ChangeSeat(Player& player, const UserLocationReq& request) {
  if (!player.room) return;  // the captain has just removed the player
  Room& room = *player.room;
  if (room.Find(player.id)->pos == request.pos)  // a double tap
    return player.Send(UserLocationAck{UserLocationAck::Seated, player.id, request.pos});
  if (request.pos >= room.seatCount || room.Taken(request.pos) || room.Plays(player.id) ||
      !room.MayTakeSeat(player.account->clan.clan_name, request.pos) || player.SimulatesRefusal())
    return player.Send(UserLocationAck{UserLocationAck::Taken});
  room.Find(player.id)->pos = request.pos;
  player.server.TellRoom(room, UserLocationAck{UserLocationAck::Seated, player.id, request.pos});
}

void GetReady(Player& player, const GameReadyReq& request) {
  if (!player.room) return;  // the player left just as the match began, when clients cancel being ready
  if (request.status > StatusType::Other) return player.Complain("sends an unknown ready state");
  player.Send(GameReadyAck{request.status});
  if (player.room->status != Room_Info::Waiting) return;  // clients cancel being ready when the match begins to load
  player.room->Find(player.id)->ready = request.status;
  player.server.TellRoom(*player.room, GameReadyNotice{player.id, request.status}, &player);
}

void ChangeSides(Player& player, const PlatformClanTeamAllChangeReq&) {
  if (!player.room || !player.room->IsCaptain(player.id)) return player.Complain("may not swap the teams");
  SwapTeams(player.server, *player.room);
}

void Invite(Player& player, const InvitationReq& request) {
  Player* guest = player.server.FindPlayer(request.user);
  if (request.message.size() > maxTextSize) return player.Complain("sends too long an invitation");
  if (!player.room || !guest) return;  // has just been removed, or left the server
  if (guest->IsClient() && guest->room && guest->room->Plays(guest->id)) return;  // would see it long afterwards
  if (!player.chatAllowance.Spend(1, player.shared.network.Now())) return;
  const Room& room = *player.room;
  guest->Send(InvitationAck{room.id, player.account->user.nick, request.message, room.password, room.state.room_type,
                            room.state.condition, room.state.map, room.state.intrude});
}

}  // namespace

Room& MakeRoom(GameServer& server, uint8_t channel, const CreateRoomReq& request) {
  uint16_t id = 1;
  while (server.rooms.contains(id)) ++id;
  Room& room = server.rooms[id];
  room.id = id;
  room.channel = channel;
  room.title = request.name;
  room.isPrivate = request.isPrivate;
  room.password = request.password;
  room.seatCount = request.maxUsers;
  room.createdAt = server.shared.network.Now();
  room.state.room_type = request.mode;
  room.state.condition = DefaultCondition(request.mode);
  room.state.map = DefaultMap(request.mode);
  room.state.autoFire = request.autoFire;
  room.state.intrude = request.intrude;
  room.state.teamswap = request.teamSwap;
  room.state.observer = request.observers;
  return room;
}

void Join(Player& player, Room& room) {
  room.state.members.push_back(MemberOf(player, room.FreeSeat(player.account->clan.clan_name)));
  room.state.members.back().captain = room.state.members.size() == 1;
  player.room = &room;
  player.wantsQuickMatch = false;
}

void TellCreated(GameServer& server, const Room& room) {
  server.TellChannel(room.channel, CreateRoomNotice{room.Info()});
  for (const XQ_GAMEROOM_USERINFO& member : room.state.members)
    server.TellChannel(room.channel, ChangeUserLocationNotice{member.id, room.id});
}
void TellJoined(Player& player) {
  const Room& room = *player.room;
  player.server.TellRoom(room, EnterRoomNotice{room.state.members.back()}, &player);
  TellRoomCount(player.server, room);
  player.server.TellChannel(room.channel, ChangeUserLocationNotice{player.id, room.id});
}

void TellCaptain(GameServer& server, const Room& room) {
  const XQ_GAMEROOM_USERINFO& captain = *room.Captain();
  server.TellChannel(room.channel,
                     ChangeRoomOrderNotice{room.id, captain.nickname, captain.color_nickname, captain.rainbow});
}

void SwapTeams(GameServer& server, Room& room) {
  PlatformClanTeamAllChangeNotice notice;
  for (XQ_GAMEROOM_USERINFO& member : room.state.members) {
    if (!room.Observes(member)) member.pos ^= 1;
    notice.seats.push_back({member.id, member.pos});
  }
  server.TellRoom(room, notice);
}

void LeaveRoom(Player& player) {
  if (!player.room) return;
  Room& room = *player.room;
  GameServer& server = player.server;
  const bool wasCaptain = room.IsCaptain(player.id), played = room.Plays(player.id);
  Match* match = server.matchServer->Of(player);
  std::erase_if(room.state.members, [&](const auto& member) { return member.id == player.id; });
  player.room = nullptr;
  if (player.IsClient()) room.clientLeftAt = server.shared.network.Now();
  if (match) match->Leave(player.id);  // may end the match, which no longer concerns the player
  server.TellRoom(room, LeaveRoomNotice{player.id});
  server.TellChannel(room.channel, ChangeUserLocationNotice{player.id, 0});
  if (room.state.members.empty()) {
    server.TellChannel(room.channel, DeleteRoomNotice{room.id});
    server.rooms.erase(room.id);
    return;
  }
  if (wasCaptain) {
    const auto isClient = [&](const auto& member) { return server.FindPlayer(member.id)->IsClient(); };
    const auto person = std::find_if(room.state.members.begin(), room.state.members.end(), isClient);
    XQ_GAMEROOM_USERINFO& next = person == room.state.members.end() ? room.state.members.front() : *person;
    next.captain = true;
    server.TellRoom(room, ChangeOrderNotice{next.id, false});
    TellCaptain(server, room);
  }
  TellRoomCount(server, room);
  if (played && room.status != Room_Info::Waiting && !HasClientInMatch(server, room)) EndMatch(server, room);
}

const Handlers roomHandlers = {On<ListRooms>(), On<CreateRoom>(), On<EnterRoom>(), On<TellMembers>(), On<Leave>(),
                               On<Kick>(),      On<ChangeSeat>(), On<GetReady>(),  On<ChangeSides>(), On<Invite>()};

}  // namespace servers
