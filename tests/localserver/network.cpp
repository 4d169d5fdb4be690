#include "localserver/base/network.h"

#include <gtest/gtest.h>

#include <atomic>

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

TEST(Network, HearsOthersWhileTurnsTakeLongerThanTheyShould) {
  Network network(Network::Time::Real);
  std::atomic<int> turns = 0;
  network.Every(.001, [&] {
    if (++turns < 200) std::this_thread::sleep_for(std::chrono::milliseconds(3));
  });
  network.Start();
  while (turns == 0) std::this_thread::yield();
  EXPECT_LT(network.Ask([&] { return turns.load(); }), 100);
}
