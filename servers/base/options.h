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
  // One game server each, all on the same port.
  std::vector<std::string> gameAddresses = {"127.0.0.2", "127.0.0.3", "127.0.0.4"};
  uint16_t sessionPort = 27930, gamePort = 27931, webPort = 27932;  // 0: the system chooses
  uint16_t matchPort = 27933;                                       // of the match server
  std::string addressPassword = "40719283";
  std::string identitySecret = "5d2e8c1b7f4a90366ab1c7e04f93d825";
  std::string managerLine = "21,https://localhost/,True,,,";  // behind "Android," and "iPhone,"
  std::string content = "content";                            // the folder with the tables of what there is to own
  std::string mainWeapon;           // what new accounts have in their hands, by its code; none: the first there is
  std::vector<std::string> clans;   // whose members they are, in turns
  std::string authority;            // the file that keeps it for the next start; none: a new one each time
  std::string accounts;             // the file that keeps them for the next start; none: they are forgotten at the end
  uint32_t passwordWork = 1 << 14;  // see HashPassword
  bool bots = true;                 // on the first game server
  std::string date;                 // at the start, as "2026-12-24 18:00" in UTC; none: the system's
  Network::Time time = Network::Time::Real;
  std::function<void(std::string_view)> log;

  static Options ForTests(const std::string& content);  // ports chosen by the system, time handed in
};

}  // namespace servers
