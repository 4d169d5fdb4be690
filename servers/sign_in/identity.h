// The web service that identifies players: a name and a password give a token, an account id and a profile.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "messages/sign_in_token.h"
#include "servers/base/allowance.h"
#include "servers/base/fair_queue.h"
#include "servers/base/web_server.h"
#include "servers/server/shared.h"

namespace servers {

class IdentityService {
 public:
  explicit IdentityService(Shared& shared);
  void Open(WebServer& web);

  // Why somebody may not try a password for this name now; empty if they may.
  std::string WhyRefused(const WebRequest& request, const std::string& name);
  // Calls `then` with the account, or with null if the password is wrong. A new account keeps the first password given.
  void CheckPassword(uint32_t address, const std::string& name, const std::string& digest,
                     std::function<void(const Account*)> then);
  // Called when a player has signed in on the web page.
  void Expect(const VarnIDLoginInfo& info) { pageSignInExpiry[info.sub] = info.exp; }

 private:
  void Authenticate(const WebRequest& request, const WebServer::Reply& reply);
  std::string AccountName(const std::string& typed);
  std::string ProofOf(const std::string& id) const;
  const Account* FromPage(const WebRequest& request);
  WebAnswer GiveToken(const WebRequest& request);
  WebAnswer GiveProfile(const WebRequest& request);
  WebAnswer GiveUserProfile(const WebRequest& request);
  WebAnswer ValidateToken(const WebRequest& request);
  WebAnswer RenewToken(const WebRequest& request);
  WebAnswer ExpireToken(const WebRequest& request);

  // Returns an error message; empty if the request has the right keys in the right order, and a valid hash of the
  // `hashed` values and the secret.
  std::string Validate(const WebRequest& request, const std::vector<std::string>& keys,
                       const std::vector<std::string>& hashed);
  Account* Owner(const WebRequest& request) const;  // null if the token isn't valid
  std::string NewToken(Account& account) const;

  Shared& shared;
  AllowancePerAddress attempts{2, 50};
  FairQueue checks{shared.network};
  std::map<std::string, int32_t> ownersOfCodes;
  std::map<std::string, int64_t> pageSignInExpiry;
};

}  // namespace servers
