#pragma once
#include <string>

#include "game/common/platform/async_result.h"

// Interface to a service with accounts, such as a phone's. A real implementation derives from this.
struct AccountService {
  struct Answer {
    enum Kind { Refused, Cancelled, SignedIn } kind = Refused;
    std::string id, email;  // the id at this service; the address may be empty
    std::string token;      // proves the player's identity to other services
    std::string name;       // may be empty
  };
  struct Proof {
    std::string token, nonce;
    std::string permissions;  // what the account should reveal besides its id, such as "email"
  };
  virtual AsyncResult<Answer> SignIn(const Proof& proof) = 0;  // asks the player, unless already signed in
  virtual std::string SignedInAs() const = 0;  // the account's id, also from an earlier run; "" = signed out
  virtual void SignOut() = 0;
  virtual void SetName(const std::string&) {}  // of the signed-in account; only for the publisher's service
  virtual void Activate() {}                   // reports that the game is being used; only for the social network

 protected:
  ~AccountService() = default;
};

// The services of this phone.
struct AccountServices {
  AccountService &google, &facebook, &apple;  // the phone's account for games, the social network, an iPhone's account
  AccountService& firebase;                   // verifies the tokens of the others for the publisher
  static AccountServices Get();
  static void SignOut();  // of all services, so that the player can choose how to sign in
};
