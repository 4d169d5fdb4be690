#pragma once
#include <string>

#include "game/ground/platform/later.h"

// What the game needs of those who keep accounts for others. A real one is another class behind this.
struct AccountService {
  struct Answer {
    enum Kind { Refused, Cancelled, SignedIn } kind = Refused;
    std::string id, email;  // who he is there; not everybody tells his address
    std::string token;      // proves it to others
  };
  struct Proof {
    std::string token, nonce;
  };
  virtual Later<Answer> SignIn(const Proof& proof) = 0;  // asks the player, unless he is signed in already
  virtual std::string SignedInAs() const = 0;            // his id there, also from an earlier run; "": nobody
  virtual void SignOut() = 0;

 protected:
  ~AccountService() = default;
};

// Those of this phone.
struct AccountServices {
  AccountService &google, &facebook, &apple;  // of its games, of the social network, of an iPhone
  AccountService& firebase;                   // believes the tokens of the others, for the publisher
  static AccountServices Here();
  static void SignOut();  // of all: the player chooses anew how he comes into the game
};
