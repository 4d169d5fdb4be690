/*
 * Keeps the kind of the last sign-in as a number in the preferences, saved immediately.
 */
#include "game/common/platform/auto_login.h"

#include "engine/app/preferences.h"

using engine::Preferences;

AutoLogin LastLogin() { return AutoLogin(Preferences::Int("AutoLogin")); }
void Remember(AutoLogin login) {
  Preferences::SetInt("AutoLogin", int(login));
  Preferences::Save();
}
