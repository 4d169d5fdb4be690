#pragma once

namespace engine {

// Measures the CPU time of each frame on this thread, so that other programs don't affect it. The console command
// "frames" lists the longest frames since its last use.
struct FrameTimes {
  static void Begin();
  static void BeginDrawing();
  static void EndDrawing();
  static void End();
};

}  // namespace engine
