// The publisher's pages: what is new, and a sign-in whose last page tells the game who the player is.
#pragma once
#include <map>
#include <string>

#include "localserver/identity.h"

namespace localserver {

class WebPages {
 public:
  WebPages(World& world, IdentityService& identity) : world(world), identity(identity) {}
  void Open(WebServer& web);

 private:
  void SignIn(const WebRequest& request, const WebServer::Reply& reply);
  WebAnswer Land(const WebRequest& request);

  World& world;
  IdentityService& identity;
  std::map<std::string, std::string> tickets;  // whose they are
};

}  // namespace localserver
