#include <gtest/gtest.h>

#include "sign_in.h"

using namespace localserver;

TEST(Start, ManagerFileIsGivenToWhoTrustsTheAuthority) {
  Servers servers(Options::ForTests(CONTENT_FOLDER)), others(Options::ForTests(CONTENT_FOLDER));
  std::string url = Setting(servers, "manager_url");
  EXPECT_EQ(WebGet(url, servers.TrustedCertificate()).substr(0, 11), "Android,21,");
  EXPECT_EQ(WebGet(url, others.TrustedCertificate()), "");
}

TEST(Start, SecondServersOnTheSamePortsAreRefused) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  Options same = Options::ForTests(CONTENT_FOLDER);
  same.sessionPort = Port(servers, "session_port");
  EXPECT_THROW(Servers{same}, PortTaken);
}

TEST(Start, SessionServerGreets) {
  for (int run = 0; run < 3; run++) {
    Servers servers(Options::ForTests(CONTENT_FOLDER));
    RawClient client(Setting(servers, "session_address"), Port(servers, "session_port"));
    EXPECT_TRUE(client.Receive<ConnectAck>());
  }
}
