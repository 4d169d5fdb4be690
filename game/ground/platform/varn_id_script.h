#pragma once
#include "engine/core/event.h"
#include "game/ground/data/singleton.h"
#include "game/ground/platform/identity.h"
#include "game/ground/platform/web_view.h"
#include "messages/records.h"

// Signs the player in at the publisher's identity service, with a name and a password or with an account of the phone:
// it gives the number by which the game's servers know him. The login screen listens how it ends.
struct VarnIDScript : MonoSingleTon<VarnIDScript> {
  Event<> signedIn;
  Event<> mayChoose;                      // another way in: this one has ended, or takes long
  Event<const std::string&> notSignedIn;  // why not, in the service's own words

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
  // As the player knows it: what he has typed, or his address. The number would let in whoever reads it.
  static std::string NameOfAccount();
  void VarIDLogOut();  // nothing happens when nobody is signed in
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
  bool isOnPage = false;  // the way in leads there
  Running signingIn, callGoolgeFaceBookButton, loggingOut;
};
