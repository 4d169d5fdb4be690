#pragma once

// A map that was opened by itself, without a lobby before it: one player practises there.
struct WalkAlone {
  static void Begin();
};
