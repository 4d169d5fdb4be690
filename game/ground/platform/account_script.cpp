#include "game/ground/platform/account_script.h"

#include "game/ground/platform/auto_login.h"
#include "game/ground/platform/social_login_manager.h"
#include "game/ground/platform/varn_id_script.h"
#include "messages/nonce.h"

void AccountServices::SignOut() {
  const AccountServices phone = Here();
  for (AccountService* one : {&phone.google, &phone.facebook, &phone.apple, &phone.firebase}) one->SignOut();
  Remember(AutoLogin::None);
}

static void Report(const char* who, const AccountService::Answer& answer) {
  constexpr const char* kinds[] = {"refused", "cancelled", "signed in"};
  SocialLoginManager::WriteLog(std::string(who) + ": " + kinds[answer.kind]);
}

RoutineOf<bool> AccountScript::SignIn(AccountService* with) {
  own = user = {};
  const Nonce nonce = NewNonce();  // ties the token to this attempt
  const auto first = with->SignIn({.nonce = nonce.hashed});
  co_await Until([&] { return first.IsThere(); });
  own = *first;
  Report("account", own);
  if (own.kind == AccountService::Answer::SignedIn) {
    const auto second = AccountServices::Here().firebase.SignIn({own.token, nonce.raw});
    co_await Until([&] { return second.IsThere(); });
    user = *second;
    Report("publisher", user);
  }
  const bool isIn = user.kind == AccountService::Answer::SignedIn;
  if (!isIn) VarnIDScript::Instance()->NotSignedIn(own.kind == AccountService::Answer::Cancelled);
  co_return isIn;
}
std::string AccountScript::Email(const char* of) const {
  return !user.email.empty() ? user.email : !own.email.empty() ? own.email : VarnIDScript::NoEmail(of);
}
