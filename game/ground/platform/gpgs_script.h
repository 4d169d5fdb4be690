#pragma once
#include "game/ground/data/singleton.h"
#include "game/ground/platform/account_script.h"

// Signs in with the account that an Android phone has for its games.
struct GPGSscript : Singleton<GPGSscript>, AccountScript {
  void AutoLogin();

 private:
  Routine doAutoLogin();
};
