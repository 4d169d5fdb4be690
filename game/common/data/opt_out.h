#pragma once

// "Don't show again today", stored in two preferences.
struct OptOut {
  const char *check, *date;

  bool MayOpen() const;  // false if the player has opted out today
  void Save(bool mayOpen) const;
};
