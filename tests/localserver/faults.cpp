#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

#include "game/messages/catalogue.h"
#include "localserver/accounts.h"
#include "localserver/kept_text.h"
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

// What a liar may say: numbers and names that mean something to the servers, and others that no client has.
std::vector<uint8_t> Lie(std::minstd_rand& random) {
  const int64_t numbers[] = {0,
                             1,
                             2,
                             3,
                             5,
                             -1,
                             int64_t(1001 + random() % 20),
                             int64_t(random() % 60),
                             65535,
                             1029,
                             1031,
                             4201,
                             4202,
                             4301,
                             4624,
                             INT32_MAX,
                             INT32_MIN,
                             INT64_MIN,
                             8011,
                             300102,
                             310341,
                             342040,
                             380110,
                             357470,
                             int64_t(random())};
  const std::string texts[] = {"",
                               "Veteran",
                               "Recruit",
                               "ann1",
                               "bob",
                               "Mali",
                               "Dockers",
                               "Come in",
                               "$0",
                               "1234",
                               "SALTYARD",
                               "Lie " + std::to_string(random() % 9),
                               "'\";--\\\x01\n\xff",
                               std::string(10000, 'x')};
  std::vector<uint8_t> payload;
  for (auto pieces = random() % 5; pieces; --pieces) {
    const std::string& text = texts[random() % std::size(texts)];
    const int64_t number = numbers[random() % std::size(numbers)];
    const auto* bytes = reinterpret_cast<const uint8_t*>(&number);
    if (random() % 3 == 0) payload.insert(payload.end(), text.c_str(), text.c_str() + text.size() + 1);
    else payload.insert(payload.end(), bytes, bytes + (1 << random() % 4));
  }
  return payload;
}

// Whatever clients send, the servers live on, nobody owes money, and who doesn't take part keeps what is his. LIES=1000
// tells more rounds, LIES_FROM others.
TEST(Faults, AnythingMaySafelyBeSent) {
  const auto told = [](const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
  };
  Options options = Options::ForTests(CONTENT_FOLDER);
  options.bots = true;
  Servers servers(options);
  std::minstd_rand random(uint32_t(told("LIES_FROM", 7)));
  std::vector<uint16_t> ids = KnownMessages();
  std::erase_if(ids, [](uint16_t id) { return !NameOf(id).ends_with("_REQ") && NameOf(id).starts_with("XQ_"); });
  RawClient bob = InLobby(servers, "bob");
  std::string before;
  servers.Change("bob", [&](Account& account) {
    account.user.nick = "bob";
    before = ToText(account.items) + ToText(account.webItems) + ToText(account.purse) + ToText(account.user);
  });
  for (int round = 0; round < told("LIES", 20); ++round) {
    std::vector<RawClient> liars;
    for (const char* name : {"ann1", "ann2", "recruit", "veteran", "ann1"}) liars.push_back(InLobby(servers, name));
    for (int i = 0; i < 400; ++i) {
      Packet packet{ids[random() % ids.size()], Lie(random)};
      if (i % 16) packet.payload = Rewrite(packet);  // mostly well-formed, so that it gets further
      liars[random() % liars.size()].SendBytes(ToTcpFrame(packet));
      if (i % 50 == 0) servers.Advance(1);
    }
    Settle(servers);
    for (const char* name : {"ann1", "ann2", "recruit", "veteran"})
      servers.Change(name, [&](const Account& account) {
        const int64_t least = std::min<int64_t>({account.user.salary, account.user.cash, account.purse.supplyKeys,
                                                 account.purse.supplyCoins, account.purse.silverCoins,
                                                 account.purse.goldCoins, account.purse.eventCoins});
        EXPECT_GE(least, 0) << name << " in round " << round;
        EXPECT_LE(account.user.nick.size(), 12u);
      });
  }
  servers.Change("bob", [&](Account& account) {
    EXPECT_EQ(ToText(account.items) + ToText(account.webItems) + ToText(account.purse) + ToText(account.user), before);
  });
  EXPECT_TRUE(bob.Ask<ChannelListAck>(ChannelListReq{}).channels.size());
  for (const std::string& complaint : servers.Complaints())
    EXPECT_EQ(complaint.find(" fails: "), complaint.npos) << complaint;
}
