// Incoming chat messages. They are also stored during a match, to be read in the lobby.
#include "game/common/data/chatting_manager.h"
#include "game/common/network/handlers.h"
#include "game/common/scenes/util.h"
#include "game/common/ui/button_sound.h"
#include "messages/chat.h"

static ChattingManager& Chat() { return ChattingManager::Instance(); }

static void OnChannel(const ChatInChannelAllAck& chat) { Chat().AddReceived(ChatTab::All, chat.nickname, chat.text); }
static void OnClan(const MessengerExAllChatAck& chat) { Chat().AddReceived(ChatTab::Clan, chat.nickname, chat.text); }
static void OnWhisper(const MessengerExWhisperAck& chat) {
  const bool isNews = !Chat().IsUnread();
  Chat().AddReceived(ChatTab::Whisper, chat.nickname, chat.text);
  if (isNews && Chat().IsUnread() && !Util::IsIngame()) PlayLobbySound("whisper");
}
static void OnRoom(const ChatInRoomAllAck& chat) {
  if (chat.type == ChatInRoomAllReq::inLobby) Chat().AddReceived(ChatTab::Room, chat.nickname, chat.text);
}

const Handlers chatHandlers(Handlers::Lobby | Handlers::Match, {On<OnChannel>(), On<OnClan>(), On<OnWhisper>()});
const Handlers roomChatHandlers = {On<OnRoom>()};
