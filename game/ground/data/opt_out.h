#pragma once

// "Do not show again today", as the device remembers it by two preferences.
struct OptOut {
  const char *check, *date;

  bool MayOpen() const;  // not chosen, or on an earlier day
  void Keep(bool mayOpen) const;
};
