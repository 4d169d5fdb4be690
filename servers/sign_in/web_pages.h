// The publisher's web pages: news, and a sign-in whose last page passes the player's identity to the game.
#pragma once
#include <map>
#include <string>

#include "messages/csv_table.h"
#include "servers/sign_in/identity.h"

namespace servers {

class WebPages {
 public:
  WebPages(Shared& shared, IdentityService& identity);
  void Open(WebServer& web);
  void OpenDocuments(WebServer& web);  // for any browser: terms of use and events

 private:
  void SignIn(const WebRequest& request, const WebServer::Reply& reply);
  WebAnswer Form(const WebRequest& request, int note) const;
  WebAnswer HandleLanding(const WebRequest& request);

  std::string Localised(const WebRequest& to, int text) const;  // in the visitor's language

  Shared& shared;
  IdentityService& identity;
  const CsvTable texts;
  std::map<std::string, std::string> ownersOfTickets;
};

}  // namespace servers
