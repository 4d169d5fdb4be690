#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include "game/messages/match.h"
#include "game/messages/match_start.h"
#include "game/messages/rooms.h"
#include "sign_in.h"

using namespace localserver;

namespace {

sockaddr_in Place(const std::string& address, uint16_t port) {
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_port = htons(port);
  inet_pton(AF_INET, address.c_str(), &place.sin_addr);
  return place;
}

// Somebody at that address says that he is this player.
bool IsLetIn(const std::string& from, const UserReadyNotice& match, const EnterReq& request) {
  const int line = socket(AF_INET, SOCK_DGRAM, 0);
  const sockaddr_in own = Place(from, 0), server = Place(match.address, match.port);
  EXPECT_EQ(bind(line, reinterpret_cast<const sockaddr*>(&own), sizeof own), 0);
  const auto datagram = ToUdpFrame(Pack(request));
  sendto(line, datagram.data(), datagram.size(), 0, reinterpret_cast<const sockaddr*>(&server), sizeof server);
  const timeval patience{0, 300000};
  setsockopt(line, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
  uint8_t answer[2048];
  const bool heard = recv(line, answer, sizeof answer, 0) > 0;
  close(line);
  return heard;
}

}  // namespace

TEST(MatchServer, HearsAPlayerOnlyFromWhereHePlays) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  RawClient ann = InLobby(servers, "ann");
  ann.Ask<CreateRoomAck>(CreateRoomReq{.mode = EGameModeType::MODETYPE_SINGLE, .name = "duel", .maxUsers = 2});
  servers.Ask("bob", EnterRoomReq{"", 1});
  servers.Ask("bob", GameReadyReq{StatusType::Ready});
  ann.Send(GameStartReq{});
  const auto match = ann.Receive<UserReadyNotice>();
  ASSERT_TRUE(match);
  EnterReq request{.user = servers.FindRoom(1)->state.members.at(0).id};
  servers.Change("ann", [&](const Account& account) { request.account = account.usn; });
  EXPECT_FALSE(IsLetIn("127.0.0.9", *match, request));
  EXPECT_TRUE(IsLetIn("127.0.0.1", *match, request));
  ++request.account;
  EXPECT_FALSE(IsLetIn("127.0.0.1", *match, request));
}
