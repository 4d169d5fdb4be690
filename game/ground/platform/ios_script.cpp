#include "game/ground/platform/ios_script.h"

#include "game/ground/platform/varn_id_script.h"

void IOSScript::OnClick_Apple_Login() { VarnIDScript::Instance()->Begin(PlatformType::Apple, SignInWithApple()); }
Routine IOSScript::SignInWithApple() {
  if (co_await SignIn(&AccountServices::Here().apple))
    VarnIDScript::Instance()->VarID_AppleLogin(own.id, Email("apple"));
}
