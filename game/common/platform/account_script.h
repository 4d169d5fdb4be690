#pragma once
#include "game/common/platform/account_service.h"
#include "game/engine.h"

// Common part of signing in with one of the phone's accounts: the account's own service identifies the player, and the
// publisher's service then verifies its token. If that fails, the player can choose another way to sign in.
struct AccountScript {
 protected:
  RoutineOf<bool> SignIn(AccountService* service, std::string permissions);
  std::string Email(const char* service) const;  // a placeholder if the player keeps the address private

  AccountService::Answer own, user;  // answers of the account's own service and of the publisher's
};
