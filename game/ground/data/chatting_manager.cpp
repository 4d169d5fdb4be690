#include "game/ground/data/chatting_manager.h"

#include <algorithm>

#include "engine/core/text.h"
#include "game/ground/data/user_info.h"
#include "game/ground/data/word_filter.h"
#include "messages/find.h"

void ChatLines::Add(ChatLine line) {
  if (lines.size() == most) lines.pop_front();
  lines.push_back(std::move(line));
  ++all;
}
void ChatLines::Clear() {
  lines.clear();
  ++all;
}

std::string OneLine(std::string_view text, size_t most) {
  const std::string_view kept = Utf16Prefix(text, most);
  std::string line;
  for (std::string_view rest = kept; !rest.empty();) {
    const char32_t c = NextCharacter(rest);
    AppendCharacter(line, c < ' ' || (c >= 0x7f && c < 0xa0) || c == 0x2028 || c == 0x2029 ? U' ' : c);
  }
  line = Trim(line);
  return kept.size() < text.size() ? line + "…" : line;
}

static ChattingManager::Place Here() {
  const LobbyUserData& user = UserInfo::User();
  return {user.my_server, user.my_channel, UserInfo::Room().room_id, user.clan_name};
}

ChattingManager& ChattingManager::Instance() {
  static ChattingManager* one = new ChattingManager;
  if (const int now = UserInfo::User().my_usn; one->account != now) {
    const size_t changes = one->changes + 1;
    *one = {};
    one->account = now;
    one->place = Here();
    one->changes = changes;
  }
  return *one;
}

bool ChattingManager::IsUnread() const {
  return std::any_of(whispers.begin(), whispers.end(), [](const Whispers& one) { return one.unread; });
}

// ---- messages

void ChattingManager::Heard(ChatTab from, const std::string& nick, const std::string& message) {
  ChatLine line{from, false, OneLine(nick, longestName), OneLine(message, longestLine)};
  if (line.message.empty()) return;
  if (from != ChatTab::Room) line.message = MaskWords(line.message);
  if (from != ChatTab::All || !place.room) newest = line;
  const std::string partner = line.nick;
  if (from == ChatTab::Whisper) With(partner).unread = true;
  Keep(partner, std::move(line));
}
void ChattingManager::Wrote(ChatTab to, const std::string& partner, const std::string& message) {
  newest = {to, true, UserInfo::User().nick, message};
  Keep(partner, newest);
}
void ChattingManager::Keep(const std::string& partner, ChatLine line) {
  ++changes;
  if (line.from == ChatTab::Room) return room.Add(std::move(line));
  if (line.from == ChatTab::Clan) clan.Add(line);
  if (line.from == ChatTab::Whisper) With(partner).said.Add(line);
  all.Add(std::move(line));
}

// ---- whispers

Whispers& ChattingManager::With(const std::string& partner) {
  constexpr size_t most = 50;
  if (Whispers* known = FindBy(whispers, &Whispers::nick, partner)) return *known;
  if (whispers.size() == most) whispers.pop_back();
  ++changes;
  return whispers.emplace_back(Whispers{partner, {}, false});
}
void ChattingManager::Read(const std::string& partner) {
  Whispers* known = FindBy(whispers, &Whispers::nick, partner);
  if (known && std::exchange(known->unread, false)) ++changes;
}
void ChattingManager::ToFront(const std::string& partner) {
  With(partner);
  const auto at = std::find_if(whispers.begin(), whispers.end(), [&](auto& one) { return one.nick == partner; });
  std::rotate(whispers.begin(), at, at + 1);
  ++changes;
}
void ChattingManager::End(const std::string& partner) {
  std::erase_if(whispers, [&](auto& one) { return one.nick == partner; });
  ++changes;
}
void ChattingManager::Rename(const std::string& partner, const std::string& now) {
  if (partner == now || !FindBy(whispers, &Whispers::nick, partner)) return;
  End(now);  // an older conversation was with the previous owner of that nickname
  FindBy(whispers, &Whispers::nick, partner)->nick = now;
  if (whisperName == partner) whisperName = now;
  ++changes;
}

void ChattingManager::FollowPlayer() {
  const Place now = Here();
  if (now == place) return;
  if (now.room != place.room) room.Clear();
  if (now.clan != place.clan) clan.Clear();
  const bool inOtherChannel = now.server != place.server || now.channel != place.channel;
  if (inOtherChannel) all.Clear();
  if (newest.from == ChatTab::Room || (newest.from == ChatTab::All && (inOtherChannel || now.room))) newest = {};
  place = now;
  ++changes;
}
