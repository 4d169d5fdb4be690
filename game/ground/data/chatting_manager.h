#pragma once
#include <deque>

#include "game/engine.h"

// What has been written in the lobby, for as long as the game runs: scenes come and go, conversations stay. Whoever
// writes or hears something adds it here; the chat window shows it by itself.

enum class ChatTab { All, Clan, Room, Whisper };  // as the window has them

struct ChatLine {
  ChatTab from = ChatTab::All;
  bool own = false;
  std::string nick, message;
};

// The last lines of one conversation.
struct ChatLines {
  static constexpr size_t most = 200;
  std::deque<ChatLine> lines;
  size_t all = 0;  // counts every line that ever came, and every clearing

  void Add(ChatLine line);
  void Clear();
};

struct Whispers {
  std::string nick;  // with whom
  ChatLines said;
  bool unread = false;
};

struct ChattingManager {
  static constexpr size_t longestName = 24, longestLine = 240;  // of others, more than any client lets them write
  static ChattingManager& Instance();  // of who is signed in: nobody reads what another one has written

  struct Place {
    int server = 0, channel = 0, room = 0;
    std::string clan;
    bool operator==(const Place&) const = default;
  };

  ChatLines all, clan, room;  // all: of the channel, with copies of what the clan and single people wrote
  std::deque<Whispers> whispers;
  std::string whisperName;  // to whom the player whispers now
  ChatLine newest;          // for the line that is there while the window is closed
  size_t changes = 0;       // of all this
  bool IsUnread() const;    // a whisper waits

  void Heard(ChatTab from, const std::string& nick, const std::string& message);
  void Wrote(ChatTab to, const std::string& partner, const std::string& message);
  void Read(const std::string& partner);
  void ToFront(const std::string& partner);  // which begins the conversation, if there is none
  void End(const std::string& partner);
  void Rename(const std::string& partner, const std::string& now);
  void FollowPlayer();  // forgets what was said in a channel, room or clan that the player has left

 private:
  Whispers& With(const std::string& partner);
  void Keep(const std::string& partner, ChatLine line);

  int account = 0;
  Place place;
};

// What somebody else wrote: one line without anything that fonts cannot show, and no longer than people write.
std::string OneLine(std::string_view text, size_t most);
