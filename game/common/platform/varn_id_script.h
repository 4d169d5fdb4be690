#pragma once
#include "engine/core/event.h"
#include "game/common/data/singleton.h"
#include "game/common/platform/identity.h"
#include "game/common/platform/web_view.h"
#include "messages/records.h"

// Signs the player in at the publisher's identity service, with a name and a password or with one of the phone's
// accounts. The result is the id by which the game's servers know the player. The login screen handles the events.
struct VarnIDScript : MonoSingleTon<VarnIDScript> {
  Event<> signedIn;
  Event<> offerAlternatives;              // offer other ways to sign in: this one has ended, or takes long
  Event<const std::string&> notSignedIn;  // with the service's error message

  // Another way to sign in cancels the current one and discards its data.
  void VarID_IDLogin(std::string name, std::string password);
  void VarID_IDLogin(std::function<void()> closeTodo);  // on the publisher's page; called if the player closes that
  void Begin(PlatformType platform,
             Routine signIn);  // with another service's account; `signIn` ends with one of these:
  Routine VarnID_GoogleLogin(std::string id, std::string email);
  Routine VarID_FaceBookLogin(std::string id, std::string email);
  void VarID_AppleLogin(const std::string& id, const std::string& email);
  void NotSignedIn(bool isCancelled);
  void StopCallGoolgeFaceBookButton();  // stops the timer for offering other ways to sign in

  static std::string NoEmail(const std::string& of);  // placeholder for accounts with a private address
  static std::string KindOfAccount();
  static std::string VNH_Analysics_return_Curent_LoginType();  // for analytics; empty if nobody is signed in
  // The name that the player knows: the one typed in, the email address, or else the kind of account. The id must not
  // be shown, as it is enough to sign in.
  static std::string NameOfAccount();
  void VarIDLogOut();                                     // no-op if nobody is signed in
  const Identity::Profile& User() const { return user; }  // arrives shortly after signing in
  bool IsOnPage() const { return isOnPage; }
  bool IsLeaving() const { return bool(loggingOut); }

 private:
  Routine SignIn(std::string name, std::string passwordDigest, std::string email);
  void Begin(PlatformType platform);
  void OnMessageReceived(const WebView::Message& message);
  Routine SignInFromPage(std::string pageToken);
  Routine OfferOthers();

  void Succeed(const std::string& id);
  void Fail(const std::string& why = "");

  Identity::Account account;
  Identity::Profile user;
  bool isOnPage = false;  // signing in on the publisher's page
  RoutineHandle signingIn, callGoolgeFaceBookButton, loggingOut;
};
