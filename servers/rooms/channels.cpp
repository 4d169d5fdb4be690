// Channels and their users, and the messenger's sign-in.
#include "messages/channels.h"

#include "messages/find.h"
#include "messages/sign_in.h"
#include "servers/rooms/rooms.h"
#include "servers/server/game_server.h"

namespace servers {

namespace {

void OpenMessenger(Player& player, const MessengerExLoginReq&) {
  using enum MessengerExLoginAck::Result;
  player.Send(MessengerExLoginAck{player.SimulatesRefusal() ? Refused : LetIn});
}

void ListChannels(Player& player, const ChannelListReq&) {
  ChannelListAck answer;
  for (size_t i = 0; i < player.server.channels.size(); ++i) {
    const Channel& channel = player.server.channels[i];
    const uint16_t users =
        player.SimulatesFull() ? GameServer::maxPlayersInChannel : player.server.UsersIn(uint8_t(i + 1));
    answer.channels.push_back({channel.name, users, GameServer::maxPlayersInChannel, channel.type});
  }
  player.Send(answer);
}

XQ_CHANNELUSER UserOf(const Player& player) {
  XQ_CHANNELUSER user;
  user.id = player.id;
  user.nickname = player.account->user.nick;
  user.color_codename = player.account->nameColour;
  user.room_id = player.room ? player.room->id : 0;
  user.emblem_id = player.account->emblems.current;
  user.title_id = player.account->titles.current;
  return user;
}

EnterChannelAck::Result MayEnter(const Player& player, uint8_t number) {
  using enum EnterChannelAck::Result;
  if (number == 0 || number > player.server.channels.size()) return NoSuchChannel;
  const Channel& channel = player.server.channels[number - 1];
  if (player.SimulatesFull() || player.server.UsersIn(number) >= GameServer::maxPlayersInChannel) return Full;
  if (player.SimulatesRefusal()) return NotForYou;
  if (channel.type == CHANNEL_TYPE::CT_RANK_CHANNEL && player.account->user.rank > 0) return NotForYou;
  if (channel.type == CHANNEL_TYPE::CT_CLAN_CHANNEL && !HasClan(*player.account)) return NotForYou;
  return Entered;
}

void EnterChannel(Player& player, const EnterChannelReq& request) {
  const auto result = MayEnter(player, request.channel);
  if (result != EnterChannelAck::Entered) return player.Send(EnterChannelAck{result});
  MoveToChannel(player, request.channel);
  player.Send(EnterChannelAck{result, player.server.channels[request.channel - 1].type, true});
}

void GoOut(Player& player, const LeaveChannelReq&) {
  LeaveChannel(player);
  player.Send(LeaveChannelAck{});
}

void ListUsers(Player& player, const UserListInChannelReq& request) {
  if (request.channel != player.channel)
    player.Complain("requests the users of channel " + std::to_string(request.channel));
  std::vector<const Player*> users;
  for (const Player* other : player.server.players)
    if (other->channel == player.channel) users.push_back(other);
  // Friends come first because players choose whom to invite from this list.
  std::stable_partition(users.begin(), users.end(), [&](const Player* other) {
    return Contains(player.account->messenger.friends, other->account->usn);
  });
  UserListInChannelAck answer{.withRooms = request.withRooms};
  for (const Player* other : users) {
    answer.users.push_back(UserOf(*other));
    if (other->room != player.room) answer.invitees.push_back({UserOf(*other)});
  }
  player.Send(answer);
}

}  // namespace

void AnnouncePlayer(Player& player) {
  player.server.TellChannel(player.channel, EnterChannelNotice{UserOf(player)}, &player);
  if (!player.room) return;
  player.server.TellChannel(player.channel, ChangeUserLocationNotice{player.id, player.room->id});
  if (player.room->IsCaptain(player.id)) TellCaptain(player.server, *player.room);
}

void MoveToChannel(Player& player, uint8_t channel) {
  LeaveChannel(player);
  player.channel = channel;
  AnnouncePlayer(player);
}
void LeaveChannel(Player& player) {
  if (player.channel == 0) return;
  player.wantsQuickMatch = false;
  LeaveRoom(player);
  const uint8_t left = std::exchange(player.channel, 0);
  player.server.TellChannel(left, LeaveChannelNotice{player.id});
}

const Handlers channelHandlers = {On<OpenMessenger>(), On<ListChannels>(), On<EnterChannel>(), On<GoOut>(),
                                  On<ListUsers>()};

}  // namespace servers
