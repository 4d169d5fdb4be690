#pragma once
#include "game/common/data/singleton.h"
#include "game/common/platform/account_script.h"

// Signs in with an Android phone's account for games.
struct GPGSscript : Singleton<GPGSscript>, AccountScript {
  void AutoLogin();

 private:
  Routine doAutoLogin();
};
