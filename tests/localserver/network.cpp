#include "localserver/base/network.h"

#include <gtest/gtest.h>

using namespace localserver;

TEST(Network, GoesOnWhenATurnFails) {
  Network network(Network::Time::Handed);
  std::vector<std::string> failures;
  network.OnFailure([&](const std::string& what) { failures.push_back(what); });
  int others = 0;
  network.Every(1, [&] {
    network.Alone([] { throw std::runtime_error("one"); });
    ++others;
    throw std::runtime_error("all");
  });
  network.Start();
  network.Advance(2);
  EXPECT_EQ(others, 2);
  EXPECT_EQ(failures, (std::vector<std::string>{"one", "all", "one", "all"}));
}
