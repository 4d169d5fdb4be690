#pragma once
#include "game/common/data/singleton.h"
#include "game/common/platform/account_script.h"

// Signs in with the account of an iPhone.
struct IOSScript : Singleton<IOSScript>, AccountScript {
  void OnClick_Apple_Login();
  static void SignOut();  // forgets what the account has told

 private:
  Routine SignInWithApple();
};
