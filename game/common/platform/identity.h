#pragma once
#include "game/engine.h"

// Requests to the publisher's identity service. Nothing of this may be logged.
struct Identity {
  struct Account {
    std::string token, uid;  // empty = not signed in
    std::string error;       // the service's error message; may be empty
  };
  struct Profile {  // unknown entries are empty
    std::string FirstName, LastName, Birthday, Gender, TelNumber, CitizenID, CodeName, Nationality, Address, City,
        ZipCode, Email, Avatar, AccoutType;
  };
  static RoutineOf<Account> SignIn(std::string name, std::string passwordDigest, std::string email);
  // Uses the token of an earlier sign-in, which may be replaced by a new one. The login screen doesn't store any.
  static RoutineOf<Account> AutoLogin(std::string token);
  static Routine UpdateCalendar();  // sets the calendar
  static RoutineOf<Profile> RequestProfile(std::string token);
  static Routine SignOut(Account ended);

  // Replaces the password for players whom another service has identified. Only the game can compute it.
  static std::string ProofOf(const std::string& id);

  // The page on which players sign in, and the user that it reports in a signed token.
  struct PageUser {
    std::string name;  // empty = not signed in
    std::string error;
  };
  static std::string SignInPage();
  static RoutineOf<PageUser> UserFromPage(std::string pageToken);
};
