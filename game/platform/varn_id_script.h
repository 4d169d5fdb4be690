#pragma once
#include <nlohmann/json_fwd.hpp>

#include "game/data/singleton.h"
#include "game/messages/records.h"
#include "game/platform/web_view.h"

// The publisher's identity service: turns a name and a password, or an account of the phone, into the number by which
// the game's servers know the player. The login screen hears how it ended. Nothing of this is ever logged.
struct VarnIDScript : MonoSingleTon<VarnIDScript> {
  // A new way in ends the one before, and nothing stays of whom that was for.
  void VarID_IDLogin(std::string name, std::string password);
  void VarID_IDLogin(std::function<void()> closeTodo);  // on the publisher's page; or the player closes that
  void Begin(PlatformType platform, Routine way);  // with an account that somebody else keeps, which ends in one of:
  Routine VarnID_GoogleLogin(std::string id, std::string email);
  Routine VarID_FaceBookLogin(std::string id, std::string email);
  void VarID_AppleLogin(const std::string& id, const std::string& email);
  void NotSignedIn(bool isCancelled);
  void StopCallGoolgeFaceBookButton();  // the player has gone on

  static std::string NoEmail(const std::string& of);  // of accounts that don't tell theirs
  void VarIDLogOut();                                 // nothing happens when nobody is signed in
  void SignOutAndQuit();
  Routine QuitIfConfirmed();

 private:
  using Json = nlohmann::json;

  Routine SignIn(std::string name, std::string passwordDigest, std::string email);
  void Begin(PlatformType platform);
  void OnMessageReceived(const WebView::Message& message);
  Routine OnVarnIDAuthenticationSuccess(std::string pageToken);
  Routine OfferPageAgain();
  Routine OfferOthers();
  Routine LogOut(std::string ended, std::string who);
  Routine Quit();
  Routine FindAddress();
  RoutineOf<int> FindTime();
  RoutineOf<Json> Ask(std::string address);  // an empty object when there is no answer

  void Succeed(const std::string& id);
  void Fail(const std::string& why);

  std::string ip, token, uid;
  bool isOnPage = false;  // the way in leads there
  Running signingIn, callGoolgeFaceBookButton, loggingOut;
};
