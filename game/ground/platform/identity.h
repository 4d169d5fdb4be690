#pragma once
#include "game/engine.h"

// What the game asks of the publisher's identity service. Nothing of this is ever logged.
struct Identity {
  struct Account {
    std::string token, uid;  // empty: nobody is signed in
    std::string whyNot;      // as the service puts it; "" when it doesn't say
  };
  static RoutineOf<Account> SignIn(std::string name, std::string passwordDigest, std::string email);
  // With the token of an earlier sign-in, in place of which a new one may come. The login screen doesn't keep any.
  static RoutineOf<Account> AutoLogin(std::string token);
  static Routine LearnDate();                     // for the calendar
  static Routine TellProfile(std::string token);  // only the service makes something of it
  static Routine SignOut(Account ended);

  // In place of a password, for whom somebody else has let in: only the game can make it.
  static std::string ProofOf(const std::string& id);

  // The page on which players sign in, and who it says has come: "" without the right signature, or when it is too old.
  static std::string SignInPage();
  static RoutineOf<std::string> WhoCame(std::string pageToken);
};
