/*
 * Routes the datagrams of clients to the matches they play in, and keeps those matches running. An
 * incoming datagram goes from Receive through Carry, which can simulate network faults, to Handle,
 * which decodes it. An EnterReq then ties the sender to a user; other packets are accepted only
 * from a sender that has entered, and go through Take to the match of the player's room. Replies
 * of the match return through Carry as well. A timer calls Update, which also removes the matches
 * that have ended.
 */
#include "servers/match/match_server.h"

#include <random>

#include "messages/catalogue.h"
#include "messages/frames.h"

namespace servers {

// The listener and the timer both capture this, so the object must stay at its address for as long
// as the network can call them.
MatchServer::MatchServer(GameServer& server, uint16_t wanted)
    : server(server),
      port(server.shared.network.ListenForDatagrams(server.address, wanted,
                                                    [this](auto sender, auto bytes) { Receive(sender, bytes); })) {
  constexpr double interval = .1;
  server.shared.network.Every(interval, [this] { Update(); });
}

void MatchServer::Start(Room& room) {
  // try_emplace keeps an existing entry, so without this a former match under the same room id
  // would live on.
  matches.erase(room.id);
  matches.try_emplace(room.id, server, room);
}

Match* MatchServer::Of(const Player& player) { return player.room ? Of(*player.room) : nullptr; }
Match* MatchServer::Of(const Room& room) {
  if (room.status == Room_Info::Waiting || IsSolo(room.state.room_type)) return nullptr;
  const auto found = matches.find(room.id);
  return found == matches.end() ? nullptr : &found->second;
}

void MatchServer::Update() {
  for (auto next = matches.begin(); next != matches.end();) {
    // Erasing from a map invalidates only the erased iterator, so next stays usable.
    const auto match = next++;  // the match may be erased below
    const auto room = server.rooms.find(match->first);
    const bool isThere = room != server.rooms.end() && match->second.IsOf(room->second);
    if (!isThere || match->second.CanBeRemoved()) matches.erase(match);
    else server.shared.network.RunGuarded([&] { match->second.Update(); });
  }
}

void MatchServer::Receive(Datagrams::Sender sender, std::span<const uint8_t> datagram) {
  // Rubbish spoils only what the server sends: incoming datagrams bypass Carry here and arrive
  // unchanged.
  if (server.shared.faults.Of("match", "") == SimulatedFault::Rubbish) return Handle(sender, datagram);
  Carry({datagram.begin(), datagram.end()}, [this, sender](auto bytes) { Handle(sender, bytes); });
}
void MatchServer::Carry(std::vector<uint8_t> datagram, std::function<void(std::span<const uint8_t>)> deliver) {
  constexpr double slow = .3, reorderDelay = .1;
  constexpr int oneInLost = 10, oneInDoubled = 20;
  static std::minstd_rand random;
  // Captures copies of both, because the timer fires after Carry has returned.
  const auto deliverLater = [&](double seconds) {
    server.shared.network.After(seconds, [datagram, deliver] { deliver(datagram); });
  };
  switch (server.shared.faults.Of("match", "")) {
    case SimulatedFault::Silent:
    case SimulatedFault::Dead:
      return;
    case SimulatedFault::Slow:
      return deliverLater(slow);
    case SimulatedFault::Lossy:
      // One datagram in 10 is lost, and one in 20 of the rest gets a second copy after 0.3 s. The
      // others wait 0.1 to 0.199 s, so two that are sent 50 ms apart can arrive in the wrong
      // order.
      if (random() % oneInLost == 0) return;
      if (random() % oneInDoubled == 0) deliverLater(3 * reorderDelay);
      return deliverLater(reorderDelay + reorderDelay * (random() % 100) / 100);  // a round trip takes about 300 ms
    case SimulatedFault::Rubbish:
      for (uint8_t& byte : datagram)
        if (random() % 8 == 0) byte = uint8_t(random());
      return deliver(datagram);
    default:
      deliver(datagram);
  }
}

void MatchServer::Handle(Datagrams::Sender sender, std::span<const uint8_t> datagram) {
  const auto packet = FromUdpFrame(datagram);
  if (!packet)
    return server.shared.journal.Complain("match " + std::to_string(server.number) + ": received an invalid datagram");
  // Comes before the lookup of the sender, since this request is what creates the entry.
  if (packet->id == uint16_t(EnterReq::id)) return Enter(sender, Unpack<EnterReq>(packet->payload));
  const auto known = entered.find(sender);
  const Player* player = known == entered.end() ? nullptr : server.FindPlayer(known->second);
  if (player && !duplicateFilters[player->id].IsDuplicate(*packet, server.shared.network.Now())) Take(*player, *packet);
}

void MatchServer::Take(const Player& player, const Packet& packet) {
  if (!player.room) return;
  const auto match = matches.find(player.room->id);  // may just have ended
  if (match != matches.end() && match->second.IsOf(*player.room)) match->second.Receive(player.id, packet);
}

void MatchServer::Enter(Datagrams::Sender sender, const EnterReq& request) {
  const Player* player = server.FindPlayer(request.user);
  const bool isKnownPlayer = player && player->account->usn == request.account && player->Address() == sender.address;
  Match* match = isKnownPlayer ? Of(*player) : nullptr;
  if (!match || !player->room->Plays(player->id) || !match->Expects(player->id))
    return server.shared.journal.Log("match " + std::to_string(server.number) + " < " + Describe(request) +
                                     " (no match)");
  // A user has one sender at a time: entering again from another port cuts off the old one.
  std::erase_if(entered, [&](const auto& one) { return one.second == request.user; });
  entered[sender] = request.user;
  match->Enter(request.user, [this, sender](const Packet& packet) {
    Carry(ToUdpFrame(packet), [this, sender](auto datagram) { port.Send(sender, datagram); });
  });
}

}  // namespace servers
