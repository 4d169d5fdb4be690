// What the servers have been told to do wrong.
#pragma once
#include <map>
#include <string>
#include <string_view>

namespace servers {

enum class Trouble { None, Slow, Full, Refuse, Cut, Silent, Rubbish, Lossy, Dead };

class Troubles {
 public:
  // "login:silent": a server ("session", "game", "match", "manager", "identity", "store", "pages") or a request by its
  // name, and what it does: slow, full, refuse, cut (in the middle of an answer), silent, rubbish, lossy (the match:
  // datagrams are lost, come twice and overtake each other), dead (the line: connections wait for its end, datagrams
  // are lost); "well" ends it. False: no such trouble.
  [[nodiscard]] bool Set(std::string_view rule);

  // The request's own trouble, else its server's.
  Trouble Of(std::string_view server, std::string_view request) const;

 private:
  std::map<std::string, Trouble, std::less<>> troubles;
};

constexpr double slowSeconds = 3;

std::string Rubbish(size_t size);

// "XQ_CREATEROOM_REQ" and "CreateRoom" are both "createroom".
std::string ShortName(std::string_view request);

}  // namespace servers
