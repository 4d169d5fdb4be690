#pragma once
#include <string>

// What a clan may be called; client and servers judge it alike.
struct ClanNameFault {
  enum Kind { None, Empty, TooLong, TooShort, Letter, Korean, Word } kind = None;
  std::string part;  // the letter or word that is not allowed
};
ClanNameFault FaultOfClanName(const std::string& name);
