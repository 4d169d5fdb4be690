// All the servers that a client needs, on this machine and in this process.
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

// For people. Any other name with any password is a new account.
inline const std::vector<std::string> readyAccounts = {
    "veteran, password play: owns everything",
    "recruit, password play: has money, and little else",
    "newcomer, password play: has to choose a nickname",
    "banned, password play",
};

class Servers {
 public:
  explicit Servers(Options options = {});  // listens at once, else throws PortTaken
  ~Servers();

  // What a client must be told: names and values of its settings. The certificate is a file there and a text here.
  std::vector<std::pair<std::string, std::string>> ClientSettings() const;
  const std::string& TrustedCertificate() const;

  // Time, when it is handed in; whatever falls due has happened when this returns. False: nothing was sent or
  // received since the last time.
  bool Advance(double seconds);

  // For a clock that must not overtake us: nothing is on its way when we are idle, the client has received what we sent
  // and we have received what it sent, and of its web requests only those that we hold back on purpose are open.
  struct Activity : Network::Traffic {
    int heldWebRequests = 0;
  };
  Activity Look();

  // For tests: what the servers have, and what they may do at any moment.
  std::optional<Room> FindRoom(uint16_t room, uint16_t gameServer = 0);
  struct Whereabouts {
    uint16_t room = 0, gameServer = 0;  // 0: in no room
  };
  Whereabouts WhereIs(const std::string& account);
  void EndMatch(uint16_t room, uint16_t gameServer = 0);
  void WatchMatch(uint16_t room, const std::function<void(const Match&)>& see);  // while there is one
  void Post(const std::string& account, const std::string& gift);                // as the tables name it
  template <class Message>
  void Tell(const std::string& account, const Message& message) {
    Tell(account, Pack(message));
  }

  // Other players, in the first channel of the first game server: they ask and hear just as clients do.
  template <class Request>
  void Ask(const std::string& player, const Request& request) {
    Ask(player, Pack(request));
  }
  std::vector<Packet> Heard(const std::string& player);  // since the last asking

  // What such a player does in a match, and what he is told there.
  template <class Request>
  void Fight(const std::string& player, const Request& request) {
    Fight(player, Pack(request));
  }
  void Fight(const std::string& player, const Packet& packet);
  std::vector<Packet> HeardInMatch(const std::string& player);

  // To begin with, or to see, what an account has.
  void Change(const std::string& account, const std::function<void(Account&)>& change);
  void SkipDays(int days);  // on the calendar; nothing else happens meanwhile

  bool Break(const std::string& rule);    // see Troubles::Set
  std::vector<std::string> Complaints();  // what clients did wrong
  std::vector<std::string> Warnings();    // what whoever plays here has to know

 private:
  void Tell(const std::string& account, const Packet& packet);
  void Ask(const std::string& player, const Packet& packet);

  struct Everything;
  std::unique_ptr<Everything> all;
};

}  // namespace servers
