/*
 * Sorts chat messages into the histories of channel, clan, room and whispers. A received message
 * is cleaned, the histories are brought up to date with the player's whereabouts, and only then
 * does Store() file it; sent ones go to Store() directly. Room lines are kept apart, while clan
 * lines and whispers are also copied into `all`. What alters the history raises `changes`, so a
 * reader can notice news by comparing numbers.
 */
#include "game/common/data/chatting_manager.h"

#include <algorithm>

#include "engine/core/text.h"
#include "game/common/data/user_info.h"
#include "game/common/data/word_filter.h"
#include "messages/find.h"

// Once 200 lines are held, each new one pushes out the oldest. The size then stands still, so only
// `counter` reveals a new line.
void ChatLines::Add(ChatLine line) {
  if (lines.size() == maxLines) lines.pop_front();
  lines.push_back(std::move(line));
  ++counter;
}
void ChatLines::Clear() {
  lines.clear();
  ++counter;
}

std::string OneLine(std::string_view text, size_t maxLength) {
  const std::string_view prefix = Utf16Prefix(text, maxLength);
  std::string line;
  for (std::string_view rest = prefix; !rest.empty();) {
    const char32_t c = NextCharacter(rest);
    AppendCharacter(line, c < ' ' || (c >= 0x7f && c < 0xa0) || c == 0x2028 || c == 0x2029 ? U' ' : c);
  }
  line = Trim(line);
  // The ellipsis comes on top of maxLength: a name cut at 24 units can end up with 25.
  return prefix.size() < text.size() ? line + "…" : line;
}

static ChattingManager::Place CurrentPlace() {
  const LobbyUserData& user = UserInfo::User();
  return {user.my_server, user.my_channel, UserInfo::Room().room_id, user.clan_name};
}

ChattingManager& ChattingManager::Instance() {
  static ChattingManager* instance = new ChattingManager;
  if (const int usn = UserInfo::User().my_usn; instance->account != usn) {
    // Carried over the reset and raised by one, so the number doesn't fall back: after 41 comes
    // 42, and a reader who remembers 41 sees a change.
    const size_t changes = instance->changes + 1;
    *instance = {};
    instance->account = usn;
    instance->place = CurrentPlace();
    instance->changes = changes;
  }
  return *instance;
}

bool ChattingManager::IsUnread() const {
  return std::any_of(whispers.begin(), whispers.end(), [](const Whispers& one) { return one.unread; });
}

// ---- messages

void ChattingManager::AddReceived(ChatTab from, const std::string& nick, const std::string& message) {
  ChatLine line{from, false, OneLine(nick, maxNameLength), OneLine(message, maxLineLength)};
  // Tested after cleaning, so a message of nothing but blanks or control characters is dropped
  // too.
  if (line.message.empty()) return;
  FollowPlayer();  // the player may have entered the room, channel or clan in this very frame
  if (from != ChatTab::Room) line.message = MaskWords(line.message);
  // While the player is in a room, channel lines are stored but don't replace the newest line.
  if (from != ChatTab::All || !place.room) newest = line;
  // A copy, because `line` is moved from in the call of Store(), which still needs the name.
  const std::string partner = line.nick;
  if (from == ChatTab::Whisper) ConversationWith(partner).unread = true;
  Store(partner, std::move(line));
}
void ChattingManager::AddSent(ChatTab to, const std::string& partner, const std::string& message) {
  newest = {to, true, UserInfo::User().nick, message};
  Store(partner, newest);
}
void ChattingManager::Store(const std::string& partner, ChatLine line) {
  ++changes;
  if (line.from == ChatTab::Room) return room.Add(std::move(line));
  if (line.from == ChatTab::Clan) clan.Add(line);
  if (line.from == ChatTab::Whisper) ConversationWith(partner).said.Add(line);
  all.Add(std::move(line));
}

// ---- whispers

Whispers& ChattingManager::ConversationWith(const std::string& partner) {
  // A new partner goes to the back, and the 51st replaces the one at the back. ToFront() is what
  // keeps a conversation from being the next to go.
  constexpr size_t maxPartners = 50;
  if (Whispers* existing = FindBy(whispers, &Whispers::nick, partner)) return *existing;
  if (whispers.size() == maxPartners) whispers.pop_back();
  ++changes;
  return whispers.emplace_back(Whispers{partner, {}, false});
}
void ChattingManager::MarkRead(const std::string& partner) {
  Whispers* existing = FindBy(whispers, &Whispers::nick, partner);
  if (existing && std::exchange(existing->unread, false)) ++changes;
}
void ChattingManager::ToFront(const std::string& partner) {
  ConversationWith(partner);
  const auto at = std::find_if(whispers.begin(), whispers.end(), [&](auto& one) { return one.nick == partner; });
  std::rotate(whispers.begin(), at, at + 1);
  ++changes;
}
void ChattingManager::End(const std::string& partner) {
  std::erase_if(whispers, [&](auto& one) { return one.nick == partner; });
  ++changes;
}
void ChattingManager::Rename(const std::string& partner, const std::string& newNick) {
  // Without the first test, End() would delete the very conversation that is to keep its name.
  if (partner == newNick || !FindBy(whispers, &Whispers::nick, partner)) return;
  End(newNick);  // an older conversation was with the previous owner of that nickname
  // Searched for again, since erasing from a deque can invalidate pointers to its elements.
  FindBy(whispers, &Whispers::nick, partner)->nick = newNick;
  if (whisperName == partner) whisperName = newNick;
  ++changes;
}

void ChattingManager::FollowPlayer() {
  const Place current = CurrentPlace();
  if (current == place) return;
  if (current.room != place.room) room.Clear();
  if (current.clan != place.clan) clan.Clear();
  const bool inOtherChannel = current.server != place.server || current.channel != place.channel;
  if (inOtherChannel) all.Clear();
  // Matches the rule in AddReceived(): a channel line also disappears when the player enters a
  // room.
  if (newest.from == ChatTab::Room || (newest.from == ChatTab::All && (inOtherChannel || current.room))) newest = {};
  place = current;
  ++changes;
}
