#pragma once
#include "game/engine.h"
#include "game/ground/platform/account_service.h"

// What the ways in with an account of the phone have in common: its own service says who the player is, and the
// publisher's believes it. Whoever isn't let in chooses anew.
struct AccountScript {
 protected:
  RoutineOf<bool> SignIn(AccountService* with);
  std::string Email(const char* of) const;  // who doesn't tell his own gets one that all of them have

  AccountService::Answer own, user;  // who he is to that service, and to the publisher's
};
