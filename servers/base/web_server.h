// A small HTTPS server with one function per path.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "servers/base/network.h"
#include "servers/base/simulated_faults.h"
#include "servers/base/tls.h"

namespace servers {

struct WebRequest {
  std::string path;
  std::vector<std::pair<std::string, std::string>> query;  // in the order of the URL, followed by a form's fields

  std::string language;  // the player's, e.g. "th"
  uint32_t address = 0;  // the sender's, as in Stream::Address
  bool isLocal = false;  // whether the sender is on this machine

  std::string operator[](std::string_view key) const;  // empty if missing
};

struct WebAnswer {
  std::string body;
  std::string type = "text/plain; charset=utf-8";
  int status = 200;
};

class WebServer {
 public:
  WebServer(Network& network, const Authority& authority, const SimulatedFaults& faults)
      : network(network), authority(&authority), faults(faults) {}
  // Without encryption, for pages opened in other programs, which don't trust our authority.
  WebServer(Network& network, const SimulatedFaults& faults) : network(network), faults(faults) {}

  uint16_t Listen(const std::string& address, uint16_t port);

  // `server` and `request` are the names used by SimulatedFaults.
  void On(const std::string& path, const std::string& server, const std::string& request,
          std::function<WebAnswer(const WebRequest&)> answer) {
    OnDeferred(path, server, request, [answer](const WebRequest& asked, const Reply& reply) { reply(answer(asked)); });
  }
  // Like On, but the reply may be sent later.
  using Reply = std::function<void(const WebAnswer&)>;
  void OnDeferred(const std::string& path, const std::string& server, const std::string& request,
                  std::function<void(const WebRequest&, const Reply&)> answer);

  int Held() const { return held; }  // requests delayed on purpose

 private:
  struct Route {
    std::string server, request;
    std::function<void(const WebRequest&, const Reply&)> answer;
  };
  struct Client;

  void CloseIfIdle(const std::weak_ptr<Client>& of);
  void Receive(const std::shared_ptr<Client>& client, std::string_view bytes);
  void Answer(const std::shared_ptr<Client>& client, const WebRequest& request);
  void Send(const std::shared_ptr<Client>& client, const Route& route, WebAnswer answer);
  void CountHeld(Client& client, int requests);

  Network& network;
  const Authority* authority = nullptr;
  const SimulatedFaults& faults;
  std::map<std::string, Route> routes;
  int held = 0;
};

}  // namespace servers
