// Chat. Each message goes to its recipients, but not back to its sender.
#include "messages/chat.h"

#include "servers/server/game_server.h"

namespace servers {

namespace {

bool MayWrite(Player& player, const std::string& text) {
  if (text.size() > maxTextSize) player.Complain("writes a message of " + std::to_string(text.size()) + " bytes");
  return text.size() <= maxTextSize && player.chatAllowance.Spend(1, player.shared.network.Now());
}

void ToChannel(Player& player, const ChatInChannelAllReq& request) {
  if (player.channel == 0 || !MayWrite(player, request.text)) return;
  player.server.TellChannel(player.channel, ChatInChannelAllAck{0, player.account->user.nick, request.text}, &player);
}

void ToRoom(Player& player, const ChatInRoomAllReq& request) {
  if (!player.room || !MayWrite(player, request.text)) return;
  player.server.TellRoom(*player.room, ChatInRoomAllAck{request.type, player.account->user.nick, request.text},
                         &player);
}

template <class Message>
void TellAll(Shared& shared, const Message& message, const std::function<bool(const Player&)>& isFor) {
  for (auto& server : shared.gameServers)
    for (Player* player : server->players)
      if (isFor(*player)) player->Send(message);
}

void ToClan(Player& player, const MessengerExAllChatReq& request) {
  const ClanInfoNotice& clan = player.account->clan;
  if (!HasClan(*player.account) || !MayWrite(player, request.text)) return;
  TellAll(player.shared, MessengerExAllChatAck{1, player.account->user.nick, request.text}, [&](const Player& other) {
    return &other != &player && HasClan(*other.account) && other.account->clan.clan_id == clan.clan_id;
  });
}

// Players who are offline receive it when they return.
void Whisper(Player& player, const MessengerExWhisperReq& request) {
  constexpr size_t maxWaiting = 200;
  Account* to = player.shared.accounts.FindNickname(request.nickname);
  if (!to || to == player.account || !MayWrite(player, request.text)) return;
  const std::string& from = player.account->user.nick;
  if (Player* there = FindOnline(player.shared, *to)) return there->Send(MessengerExWhisperAck{0, from, request.text});
  auto& waiting = to->messenger.whispers;
  if (waiting.size() == maxWaiting) waiting.erase(waiting.begin());
  waiting.push_back({from, request.text});
}

}  // namespace

const Handlers chatHandlers = {On<ToChannel>(), On<ToRoom>(), On<ToClan>(), On<Whisper>()};

}  // namespace servers
