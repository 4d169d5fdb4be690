#pragma once
#include <cstdint>

#include "engine/core/steps.h"
#include "engine/core/tracked.h"

namespace engine {

struct Drawing {
  struct Options {
    bool scenes = true;          // false = only the screens
    bool onlyIfChanged = false;  // draws nothing if it would look like the last frame
  };
  // Draws the frame: what every live camera sees, in their order, and the screens on top. Call once a frame, after
  // everything that changes it. Cameras only draw if their picture is visible. Returns false if nothing was drawn.
  static bool Frame(Options what);
  static void Frame() { Frame({}); }
  static bool HasScenes();  // the picture of a camera is visible
  // Work that would otherwise delay the frame in which something first appears.
  static Steps PaintWarmUpSteps();  // compiles shaders; needs no scene
  static Steps WarmUpSteps();       // prepares everything that exists, hidden or not

  static inline uint32_t shadowless = 0;  // layers whose objects cast no shadow

  // Settings of the player, for all scenes.
  static inline bool shadows = true;
  static inline int samples = 0;       // for smooth edges: 0, 2 or 4
  static inline int textureLimit = 0;  // how many times pictures are halved; once less on screens
};

// For scenes where everything moves slowly: while the camera stands still, they are drawn only every second frame. In
// between, screens that move are drawn over the last picture.
struct CalmView : Tracked<CalmView> {};

}  // namespace engine
