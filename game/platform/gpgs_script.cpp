#include "game/platform/gpgs_script.h"

#include "game/data/user_info.h"
#include "game/platform/varn_id_script.h"

void GPGSscript::AutoLogin() { VarnIDScript::Instance()->Begin(PlatformType::Google, doAutoLogin()); }
Routine GPGSscript::doAutoLogin() {
  co_await Until([] { return UserInfo::User().session_server_connect; });
  if (co_await SignIn(&AccountServices::Here().google))
    co_await VarnIDScript::Instance()->VarnID_GoogleLogin(user.id, Email("google"));
}
