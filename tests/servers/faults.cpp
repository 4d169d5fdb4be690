#include <gtest/gtest.h>

#include "sign_in.h"

using namespace servers;

namespace {

// What happens to a request for the server list.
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

TEST(Faults, AreSimulatedAsRequested) {
  const std::pair<const char*, const char*> cases[] = {
      {"serverlist:none", "answer"},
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

TEST(Faults, KeepMessagesInOrderAfterASlowPhase) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  Visit visit = VisitSessionServer(servers, "ann");
  for (const char* rule : {"session:slow", "session:none"}) {
    ASSERT_TRUE(servers.Break(rule));
    visit.client.Send(ServerListReq{visit.loginServer});
    Settle(servers);
  }
  EXPECT_FALSE(visit.client.Receive<ServerListAck>(50)) << "the second reply has overtaken the first one";
  servers.Advance(10);
  for (int reply = 0; reply < 2; ++reply) EXPECT_TRUE(visit.client.Receive<ServerListAck>());
}

TEST(Faults, CountDelayedWebRequests) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  ASSERT_TRUE(servers.Break("manager:slow"));
  auto request = std::async(std::launch::async,
                            [&] { return WebGet(Setting(servers, "manager_url"), servers.TrustedCertificate()); });
  while (servers.GetActivity().heldWebRequests == 0) std::this_thread::yield();
  EXPECT_TRUE(servers.GetActivity().idle);
  servers.Advance(5);
  EXPECT_NE(request.get(), "");
}
