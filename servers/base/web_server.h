// A small HTTPS server: each request is answered by the function of its path.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "servers/base/network.h"
#include "servers/base/tls.h"
#include "servers/base/troubles.h"

namespace servers {

struct WebRequest {
  std::string path;
  std::vector<std::pair<std::string, std::string>> query;  // in the order of the address; a form's fields, too

  std::string language;  // that the player speaks: "th"

  std::string operator[](std::string_view key) const;  // empty when absent
};

struct WebAnswer {
  std::string body;
  std::string type = "text/plain; charset=utf-8";
  int status = 200;
};

class WebServer {
 public:
  WebServer(Network& network, const Authority& authority, const Troubles& troubles)
      : network(network), authority(&authority), troubles(troubles) {}
  // For pages that other programs show, which don't know our authority: nothing is encrypted.
  WebServer(Network& network, const Troubles& troubles) : network(network), troubles(troubles) {}

  uint16_t Listen(const std::string& address, uint16_t port);

  // The two names are those that troubles go by.
  void On(const std::string& path, const std::string& server, const std::string& request,
          std::function<WebAnswer(const WebRequest&)> answer) {
    OnSlow(path, server, request, [answer](const WebRequest& asked, const Reply& reply) { reply(answer(asked)); });
  }
  // One whose answer may come later.
  using Reply = std::function<void(const WebAnswer&)>;
  void OnSlow(const std::string& path, const std::string& server, const std::string& request,
              std::function<void(const WebRequest&, const Reply&)> answer);

  int Held() const { return held; }  // requests kept waiting on purpose

 private:
  struct Route {
    std::string server, request;
    std::function<void(const WebRequest&, const Reply&)> answer;
  };
  struct Client;

  void HangUpIfSilent(const std::weak_ptr<Client>& of);
  void Receive(const std::shared_ptr<Client>& client, std::string_view bytes);
  void Answer(const std::shared_ptr<Client>& client, const WebRequest& request);
  void Send(const std::shared_ptr<Client>& client, const Route& route, WebAnswer answer);
  void Hold(Client& client, int requests);

  Network& network;
  const Authority* authority = nullptr;
  const Troubles& troubles;
  std::map<std::string, Route> routes;
  int held = 0;
};

}  // namespace servers
