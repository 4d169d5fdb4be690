// The publisher's pages: what is new, and a sign-in whose last page tells the game who the player is.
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
  void OpenDocuments(WebServer& web);  // for any browser: the terms of use, and the events

 private:
  void SignIn(const WebRequest& request, const WebServer::Reply& reply);
  WebAnswer Form(const WebRequest& request, int note) const;
  WebAnswer Land(const WebRequest& request);

  std::string Say(const WebRequest& to, int text) const;  // in the language of who asked

  Shared& shared;
  IdentityService& identity;
  const CsvTable texts;
  std::map<std::string, std::string> ownersOfTickets;
};

}  // namespace servers
