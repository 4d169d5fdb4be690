#include "game/common/platform/gpgs_script.h"

#include "game/common/data/user_info.h"
#include "game/common/platform/varn_id_script.h"

void GPGSscript::AutoLogin() { VarnIDScript::Instance()->Begin(PlatformType::Google, doAutoLogin()); }
Routine GPGSscript::doAutoLogin() {
  const double deadline = Time::now + 10;  // a server that doesn't answer is reported when the player presses start
  co_await Until([&] { return UserInfo::User().session_server_connect || Time::now > deadline; });
  if (co_await SignIn(&AccountServices::Get().google, "email"))
    co_await VarnIDScript::Instance()->VarnID_GoogleLogin(user.id, Email("google"));
}
