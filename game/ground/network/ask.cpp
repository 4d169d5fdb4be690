#include "game/ground/network/ask.h"

#include <algorithm>

#include "game/ground/data/user_info.h"
#include "game/ground/network/lost_connection.h"
#include "messages/profile.h"

bool Timeout::IsOver() {
  const NetContent& server = GameNet::Instance()->TCP;
  if (server.IsConnecting()) until = Time::now + most;
  return (Time::now >= until || server.IsClosedByServer()) && !SessionErrorChecker::IsUp();
}

static int silences = 0;  // timeouts since the last received message

void TellSilence(int text) {
  constexpr int enough = 2;
  const bool hasHungUp = GameNet::Instance()->TCP.IsClosedByServer();
  if (!hasHungUp && ++silences < enough) return OpenTextUI(Texts::notice, text);
  silences = 0;
  SessionErrorChecker::InputErrorMsg(hasHungUp ? Lost::HungUp : Lost::Silent);
}

RoutineOf<bool> Opened(ScreenName screen) {
  return InTime([screen] { return UIManager::IsOpen(screen); });
}

static std::vector<Expected*> expected;  // in the order of creation

Expected::Expected(uint16_t message) : id(message) { expected.push_back(this); }
Expected::~Expected() { std::erase(expected, this); }
Expected* Expected::First(uint16_t message) {
  const auto first =
      std::find_if(expected.begin(), expected.end(), [&](Expected* one) { return one->id == message && !*one; });
  return first == expected.end() ? nullptr : *first;
}
bool Expected::IsAnyAwaited() {
  return std::any_of(expected.begin(), expected.end(), [](Expected* one) { return !*one; });
}
bool Expected::Hear(const Packet& packet) {
  silences = 0;
  Expected* first = First(packet.id);
  if (first) first->packet = packet;
  return first;
}

Expected AskForASign() {
  Send(UserProfileCheckReq{UserInfo::User().nick});
  return Expected(UserProfileCheckAck::id);
}
