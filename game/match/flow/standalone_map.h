#pragma once

// Plays a map that was opened directly, without the lobby: one player in a training match.
struct StandaloneMap {
  static void Begin();
};
