/*
 * Matches incoming messages to the code waiting for them and decides when a wait has failed. Each
 * Expected registers its own address in a shared list for its lifetime, and Deliver fills the
 * oldest open one.
 */
#include "game/common/network/ask.h"

#include <algorithm>

#include "game/common/data/user_info.h"
#include "game/common/network/lost_connection.h"
#include "messages/profile.h"

bool Timeout::IsOver() {
  constexpr double maxFrame = 1;  // seconds
  const NetContent& server = GameNet::Instance()->TCP;
  const bool wasSuspended = Time::realFrame > maxFrame;  // the reply may arrive only now
  // The full limit starts again, so it measures silence rather than total time.
  if (server.IsConnecting() || server.IsReceiving() || wasSuspended) deadline = Time::now + limit;
  return (Time::now >= deadline || server.IsClosedByServer()) && !SessionErrorChecker::IsReported();
}

static int timeouts = 0;  // in a row, without a received message

void ReportTimeout(int text) {
  constexpr int maxTimeouts = 2;
  const bool isClosed = GameNet::Instance()->TCP.IsClosedByServer();
  // The first timeout only shows a notice; the second in a row, or a closed connection, is
  // reported as a lost connection.
  if (!isClosed && ++timeouts < maxTimeouts) return OpenTextUI(Texts::notice, text);
  timeouts = 0;
  SessionErrorChecker::InputErrorMsg(isClosed ? ConnectionLoss::ClosedByServer : ConnectionLoss::NoReply);
}

static std::vector<Expected*> expected;  // in the order of creation

Expected::Expected(uint16_t message, uint16_t alternative) : ids{message, alternative} { expected.push_back(this); }
Expected::~Expected() { std::erase(expected, this); }
Expected* Expected::First(uint16_t message) {
  const auto first = std::find_if(expected.begin(), expected.end(), [&](Expected* wait) {
    // Waits already served are skipped, so a second reply of the same type goes to the next one.
    return !*wait && std::find(wait->ids.begin(), wait->ids.end(), message) != wait->ids.end();
  });
  return first == expected.end() ? nullptr : *first;
}
bool Expected::IsAnyAwaited() {
  return std::any_of(expected.begin(), expected.end(), [](Expected* wait) { return !*wait; });
}
bool Expected::Deliver(const Packet& packet) {
  // Any message proves that the connection works, even one that nobody awaits.
  timeouts = 0;
  Expected* first = First(packet.id);
  if (first) first->packet = packet;
  return first;
}

Expected SendProbe() {
  Send(UserProfileCheckReq{UserInfo::User().nick});
  // Constructed directly in the caller's variable, so the registered address stays valid.
  return Expected(UserProfileCheckAck::id);
}
