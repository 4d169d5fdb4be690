#pragma once
#include "messages/sign_in.h"

// What the client says of itself and of the player when it signs in.
PlatformLoginReq PlatformLogin_Req();
PlatformLoginReq PlatformLogin_Again_Req();  // the shorter one that the session server may want first
LoginReq Login_Req();
SendUserDataReq SendUserData_Req();
