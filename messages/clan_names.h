#pragma once
#include <string>

// The rules for clan names, shared by client and servers.
struct ClanNameError {
  enum Kind { None, Empty, TooLong, TooShort, Letter, Korean, Word } kind = None;
  std::string part;  // the letter or word that is not allowed
};
ClanNameError CheckClanName(const std::string& name);
