#pragma once

// The way in which the player signed in last, as the device remembers it: the next start takes it by itself. Older
// versions wrote other numbers for two.
enum class AutoLogin { None = 0, Apple = 1, OldGoogle = 2, OldFacebook = 3, Google = 5, Facebook = 6, Identity = 7 };

AutoLogin LastLogin();
void Remember(AutoLogin way);
