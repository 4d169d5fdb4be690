#pragma once
#include <deque>

#include "game/engine.h"

// Chat history of the lobby; it outlives scenes. Code that sends or receives a message adds it here, and the chat
// window updates itself.

enum class ChatTab { All, Clan, Room, Whisper };  // the tabs of the chat window

struct ChatLine {
  ChatTab from = ChatTab::All;
  bool own = false;
  std::string nick, message;
};

// The latest lines of one conversation.
struct ChatLines {
  static constexpr size_t maxLines = 200;
  std::deque<ChatLine> lines;
  size_t counter = 0;  // incremented by every Add() and Clear()

  void Add(ChatLine line);
  void Clear();
};

struct Whispers {
  std::string nick;  // the other player
  ChatLines said;
  bool unread = false;
};

struct ChattingManager {
  static constexpr size_t maxNameLength = 24, maxLineLength = 240;  // of received text; clients allow less
  static ChattingManager& Instance();  // of the signed-in account; cleared when the account changes

  struct Place {
    int server = 0, channel = 0, room = 0;
    std::string clan;
    bool operator==(const Place&) const = default;
  };

  ChatLines all, clan, room;  // all: the channel's lines, plus copies of clan messages and whispers
  std::deque<Whispers> whispers;
  std::string whisperName;  // current recipient of whispers
  ChatLine newest;          // shown while the chat window is closed
  size_t changes = 0;       // incremented by every change
  bool IsUnread() const;    // true if there is an unread whisper

  void AddReceived(ChatTab from, const std::string& nick, const std::string& message);
  void AddSent(ChatTab to, const std::string& partner, const std::string& message);
  void MarkRead(const std::string& partner);
  void ToFront(const std::string& partner);  // also starts the conversation if there is none
  void End(const std::string& partner);
  void Rename(const std::string& partner, const std::string& newNick);
  void FollowPlayer();  // clears the history of a channel, room or clan that the player has left

 private:
  Whispers& ConversationWith(const std::string& partner);
  void Store(const std::string& partner, ChatLine line);

  int account = 0;
  Place place;
};

// Turns another player's text into a single line without control characters, cut to `maxLength` UTF-16 units.
std::string OneLine(std::string_view text, size_t maxLength);
