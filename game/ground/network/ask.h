#pragma once
#include "game/ground/network/game_net.h"
#include "game/ground/network/handlers.h"
#include "game/ground/ui/message_boxes.h"

// How long a server may keep silent.
class Timeout {
 public:
  explicit Timeout(double seconds = 10) : most(seconds), until(Time::now + seconds) {}
  bool IsOver();  // never while a connection is being made, or a lost one is told; at once when the server has hung up

 private:
  double most, until;
};

// A message that somebody waits for, from the moment at which this begins. Its handler gets it first, so what is known
// has changed when the waiting ends. Two who wait for the same kind are served in their order, as servers answer.
class Expected {
 public:
  explicit Expected(uint16_t message);
  ~Expected();
  Expected(const Expected&) = delete;
  explicit operator bool() const { return packet.has_value(); }
  template <class Message>
  std::optional<Message> As() const {
    return packet ? std::optional(Read<Message>(*packet)) : std::nullopt;
  }
  static bool Hear(const Packet& packet);  // false: nobody waits for it
  static bool IsAwaited(uint16_t message) { return First(message); }
  static bool IsAnyAwaited();

 private:
  static Expected* First(uint16_t message);  // of those who wait for it
  const uint16_t id;
  std::optional<Packet> packet;
};

// Tells the player that a server has not answered. Twice in a row means a lost connection, and leads to the title.
void TellSilence(int text = Texts::noAnswer);

// Waits behind the spinner until the condition holds. False: the time is up, and the player has been told.
template <class Condition>
RoutineOf<bool> InTime(Condition condition, int ifSilent = Texts::noAnswer) {
  Spinner spinner;
  Timeout timeout(spinner.Timeout());
  co_await Until([&] { return condition() || timeout.IsOver(); });
  const bool come = condition();
  if (!come) TellSilence(ifSilent);
  co_return come;
}

// A trifle, of which no server tells by itself. They answer in order: what was asked before, and has no answer when
// this one comes, gets none.
Expected AskForASign();

// The same, but an answer that comes after the player has been told is still waited for, as long as one can come. For
// answers that don't say what was asked for: no question must get that of another.
template <class Condition>
RoutineOf<bool> HoweverLate(Condition condition) {
  constexpr double longest = 60;
  const double until = Time::now + longest;
  if (co_await InTime(condition)) co_return true;
  const Expected sign = AskForASign();
  co_await Until([&] { return condition() || sign || Time::now > until || GameNet::Instance()->TCP.IsConnecting(); });
  co_return condition();
}

RoutineOf<bool> Opened(ScreenName screen);  // by an answer of the server
template <class T>
RoutineOf<bool> Opened() {
  return Opened(ScreenOf<T>());
}

template <class Reply>
RoutineOf<std::optional<Reply>> Answer() {
  Expected reply(Reply::id);
  co_await InTime([&] { return bool(reply); });
  co_return reply.As<Reply>();
}

// Sends a request; who waits gets the answer, or none.
//
//   const auto reply = co_await Ask<EnterRoomAck>(EnterRoomReq{password, room});
//   Run(Ask<RoomListAck>(RoomListReq{}));   // where the answer's handler does all there is to do
template <class Reply, class Request>
RoutineOf<std::optional<Reply>> Ask(const Request& request) {
  Send(request);
  return Answer<Reply>();
}
