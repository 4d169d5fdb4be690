#include <gtest/gtest.h>

#include <random>

#include "game/messages/catalogue.h"
#include "sign_in.h"

using namespace localserver;

namespace {

// What a request for the list of servers meets.
std::string Outcome(Servers& servers, const std::string& rule) {
  Visit visit = VisitSessionServer(servers, "ann");
  if (!servers.Break(rule)) return "no such fault";
  visit.client.Send(ServerListReq{visit.loginServer});
  Settle(servers);
  auto answer = visit.client.Receive<ServerListAck>(50);
  if (!answer && rule.ends_with("slow")) {
    servers.Advance(10);
    return visit.client.Receive<ServerListAck>() ? "later" : "never";
  }
  if (!answer) return visit.client.Closed(50) ? "cut off" : "nothing";
  if (answer->servers.empty()) return "none";
  return answer->servers[0].user_count == answer->servers[0].max_user ? "full" : "answer";
}

}  // namespace

TEST(Faults, ServersDoWhatTheyAreTold) {
  const std::pair<const char*, const char*> cases[] = {
      {"serverlist:well", "answer"},
      {"serverlist:full", "full"},
      {"XQ_SERVERLIST_REQ:refuse", "none"},
      {"session:silent", "nothing"},
      {"session:slow", "later"},
      {"serverlist:cut", "cut off"},
      {"login:silent", "answer"},
      {"serverlist:late", "no such fault"},
  };
  for (auto [rule, outcome] : cases) {
    Servers servers(Options::ForTests(CONTENT_FOLDER));
    EXPECT_EQ(Outcome(servers, rule), outcome) << rule;
  }
}

TEST(Faults, WebRequestHeldBackOnPurposeIsCounted) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  ASSERT_TRUE(servers.Break("manager:slow"));
  auto request = std::async(std::launch::async,
                            [&] { return WebGet(Setting(servers, "manager_url"), servers.TrustedCertificate()); });
  while (servers.Look().heldWebRequests == 0) std::this_thread::yield();
  EXPECT_TRUE(servers.Look().idle);
  servers.Advance(5);
  EXPECT_NE(request.get(), "");
}

// Whatever clients send, the servers live on.
TEST(Faults, AnythingMaySafelyBeSent) {
  Options options = Options::ForTests(CONTENT_FOLDER);
  options.bots = true;
  Servers servers(options);
  std::minstd_rand random(7);
  std::vector<uint16_t> ids = KnownMessages();
  std::erase_if(ids, [](uint16_t id) { return !NameOf(id).ends_with("_REQ"); });
  for (int round = 0; round < 20; ++round) {
    RawClient client = InLobby(servers, "ann" + std::to_string(round % 3));
    for (int i = 0; i < 200; ++i) {
      Packet packet{ids[random() % ids.size()], std::vector<uint8_t>(random() % 24)};
      for (uint8_t& byte : packet.payload) byte = uint8_t(random() % 4 ? random() % 3 : random());
      if (i % 4) packet.payload = Rewrite(packet);  // mostly well-formed, so that it gets further
      client.SendBytes(ToTcpFrame(packet));
    }
    servers.Advance(3);
  }
  EXPECT_TRUE(InLobby(servers, "bob").Ask<ChannelListAck>(ChannelListReq{}).channels.size());
}
