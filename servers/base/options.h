#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "servers/base/network.h"

namespace servers {

struct Options {
  std::string address = "127.0.0.1";  // session server and web services
  // One game server per address, all on the same port.
  std::vector<std::string> gameAddresses = {"127.0.0.2", "127.0.0.3", "127.0.0.4"};
  uint16_t sessionPort = 27930, gamePort = 27931, webPort = 27932;  // 0 = chosen by the system
  uint16_t matchPort = 27933;                                       // UDP port of the match servers
  std::string addressPassword = "40719283";
  std::string identitySecret = "5d2e8c1b7f4a90366ab1c7e04f93d825";
  std::string managerLine = "21,https://localhost/,True,,,";  // in the manager file, after "Android," and "iPhone,"
  std::string content = "content";                            // folder with the game's tables
  std::string mainWeapon;           // code of a new account's main weapon; empty = the first in the table
  std::vector<std::string> clans;   // new accounts join these in turn
  std::string authority;            // file that stores the certificate authority; empty = a new one at each start
  std::string accounts;             // file that stores the accounts; empty = nothing is stored
  std::string letters;              // text file that stores letters to the support; empty = nothing is stored
  uint32_t passwordCost = 1 << 14;  // see HashPassword
  bool bots = true;
  bool lendAccounts = false;  // the prepared accounts can be used from other machines
  double delay = 0;           // seconds until messages from session and game servers arrive, as on a real network
  std::string date;           // at the start, as "2026-12-24 18:00" in UTC; empty = the system's
  Network::Time time = Network::Time::Real;
  std::function<void(std::string_view)> log;

  static Options ForTests(const std::string& content);  // ports chosen by the system, manual time
};

}  // namespace servers
