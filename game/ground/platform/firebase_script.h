#pragma once
#include <string>

// The phone's services for games, which take a moment after the start.
struct FirebaseScript {
  static bool CF();                         // they are ready
  static void DynamicLinksShare();          // asks for a short address of the game, to invite others with
  static const std::string& DynamicLink();  // the last one; until there is any, that of the store
};
