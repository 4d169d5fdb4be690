// Faults that the servers simulate on request.
#pragma once
#include <map>
#include <string>
#include <string_view>

namespace servers {

enum class SimulatedFault { None, Slow, Full, Refuse, Cut, Silent, Rubbish, Lossy, Dead };

class SimulatedFaults {
 public:
  // A rule such as "login:silent": a server ("session", "game", "match", "manager", "identity", "store", "pages") or a
  // request's short name, and its fault: slow, full, refuse, cut (closes in the middle of a reply), silent, rubbish,
  // lossy (match: datagrams are lost, duplicated and reordered), dead (the network: connections resume afterwards,
  // datagrams are lost); "none" ends the fault. Returns false if the rule is invalid.
  [[nodiscard]] bool Set(std::string_view rule);

  // The request's own fault, otherwise its server's.
  SimulatedFault Of(std::string_view server, std::string_view request) const;

 private:
  std::map<std::string, SimulatedFault, std::less<>> faults;
};

constexpr double slowSeconds = 3;

std::string Rubbish(size_t size);

// "XQ_CREATEROOM_REQ" and "CreateRoom" both become "createroom".
std::string ShortName(std::string_view request);

}  // namespace servers
