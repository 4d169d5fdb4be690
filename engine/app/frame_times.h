#pragma once

namespace engine {

// What each frame costs this thread's processor, whatever else the machine does. The console's command "frames" tells
// the longest ones since it was last asked.
struct FrameTimes {
  static void Begin();
  static void BeginDrawing();
  static void EndDrawing();
  static void End();
};

}  // namespace engine
