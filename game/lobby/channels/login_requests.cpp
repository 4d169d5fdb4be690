#include "game/lobby/channels/login_requests.h"

#include "engine/app/settings.h"
#include "game/common/data/user_info.h"
#include "game/common/network/game_net.h"
#include "game/common/platform/java_plugin.h"

// These identify the client to the servers.
static const Setting loginNumber{"login_number", 1, 0, 65535, "first number sent when signing in"};
static const Setting loginLongNumber{"login_long_number", 1, 0, 1e15, "second number sent when signing in"};
static const Setting loginAccount{"login_account", "saltyard-in", "text sent when signing in, 11 characters"};
static const Setting dataAccount{"data_account", "saltyard-db",
                                 "text sent to request the account's data, 11 characters; not allowed as a nickname"};
static const Setting region{"region", "SEA1", "region sent when signing in, 4 characters"};
static const Setting loginToken{"login_token", "SaltyardSaltyardSaltyardSaltyardSaltyardSal",
                                "token sent when signing in, 43 characters"};

PlatformLoginReq PlatformLogin_Req() {
  const LobbyUserData& user = UserInfo::User();
  const bool sendsCountry = user.platform_type == PlatformType::Google || user.platform_type == PlatformType::VARNID;
  return {.platformType = user.platform_type,
          .platformId = user.platform_id,
          .country = sendsCountry ? int(JavaPlugin::Instance().CountryType) : 0,
          .email = user.User_email,
          .system = JavaPlugin::IsIPhone() ? 1 : 0};
}
PlatformLoginReq PlatformLogin_Again_Req() {
  const LobbyUserData& user = UserInfo::User();
  return {.platformType = user.platform_type, .platformId = user.platform_id, .country = user.nCode, .again = true};
}

LoginReq Login_Req() {
  return {.number = uint16_t(loginNumber.Number()),
          .usn = UserInfo::User().my_usn,
          .account = loginAccount.Text(),
          .longNumber = int64_t(loginLongNumber.Number()),
          .region = region.Text(),
          .token = loginToken.Text()};
}

SendUserDataReq SendUserData_Req() {
  return {dataAccount.Text(), region.Text(), GameNet::Instance()->TCP.OwnAddress()};
}
