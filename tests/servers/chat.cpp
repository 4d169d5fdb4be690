/*
 * Checks who receives a line of chat and how many lines get through. Several clients sign in to
 * the same servers, one of them writes, and the test collects what arrives at each client.
 */
#include "messages/chat.h"

#include <gtest/gtest.h>

#include "messages/friends.h"
#include "messages/rooms.h"
#include "sign_in.h"

using namespace servers;

// Each message reaches its recipients and nobody else. It isn't sent back to the writer.
TEST(Chat, OnlyReachesItsRecipients) {
  Options options = Options::ForTests(CONTENT_FOLDER);
  options.clans = {"High Tide"};
  Servers servers{options};
  // Sorted by name, which fixes the order of the names in the expected texts.
  std::map<std::string, RawClient> people;
  for (const char* name : {"ann", "bob", "cid", "dan"}) {
    people.emplace(name, InLobby(servers, name));
    people.at(name).Ask<SaveNicknameAck>(SaveNicknameReq{name});
    people.at(name).Ask<MessengerExFriendListNotice>(MessengerExMessengerOpen{});
  }
  RawClient& ann = people.at("ann");
  const uint16_t room = ann.Ask<CreateRoomAck>(CreateRoomReq{.name = "duel", .maxUsers = 4}).room;
  people.at("bob").Ask<EnterRoomAck>(EnterRoomReq{"", room});
  // Now bob shares ann's room and channel, cid only the channel, and dan neither, so each kind of
  // chat has a different set of recipients.
  people.at("dan").Ask<EnterChannelAck>(EnterChannelReq{2});

  // The first argument only names the type of answer to look for. Ann's own queue is read as well,
  // so a line sent back to her would show up in the result.
  const auto received = [&](auto ack, const auto& request) {
    ann.Send(request);
    Settle(servers);
    std::string who;
    for (auto& [name, client] : people)
      if (const auto line = client.Receive<decltype(ack)>(100)) who += name + ": " + line->nickname + line->text + "; ";
    return who;
  };
  EXPECT_EQ(received(ChatInChannelAllAck{}, ChatInChannelAllReq{" hi"}), "bob: ann hi; cid: ann hi; ");
  EXPECT_EQ(received(ChatInRoomAllAck{}, ChatInRoomAllReq{.text = " hi"}), "bob: ann hi; ");
  EXPECT_EQ(received(MessengerExAllChatAck{}, MessengerExAllChatReq{.text = " hi"}),
            "bob: ann hi; cid: ann hi; dan: ann hi; ");
  EXPECT_EQ(received(MessengerExWhisperAck{}, MessengerExWhisperReq{"dan", " hi"}), "dan: ann hi; ");
  // Comes before the oversized line, so that it judges the ordinary requests only.
  EXPECT_EQ(servers.Complaints(), std::vector<std::string>());
  EXPECT_EQ(received(ChatInChannelAllAck{}, ChatInChannelAllReq{std::string(10000, 'x')}), "");
}

TEST(Chat, IsRateLimited) {
  Servers servers{Options::ForTests(CONTENT_FOLDER)};
  RawClient ann = InLobby(servers, "ann"), bob = InLobby(servers, "bob");
  // Reads until nothing more arrives, so the next count starts with an empty queue.
  const auto received = [&](int written) {
    for (int line = 0; line < written; ++line) ann.Send(ChatInChannelAllReq{"hi"});
    Settle(servers);
    int lines = 0;
    while (bob.Receive<ChatInChannelAllAck>(50)) ++lines;
    return lines;
  };
  EXPECT_EQ(received(10), 10);
  // Only an upper bound, so the exact limit can change without breaking the test. The five seconds
  // that follow must be enough for ann to write again.
  EXPECT_LT(received(200), 100);
  servers.Advance(5);
  EXPECT_EQ(received(3), 3);
}
