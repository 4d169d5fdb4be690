#pragma once
#include "game/common/network/game_net.h"
#include "game/common/network/handlers.h"
#include "game/common/ui/message_boxes.h"

// The deadline for a server's reply.
class Timeout {
 public:
  explicit Timeout(double seconds = 10) : limit(seconds), deadline(Time::now + seconds) {}
  // Never while connecting, receiving or reporting a lost connection, nor when the device has just woken up;
  // immediately if the server has closed the connection. Call this once a frame.
  bool IsOver();

 private:
  double limit, deadline;
};

// A message that is waited for, from the creation of this object on. The message's handler runs first, so the game's
// state is up to date when the wait ends. Several waits for the same type are served in order, as servers reply in
// order.
class Expected {
 public:
  explicit Expected(uint16_t message) : Expected(message, message) {}
  Expected(uint16_t message, uint16_t alternative);  // for requests with two kinds of replies
  ~Expected();
  Expected(const Expected&) = delete;
  explicit operator bool() const { return packet.has_value(); }
  template <class Message>
  std::optional<Message> As() const {
    return packet && packet->id == Message::id ? std::optional(Read<Message>(*packet)) : std::nullopt;
  }
  static bool Deliver(const Packet& packet);  // false if nothing waits for it
  static bool IsAwaited(uint16_t message) { return First(message); }
  static bool IsAnyAwaited();

 private:
  static Expected* First(uint16_t message);  // the oldest wait for this type
  const std::array<uint16_t, 2> ids;
  std::optional<Packet> packet;
};

// Tells the player that a server hasn't replied. The second time in a row the connection counts as lost, and the player
// returns to the title.
void ReportTimeout(int text = Texts::noAnswer);

// Shows the spinner until the condition holds. Returns false after a timeout, which the player has been told about.
template <class Condition>
RoutineOf<bool> InTime(Condition condition, int ifSilent = Texts::noAnswer) {
  Spinner spinner;
  Timeout timeout(spinner.Timeout());
  co_await Until([&] { return condition() || timeout.IsOver(); });
  const bool isMet = condition();
  if (!isMet) ReportTimeout(ifSilent);
  co_return isMet;
}

// Sends a trivial request. Servers reply in order, so once its reply arrives, earlier requests without a reply won't
// get one.
Expected SendProbe();

// Waits as long as a late reply is possible, without the spinner.
template <class Condition>
RoutineOf<bool> WaitForLateReply(Condition condition) {
  constexpr double maxWait = 60;
  if (GameNet::Instance()->TCP.IsClosedByServer()) co_return condition();  // sending would report it again
  const double deadline = Time::now + maxWait;
  const Expected probe = SendProbe();
  co_await Until(
      [&] { return condition() || probe || Time::now > deadline || GameNet::Instance()->TCP.IsConnecting(); });
  co_return condition();
}

// Like InTime, but keeps waiting after the timeout message. For replies that don't identify their request: a late one
// must not be taken for the reply to the next request.
template <class Condition>
RoutineOf<bool> WaitPastTimeout(Condition condition) {
  if (co_await InTime(condition)) co_return true;
  co_return co_await WaitForLateReply(condition);
}

template <class Reply>
RoutineOf<std::optional<Reply>> Answer() {
  Expected reply(Reply::id);
  co_await InTime([&] { return bool(reply); });
  co_return reply.As<Reply>();
}

// Sends a request and waits for its reply; nullopt after a timeout.
//
//   const auto reply = co_await Ask<EnterRoomAck>(EnterRoomReq{password, room});
//   Run(Ask<PlatformWithdrawAck>(PlatformWithdrawReq{}));  // if the reply's handler does everything
template <class Reply, class Request>
RoutineOf<std::optional<Reply>> Ask(const Request& request) {
  Send(request);
  return Answer<Reply>();
}
