/*
 * Signs in with one service and has the firebase service confirm the result. The first request
 * carries the hashed nonce, the second the raw one with the received token. Both answers arrive
 * through AsyncResult, which the routine polls, and stay in own and user, from which Email and the
 * derived scripts read afterwards.
 */
#include "game/common/platform/account_script.h"

#include "game/common/platform/analytics.h"
#include "game/common/platform/auto_login.h"
#include "game/common/platform/social_login_manager.h"
#include "game/common/platform/varn_id_script.h"
#include "messages/nonce.h"

void AccountServices::SignOut() {
  const AccountServices phone = Get();
  for (AccountService* one : {&phone.google, &phone.facebook, &phone.apple, &phone.firebase}) one->SignOut();
  // Otherwise the next start would sign in automatically again.
  Remember(AutoLogin::None);
}

static void Report(const char* who, const AccountService::Answer& answer) {
  // The order must match AccountService::Answer::Kind, whose values serve as the index: Cancelled
  // is 1.
  constexpr const char* kinds[] = {"refused", "cancelled", "signed in"};
  SocialLoginManager::WriteLog(std::string(who) + ": " + kinds[answer.kind]);
}

RoutineOf<bool> AccountScript::SignIn(AccountService* service, std::string permissions) {
  // Clears the answers of an earlier attempt, so that Email can't return an old address.
  own = user = {};
  const Nonce nonce = NewNonce();  // ties the token to this attempt
  const auto ownAnswer = service->SignIn({.nonce = nonce.hashed, .permissions = permissions});
  co_await Until([&] { return ownAnswer.IsReady(); });
  own = *ownAnswer;
  Report("account", own);
  if (own.kind == AccountService::Answer::SignedIn) {
    const auto publisherAnswer = AccountServices::Get().firebase.SignIn({own.token, nonce.raw});
    co_await Until([&] { return publisherAnswer.IsReady(); });
    user = *publisherAnswer;
    Report("publisher", user);
    if (user.kind != AccountService::Answer::SignedIn) service->SignOut();  // lets the player choose another account
  }
  // If the first step failed, user still has its default kind, Refused, so this test covers both
  // steps.
  const bool isSignedIn = user.kind == AccountService::Answer::SignedIn;
  if (isSignedIn) Analytics::LogEvent("gc_login");  // without the account's id, which is enough to sign in
  else VarnIDScript::Instance()->NotSignedIn(own.kind == AccountService::Answer::Cancelled);
  co_return isSignedIn;
}
std::string AccountScript::Email(const char* service) const {
  return !user.email.empty() ? user.email : !own.email.empty() ? own.email : VarnIDScript::NoEmail(service);
}
