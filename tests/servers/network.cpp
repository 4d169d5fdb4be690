/*
 * Checks that Network survives throwing callbacks, stays responsive, limits what it buffers and
 * drops silent connections, and that FairQueue shares work between addresses. Callbacks run on the
 * network's side, so the tests read what they change through Network::Ask or an atomic, and poll
 * until background work is done.
 */
#include "servers/base/fair_queue.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/resource.h>
#include <sys/socket.h>

#include <atomic>

using namespace servers;

TEST(Network, ContinuesAfterAFailedCallback) {
  std::vector<std::string> failures;
  int others = 0;
  Network network(Network::Time::Manual);
  network.OnFailure([&](const std::string& what) { failures.push_back(what); });
  network.Every(1, [&] {
    // RunGuarded reports the inner exception and returns, so others still grows; the second
    // exception ends the callback and is reported too. Two advances thus give four failures, and
    // the background answer below adds the fifth.
    network.RunGuarded([] { throw std::runtime_error("one"); });
    ++others;
    throw std::runtime_error("all");
  });
  network.Start();
  network.Advance(2);
  EXPECT_EQ(others, 2);
  EXPECT_EQ(failures, (std::vector<std::string>{"one", "all", "one", "all"}));
  const auto count = [&] { return failures.size(); };
  network.Ask([&] { network.RunInBackground([] { return 0; }, [](int) { throw std::runtime_error("late"); }); });
  while (network.Ask(count) < 5) std::this_thread::yield();
}

TEST(Network, ServesOthersWhileTimersAreSlow) {
  std::atomic<int> turns = 0;  // must outlive the network, which changes it
  Network network(Network::Time::Real);
  network.Every(.001, [&] {
    // For almost 200 turns the callback takes at least three times its period, so the timer is
    // overdue all the time. The request below must still be served before the 100th turn.
    if (++turns < 200) std::this_thread::sleep_for(std::chrono::milliseconds(3));
  });
  network.Start();
  while (turns == 0) std::this_thread::yield();
  EXPECT_LT(network.Ask([&] { return turns.load(); }), 100);
}

TEST(FairQueue, LetsAddressesTakeTurns) {
  std::vector<int> done;
  Network network(Network::Time::Manual);
  FairQueue queue(network);
  network.Start();
  // One Ask adds all the jobs together. Address 1 has four, 2 has two and 3 has one: the first
  // round takes 1, 2, 3, the next 1, 2, and then 1 is left twice.
  network.Ask([&] {
    for (const uint32_t address : {1, 1, 1, 1, 2, 3, 2})
      queue.Add(
          address, [address] { return int(address); }, [&](int from) { done.push_back(from); });
  });
  while (network.Ask([&] { return done.size(); }) < 7) std::this_thread::yield();
  EXPECT_EQ(done, (std::vector<int>{1, 2, 3, 1, 2, 1, 1}));
}

TEST(Network, AnswersNoFasterThanTheClientReads) {
  constexpr size_t requests = 100, answerSize = 1 << 20;  // more than it would buffer
  Network network(Network::Time::Manual);
  const uint16_t port = network.Listen("127.0.0.1", 0, [](Stream& stream) {
    stream.onReceived = [&stream](std::string_view) { stream.Send(std::string(answerSize, '!')); };
  });
  network.Start();
  const int line = ::socket(AF_INET, SOCK_STREAM, 0);
  const sockaddr_in to{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  ASSERT_EQ(::connect(line, reinterpret_cast<const sockaddr*>(&to), sizeof to), 0);
  const std::string text(requests * 512, '?');  // the network reads that many bytes at a time
  ASSERT_EQ(::send(line, text.data(), text.size(), MSG_NOSIGNAL), ssize_t(text.size()));
  // Gives the network many turns while the client reads nothing, so that unread answers could pile
  // up.
  for (int turn = 0; turn < 1000; ++turn) network.Ask([] {});
  std::string answer(answerSize, 0);
  size_t received = 0;
  // The connection stays open, so the loop has to stop by itself at 100 MiB; one more recv would
  // block.
  for (ssize_t count; received < requests * answerSize && (count = ::recv(line, answer.data(), answer.size(), 0)) > 0;)
    received += size_t(count);
  EXPECT_EQ(received, requests * answerSize);
  ::close(line);
}

TEST(Network, DropsSilentConnectionsWhenItIsFull) {
  Network network(Network::Time::Manual);
  const uint16_t port = network.Listen("127.0.0.1", 0, [](Stream& stream) {
    stream.onReceived = [&stream](std::string_view) {
      stream.isKnown = true;
      stream.Send("!");
    };
  });
  network.Start();
  std::array<int, 40> lines;
  for (int& line : lines) line = ::socket(AF_INET, SOCK_STREAM, 0);
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  const rlimit few{rlim_t(lines.back() + 10), files.rlim_max};
  // The client's 40 sockets exist already, so the lower limit leaves only a few descriptors for
  // the accepted ends. It holds for the whole process and is restored below for later tests.
  setrlimit(RLIMIT_NOFILE, &few);
  const sockaddr_in to{.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  const auto isAnswered = [](int line) {
    char answer;
    return ::send(line, "?", 1, MSG_NOSIGNAL) == 1 && ::recv(line, &answer, 1, 0) == 1;
  };
  for (const int line : lines) {
    EXPECT_EQ(::connect(line, reinterpret_cast<const sockaddr*>(&to), sizeof to), 0);
    // Only the first line speaks at once and becomes known, while lines[1] stays silent and has to
    // give way.
    if (line == lines.front()) EXPECT_TRUE(isAnswered(line));
  }
  EXPECT_TRUE(isAnswered(lines.back())) << "the newest connection";
  EXPECT_TRUE(isAnswered(lines.front())) << "a known client";
  EXPECT_FALSE(isAnswered(lines[1]));
  setrlimit(RLIMIT_NOFILE, &files);
  for (const int line : lines) ::close(line);
}
