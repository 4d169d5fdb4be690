// All the servers that a client needs, in this process.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "messages/packet.h"
#include "servers/base/network.h"
#include "servers/base/options.h"

namespace servers {
struct Account;
struct Room;
class Match;

// Accounts to try the game with. Signing in with any other name creates a new account.
inline const std::vector<std::string> preparedAccounts = {
    "veteran, password play: owns everything",
    "recruit, password play: has money, and little else",
    "newcomer, password play: has to choose a nickname",
    "banned, password play",
};

class Servers {
 public:
  explicit Servers(Options options = {});  // starts listening; throws PortTaken
  ~Servers();

  // The settings that a client needs to connect, by name. The certificate is returned as text; clients expect a file.
  std::vector<std::pair<std::string, std::string>> ClientSettings() const;
  const std::string& TrustedCertificate() const;

  // Advances manual time and runs everything that falls due. Returns false if nothing was sent or received since the
  // last call.
  bool Advance(double seconds);

  // For a client clock that must wait for the servers. Idle means that nothing is in transit in either direction, and
  // that the only open web requests are those that the servers delay on purpose.
  struct Activity : Network::Traffic {
    int heldWebRequests = 0;
  };
  Activity GetActivity();

  // For tests: reading and changing the servers' state at any time.
  std::optional<Room> FindRoom(uint16_t room, uint16_t gameServer = 0);
  struct Location {
    uint16_t room = 0, gameServer = 0;  // room 0 = in no room
  };
  Location WhereIs(const std::string& account);
  void EndMatch(uint16_t room, uint16_t gameServer = 0);
  void WatchMatch(uint16_t room, const std::function<void(const Match&)>& see);  // no-op without a match
  void Post(const std::string& account, const std::string& gift);                // gift: by its name in the tables
  template <class Message>
  void Tell(const std::string& account, const Message& message) {
    Tell(account, Pack(message));
  }

  // Simulated players in the first channel of the first game server. They exchange the same messages as clients.
  template <class Request>
  void Ask(const std::string& player, const Request& request) {
    Ask(player, Pack(request));
  }
  std::vector<Packet> TakeReceived(const std::string& player);  // since the last call

  // What such a player sends and receives in a match.
  template <class Request>
  void SendInMatch(const std::string& player, const Request& request) {
    SendInMatch(player, Pack(request));
  }
  void SendInMatch(const std::string& player, const Packet& packet);
  std::vector<Packet> TakeReceivedInMatch(const std::string& player);

  // Changes or reads an account.
  void Change(const std::string& account, const std::function<void(Account&)>& change);
  void SkipDays(int days);  // changes only the date

  bool Break(const std::string& rule);    // simulates a fault, such as "login:silent"; false if invalid
  std::vector<std::string> Complaints();  // clients' protocol errors
  std::vector<std::string> Warnings();    // for the person who runs the servers

 private:
  void Tell(const std::string& account, const Packet& packet);
  void Ask(const std::string& player, const Packet& packet);

  struct Impl;
  std::unique_ptr<Impl> impl;
};

}  // namespace servers
