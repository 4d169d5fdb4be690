#pragma once
#include "messages/sign_in.h"

// What the client sends about itself and the player when signing in.
PlatformLoginReq PlatformLogin_Req();
PlatformLoginReq PlatformLogin_Again_Req();  // shorter form that the session server may request first
LoginReq Login_Req();
SendUserDataReq SendUserData_Req();
