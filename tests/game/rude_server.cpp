#include "rude_server.h"

#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <random>
#include <thread>

#include "engine/app/clock.h"
#include "engine/core/log.h"
#include "engine/core/world.h"
#include "engine/input/devices.h"
#include "engine/ui/find.h"
#include "game/ground/network/game_net.h"
#include "messages/catalogue.h"

using namespace engine;

namespace {
using Numbers = std::mt19937_64;
const std::string hangs = "it hangs";
size_t Below(Numbers& numbers, size_t limit) { return limit ? numbers() % limit : 0; }

void Change(std::vector<uint8_t>& bytes, Numbers& numbers) {
  constexpr uint8_t nasty[] = {0, 1, 0x7F, 0x80, 0xFE, 0xFF};
  for (size_t changes = Below(numbers, 5); changes > 0; --changes) {
    const size_t at = Below(numbers, bytes.size() + 1);
    switch (Below(numbers, 5)) {
      case 0:
        bytes.resize(at);
        break;
      case 1:
        bytes.insert(bytes.begin() + long(at), Below(numbers, 40), uint8_t(numbers()));
        break;
      case 2:
        for (size_t i = at; i < std::min(at + 4, bytes.size()); ++i) bytes[i] = nasty[Below(numbers, std::size(nasty))];
        break;
      default:
        if (at < bytes.size()) bytes[at] = uint8_t(numbers());
    }
  }
}

// Whatever is shown, and now and then the way back.
void PressSomething(Numbers& numbers) {
  if (!Below(numbers, 10)) {
    for (bool down : {true, false}) Devices::Press(Key::Back, down);
    return;
  }
  const auto shown = ListShown();
  if (shown.empty()) return;
  const PixelBox box = shown[Below(numbers, shown.size())].pixels;
  Devices::MouseTo(glm::vec2(box.from + box.to) / 2.f);
  for (bool down : {true, false}) Devices::Press(Key::MouseLeft, down);
}
}  // namespace

std::vector<Packet> RudeServer::Sequence(uint64_t number, int length) const {
  static const std::vector<uint16_t> ids = KnownMessages();
  Numbers numbers(number);
  std::vector<Packet> all;
  for (int i = 0; i < length; ++i) {
    Packet packet;
    if (!recorded.empty() && Below(numbers, 3)) {
      packet = recorded[Below(numbers, recorded.size())];
    } else {
      packet = {ids[Below(numbers, ids.size())], std::vector<uint8_t>(Below(numbers, 64))};
      for (uint8_t& byte : packet.payload) byte = Below(numbers, 2) ? uint8_t(Below(numbers, 4)) : uint8_t(numbers());
    }
    Change(packet.payload, numbers);
    all.push_back(std::move(packet));
  }
  return all;
}

std::string RudeServer::Tell(uint64_t number, int length) const {
  // A copy hangs, too, when another thread held a lock as it was made. The next one tells whether the client does.
  const std::string told = TellCopy(number, length);
  return told == hangs ? TellCopy(number, length) : told;
}

std::string RudeServer::TellCopy(uint64_t number, int length) const {
  constexpr unsigned longest = 20;         // seconds
  GameNet::Instance()->GetRSAPublicKey();  // is made by a thread that the copy will not have
  int ends[2];
  if (pipe(ends)) return "no pipe";
  Clock::Next();  // nothing is under way any more, and soon no other thread holds a lock
  std::this_thread::sleep_for(std::chrono::milliseconds(1));
  const pid_t copy = fork();
  if (copy == 0) {  // only this thread goes on there: nothing leaves the machine
    close(ends[0]);
    alarm(longest);
    Numbers presses(number);
    auto frame = [&] {
      if (!Below(presses, 3)) PressSomething(presses);
      Devices::Frame();
      World::Frame(1. / 60);
    };
    for (Packet& packet : Sequence(number, length)) {
      GameNet::Instance()->TCP.HandOver(std::move(packet));
      if (!Below(presses, 8)) frame();
    }
    for (int i = 0; i < 60; ++i) frame();
    std::string faults;
    for (const std::string& fault : Faults::All()) faults += fault + "\n";
    [[maybe_unused]] const auto written = write(ends[1], faults.data(), faults.size());
    _exit(faults.empty() ? 0 : 1);
  }
  close(ends[1]);
  std::string told;
  char some[4096];
  for (ssize_t got; (got = read(ends[0], some, sizeof some)) > 0;) told.append(some, size_t(got));
  close(ends[0]);
  int status = 0;
  waitpid(copy, &status, 0);
  if (WIFSIGNALED(status)) return WTERMSIG(status) == SIGALRM ? hangs : "signal " + std::to_string(WTERMSIG(status));
  return WEXITSTATUS(status) && told.empty() ? "it ended with " + std::to_string(WEXITSTATUS(status)) : told;
}
