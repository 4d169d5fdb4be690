#include "sign_in.h"
#include "servers/accounts/accounts.h"

#include <gtest/gtest.h>

#include "messages/address_cipher.h"
#include "messages/key_exchange.h"

using namespace servers;

std::string PlatformIdOf(Servers& servers, const std::string& account) {
  std::string id;
  servers.Change(account, [&](const Account& found) { id = found.id; });
  return id;
}

Visit VisitSessionServer(Servers& servers, const std::string& account) {
  RawClient client(Setting(servers, "session_address"), Port(servers, "session_port"));
  client.Receive<ConnectAck>();
  const PlatformLoginReq request{.platformType = PlatformType::VARNID, .platformId = PlatformIdOf(servers, account)};
  int32_t usn = client.Ask<PlatformLoginAck>(request).usn;
  uint16_t loginServer = client.Ask<LoginAck>(LoginReq{1, usn, elevenLetters, 1, fourLetters, token}).loginServer;
  return {std::move(client), usn, loginServer};
}

RawClient ConnectToGame(Servers& servers, const std::string& account, uint16_t server) {
  Visit visit = VisitSessionServer(servers, account);
  auto address = visit.client.Ask<ServerIpAck>(ServerIpReq{visit.loginServer, server}).address;
  RawClient client(DecryptAddress(address, Setting(servers, "address_password")), Port(servers, "game_port"));
  client.Receive<ConnectionAcceptAck>();
  client.Ask<ConnectionAck>(ConnectionReq{.loginServer = visit.loginServer, .usn = visit.usn, .withKey = false});
  client.Ask<SendUserDataAck>(SendUserDataReq{elevenLetters, fourLetters, "127.0.0.1"});
  return client;
}

TEST(SignIn, LeadsIntoAChannel) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  Visit visit = VisitSessionServer(servers, "ann");
  EXPECT_EQ(visit.client.Ask<ServerListAck>(ServerListReq{visit.loginServer}).servers.size(), 3u);

  RawClient client = ConnectToGame(servers, "ann", 1);
  EXPECT_EQ(client.Ask<MessengerExLoginAck>(MessengerExLoginReq{}).result, 0);
  EXPECT_EQ(client.Ask<ChannelListAck>(ChannelListReq{true}).channels.size(), 13u);
  EXPECT_TRUE(client.Ask<EnterChannelAck>(EnterChannelReq{2}).entered);
  EXPECT_EQ(client.Ask<ChannelListAck>(ChannelListReq{}).channels[1].current_user_count, 1);
  EXPECT_TRUE(servers.Complaints().empty());
}

TEST(SignIn, GivesNewAccountsTheCountryOfThePhone) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  const auto countryOf = [&](const std::string& name, int32_t phone) {
    RawClient client(Setting(servers, "session_address"), Port(servers, "session_port"));
    client.Ask<PlatformLoginAck>(PlatformLoginReq{.platformId = PlatformIdOf(servers, name), .country = phone});
    int32_t country = -1;
    servers.Change(name, [&](const Account& account) { country = account.user.nCode; });
    return country;
  };
  EXPECT_EQ(countryOf("ann", 2), 2);
  EXPECT_EQ(countryOf("bob", 99), 0) << "no such country";
  EXPECT_EQ(countryOf("veteran", 2), 0) << "the player may have chosen none";
}

TEST(SignIn, RefusesBannedAccounts) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  RawClient client(Setting(servers, "session_address"), Port(servers, "session_port"));
  EXPECT_EQ(client.Ask<PlatformLoginAck>(PlatformLoginReq{.platformId = PlatformIdOf(servers, "banned")}).result, -2);
  client.Send(ServerListReq{7});
  EXPECT_FALSE(client.Receive<ServerListAck>(100)) << "the list has the account's serial";
}

// Names are on profile cards, and can be guessed.
TEST(SignIn, NeedsMoreThanTheAccountsName) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  int32_t veteran = 0;
  servers.Change("veteran", [&](const Account& account) { veteran = account.usn; });
  RawClient client(Setting(servers, "session_address"), Port(servers, "session_port"));
  EXPECT_NE(client.Ask<PlatformLoginAck>(PlatformLoginReq{.platformId = "veteran"}).usn, veteran);
}

TEST(SignIn, LimitsTheNumberOfNewAccounts) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  RawClient client(Setting(servers, "session_address"), Port(servers, "session_port"));
  int made = 0;
  const auto come = [&](const std::string& id) {
    return client.Ask<PlatformLoginAck>(PlatformLoginReq{.platformId = id}).usn != 0;
  };
  for (int i = 0; i < 300; ++i) made += come("somebody" + std::to_string(i));
  EXPECT_EQ(made, 100);
  EXPECT_TRUE(come("somebody0")) << "existing accounts can always sign in";
  servers.Advance(11);
  EXPECT_TRUE(come("somebody299")) << "new accounts are possible again later";
}

