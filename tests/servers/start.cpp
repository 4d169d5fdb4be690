#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <future>

#include "servers/app/lock_file.h"
#include "sign_in.h"

using namespace servers;

TEST(Start, TheManagerFileIsServedToClientsThatTrustTheAuthority) {
  Servers servers(Options::ForTests(CONTENT_FOLDER)), others(Options::ForTests(CONTENT_FOLDER));
  std::string url = Setting(servers, "manager_url");
  EXPECT_EQ(WebGet(url, servers.TrustedCertificate()).substr(0, 11), "Android,21,");
  EXPECT_EQ(WebGet(url, others.TrustedCertificate()), "");
}

// Browsers don't trust the servers' own certificate authority.
TEST(Start, AnyBrowserCanShowTheTermsOfUseAndTheEvents) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  for (const char* document : {"TermsAndService/Terms+of+service", "TermsAndService/Privacy+policy", "events"}) {
    const std::string page = WebGet(Setting(servers, "documents") + document + ".html", "");
    EXPECT_NE(page.find("<h1>"), page.npos) << document;
  }
}

// Running games and other computers trust the servers after a restart as well. A damaged file only means a new
// certificate.
TEST(Start, TheCertificateAuthorityIsSaved) {
  const auto file = std::filesystem::temp_directory_path() / ("saltyard-authority-" + std::to_string(getpid()));
  auto trusted = [&] {
    Options options = Options::ForTests(CONTENT_FOLDER);
    options.authority = file;
    return Servers(options).TrustedCertificate();
  };
  const std::string first = trusted();
  EXPECT_EQ(trusted(), first);
  EXPECT_EQ(std::filesystem::status(file).permissions(),
            std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
  std::filesystem::resize_file(file, 100);
  const std::string second = trusted();
  EXPECT_NE(second, first);
  EXPECT_EQ(trusted(), second);
  std::filesystem::remove(file);
}

TEST(Start, SecondServersOnTheSamePortsAreRefused) {
  Servers servers(Options::ForTests(CONTENT_FOLDER));
  Options same = Options::ForTests(CONTENT_FOLDER);
  same.sessionPort = Port(servers, "session_port");
  EXPECT_THROW(Servers{same}, PortTaken);
}

// Trying another port wouldn't help.
TEST(Start, AnotherMachinesAddressIsRefused) {
  for (const char* address : {"203.0.113.1", "nonsense"}) {
    Options elsewhere = Options::ForTests(CONTENT_FOLDER);
    elsewhere.address = address;
    const auto start = [&] {
      try {
        const Servers servers(elsewhere);
      } catch (const PortTaken&) {}
    };
    EXPECT_THROW(start(), std::runtime_error) << address;
  }
}

TEST(Start, SessionServerGreets) {
  for (int run = 0; run < 3; ++run) {
    Servers servers(Options::ForTests(CONTENT_FOLDER));
    RawClient client(Setting(servers, "session_address"), Port(servers, "session_port"));
    EXPECT_TRUE(client.Receive<ConnectAck>());
  }
}

// All programs of a user share their servers: while the servers start, others wait, and then read how to reach them.
TEST(LockFile, IsWrittenByTheFirstAndReadByTheOthers) {
  const auto file = std::filesystem::temp_directory_path() / ("saltyard-notice-" + std::to_string(getpid()));
  for (std::string notice : {"ports of the first run", "others"}) {
    LockFile first(file);
    EXPECT_FALSE(first.IsTaken());
    auto second = std::async(std::launch::async, [&] { return LockFile(file).Read(); });
    EXPECT_EQ(second.wait_for(std::chrono::milliseconds(20)), std::future_status::timeout);
    first.Write(notice);
    EXPECT_EQ(second.get(), notice);
    EXPECT_TRUE(LockFile(file).IsTaken());
  }
  std::filesystem::remove(file);
}

TEST(Start, AFailedCallbackDoesNotStopTheOthers) {
  Network network(Network::Time::Manual);
  std::string failure;
  bool goesOn = false;
  network.OnFailure([&](const std::string& what) { failure = what; });
  network.After(1, [] { throw std::out_of_range("nobody"); });
  network.After(2, [&] { goesOn = true; });
  network.Start();
  network.Advance(3);
  EXPECT_EQ(failure, "nobody");
  EXPECT_TRUE(goesOn);
  network.Stop();
}
