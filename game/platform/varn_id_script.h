#pragma once
#include <nlohmann/json_fwd.hpp>

#include "game/data/singleton.h"
#include "game/messages/records.h"

// The publisher's identity service: turns a name and a password, or an account of the phone, into the number by which
// the game's servers know the player. The login screen hears how it ended. Nothing of this is ever logged.
struct VarnIDScript : MonoSingleTon<VarnIDScript> {
  void VarID_IDLogin(std::string name, std::string password);
  void PlatformLogin(PlatformType platform);  // with the account that the phone is signed in to
  void VarIDLogOut();                         // nothing happens when nobody is signed in
  void SignOutAndQuit();
  Routine QuitIfConfirmed();

 private:
  using Json = nlohmann::json;

  Routine SignIn(std::string name, std::string passwordDigest, std::string email);
  Routine LogOut();
  Routine Quit();
  Routine FindAddress();
  RoutineOf<int> FindTime();
  RoutineOf<Json> Ask(std::string address);  // an empty object when there is no answer

  void Begin(PlatformType platform, std::string email);
  void Succeed(const std::string& id);
  void Fail(const std::string& why);

  std::string ip, token, uid;
  Running signingIn, loggingOut;
};