// It would fill the memory.
TEST(SignIn, RefusesOverlongMessages) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  RawClient stranger("127.0.0.1", Port(servers, "session_port")), newcomer("127.0.0.2", Port(servers, "game_port")),
      player = ConnectToGame(servers, "ann");
  for (RawClient* client : {&stranger, &newcomer, &player}) client->SendBytes({0, 0, 1, 0, 52, 0});  // 64 KB
  EXPECT_TRUE(stranger.Closed());
  EXPECT_TRUE(newcomer.Closed());
  EXPECT_FALSE(player.Closed(10)) << "receipts can be long";
  player.SendBytes(std::vector<uint8_t>(1 << 16));
  player.SendBytes({0, 0, 0x10, 0, 52, 0});  // 1 MB
  EXPECT_TRUE(player.Closed());
}

TEST(SignIn, ReportsInvalidRequests) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  Visit visit = VisitSessionServer(servers, "ann");
  RawClient astray("127.0.0.2", Port(servers, "game_port"));
  EXPECT_NE(astray.Ask<ConnectionAck>(ConnectionReq{visit.loginServer, visit.usn, {}, false}).result, 0)
      << "the session server assigned another one";
  visit.client.SendBytes({3, 0, 0, 0, 52, 0, 7, 0, 0, 99});
  visit.client.SendBytes({0xFF, 0xFF, 0xFF, 0xFF, 52, 0});
  EXPECT_TRUE(visit.client.Closed());
  EXPECT_EQ(servers.Complaints().size(), 2u);
}

TEST(SignIn, CannotBeRepeated) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  Visit visit = VisitSessionServer(servers, "ann");
  RawClient client = ConnectToGame(servers, "ann", 0);
  client.Ask<UserGameServerIpAck>(PlatformServerIpReq{0});
  EXPECT_NE(client.Ask<ConnectionAck>(ConnectionReq{visit.loginServer, visit.usn, {}, false}).result, 0);
}

TEST(SignIn, OnTwoDevicesAtTheSameTimeKeepsTheLastOne) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  std::vector<Visit> visits;
  std::vector<RawClient> clients;
  for (int device = 0; device < 2; ++device) {
    Visit& visit = visits.emplace_back(VisitSessionServer(servers, "ann"));
    const auto address = visit.client.Ask<ServerIpAck>(ServerIpReq{visit.loginServer, 0}).address;
    clients.emplace_back(DecryptAddress(address, Setting(servers, "address_password")), Port(servers, "game_port"));
  }
  for (size_t i = 0; i < 2; ++i) {
    const ConnectionReq request{.loginServer = visits[i].loginServer, .usn = visits[i].usn, .withKey = false};
    EXPECT_EQ(clients[i].Ask<ConnectionAck>(request).result, 0);
  }
  EXPECT_TRUE(clients[0].Receive<ForcedDisconnectUserAck>());
}

// Takes the timestamp that the first server gives, and a public key, with which the reply is encrypted.
TEST(SignIn, AllowsChangingServers) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  Visit visit = VisitSessionServer(servers, "ann");
  RawClient first = ConnectToGame(servers, "ann", 0);
  ASSERT_EQ(first.Ask<PlatformServerListAck>(PlatformServerListReq{}).servers[0].user_count, 1);
  std::string address = first.Ask<UserGameServerIpAck>(PlatformServerIpReq{1}).address;
  uint32_t time = first.Ask<ExitGameServerAck>(ExitGameServerReq{}).timestamp;
  EXPECT_FALSE(visit.client.Ask<ReloginAck>(ReloginReq{visit.usn, time + 1, visit.loginServer}).accepted);
  EXPECT_TRUE(visit.client.Ask<ReloginAck>(ReloginReq{visit.usn, time, visit.loginServer}).accepted);

  ClientKey key;
  RawClient second(address, Port(servers, "game_port"));
  ConnectionAck answer = second.Ask<ConnectionAck>(ConnectionReq{visit.loginServer, visit.usn, key.PublicKey()});
  EXPECT_EQ(answer.result, 0);
  EXPECT_TRUE(key.Decrypt(answer.serverKey));
  EXPECT_TRUE(first.Receive<ForcedDisconnectUserAck>()) << "an account can only be signed in once";
}
