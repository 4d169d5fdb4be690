#include "engine/web/web.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/time.h"
#include "servers/app/servers.h"

using namespace engine;

static WebRequest Answered(const std::string& address) {
  WebRequest request = Web::Get(address);
  for (int i = 0; i < 5000 && !request.IsDone(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  return request;
}

TEST(Web, OnlyTrustedServersAreUsed) {
  servers::Servers servers(servers::Options::ForTests(CONTENT_FOLDER));
  std::string manager, identity;
  for (auto& [name, value] : servers.ClientSettings()) {
    if (name == "manager_url") manager = value;
    if (name == "identity_url") identity = value;
  }
  WebRequest stranger = Answered(manager);
  EXPECT_TRUE(stranger.Failed());
  EXPECT_NE(stranger.Error(), "");

  Web::Trust(servers.TrustedCertificate());
  setenv("https_proxy", "http://127.0.0.1:1", true);  // can't be reached
  WebRequest file = Answered(manager);
  EXPECT_FALSE(file.Failed()) << file.Error();
  EXPECT_EQ(file.Text().substr(0, 8), "Android,");
  EXPECT_EQ(Answered(identity + "/nothing").Status(), 404);
  EXPECT_TRUE(Answered("http" + manager.substr(5)).Failed());
  EXPECT_EQ(Answered("https://saltyard.example/").Error(), Answered("https://127.0.0.1:1/").Error())
      << "needs the proxy";
  EXPECT_EQ(Web::PendingCount(), 0);

  ASSERT_TRUE(servers.Break("manager:silent"));
  WebRequest silent = Web::Get(manager);
  EXPECT_EQ(Web::PendingCount(), 1);
  EXPECT_FALSE(silent.IsDone());
  Time::realNow += 21;  // timeouts use the game's clock
  EXPECT_TRUE(silent.Failed());
  EXPECT_EQ(silent.Error(), "timed out");
  silent = {};
  for (int i = 0; i < 5000 && Web::PendingCount() > 0; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  EXPECT_EQ(Web::PendingCount(), 0);
}

TEST(Web, PartsOfUrlsAreEscaped) { EXPECT_EQ(Web::Escape("a b&ä/1-_.~"), "a%20b%26%C3%A4%2F1-_.~"); }
