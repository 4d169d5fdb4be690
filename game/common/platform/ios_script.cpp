#include "game/common/platform/ios_script.h"

#include "game/common/platform/varn_id_script.h"

void IOSScript::OnClick_Apple_Login() { VarnIDScript::Instance()->Begin(PlatformType::Apple, SignInWithApple()); }
Routine IOSScript::SignInWithApple() {
  if (co_await SignIn(&AccountServices::Get().apple))
    VarnIDScript::Instance()->VarID_AppleLogin(own.id, Email("apple"));
}
