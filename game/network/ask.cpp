#include "game/network/ask.h"

#include <algorithm>

#include "game/network/session_error_checker.h"

bool Patience::IsOver() {
  if (GameNet::Instance()->TCP.IsConnecting()) until = Time::now + most;
  return Time::now >= until && !SessionErrorChecker::IsUp();
}

static std::vector<Expected*> expected;  // in the order in which they began

Expected::Expected(uint16_t message) : id(message) { expected.push_back(this); }
Expected::~Expected() { std::erase(expected, this); }
bool Expected::Hear(const Packet& packet) {
  auto first = std::find_if(expected.begin(), expected.end(), [&](Expected* one) { return one->id == packet.id && !*one; });
  if (first == expected.end()) return false;
  (*first)->packet = packet;
  return true;
}
