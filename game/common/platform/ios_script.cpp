#include "game/common/platform/ios_script.h"

#include "engine/app/preferences.h"
#include "engine/core/log.h"
#include "game/common/platform/varn_id_script.h"

static constexpr const char *userKey = "AppleUserIdKey", *emailKey = "iOS_UserEmail", *nameKey = "iOS_FullName";

static void Forget() {
  for (const char* key : {userKey, emailKey, nameKey, "iOS_userID", "Apple_IdToken", "iOS_IdToken", "iOS_AuthCode"})
    Preferences::Delete(key);
}

void IOSScript::OnClick_Apple_Login() { VarnIDScript::Instance()->Begin(PlatformType::Apple, SignInWithApple()); }
// The account may tell its email address and name only the first time, so they are stored until the player signs out.
Routine IOSScript::SignInWithApple() {
  const bool isSignedIn = co_await SignIn(&AccountServices::Get().apple, "email name");
  if (own.kind == AccountService::Answer::Refused) Log::Detail("[2] Apple Login Faile : Failed");
  if (!isSignedIn) co_return;
  Log::Detail("User signed in successfully : *** (***)");  // name and id are private
  if (Preferences::Text(userKey) != own.id) Forget();
  std::string email = Email("apple");
  if (email == VarnIDScript::NoEmail("apple") && Preferences::Has(emailKey)) email = Preferences::Text(emailKey);
  for (const char* key : {userKey, "iOS_userID"}) Preferences::SetText(key, own.id);
  Preferences::SetText(emailKey, email);
  if (!own.name.empty()) {
    Preferences::SetText(nameKey, own.name);
    AccountServices::Get().firebase.SetName(own.name);
  }
  Preferences::Save();  // the game may crash before the next save
  VarnIDScript::Instance()->VarID_AppleLogin(own.id, email);
}
void IOSScript::SignOut() {
  Forget();
  Preferences::Save();
  Log::Detail("애플 로그아웃!!");  // signed out
}
