#pragma once

// How the player signed in last. The next start does the same automatically. Older versions stored other numbers for
// two of them.
enum class AutoLogin { None = 0, Apple = 1, OldGoogle = 2, OldFacebook = 3, Google = 5, Facebook = 6, Identity = 7 };

AutoLogin LastLogin();
void Remember(AutoLogin login);
