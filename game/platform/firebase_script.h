#pragma once

// The phone's services for games, which take a moment after the start.
struct FirebaseScript {
  static bool CF();  // they are ready
};
