#pragma once
#include <cstdint>

#include "engine/core/live.h"
#include "engine/core/steps.h"

namespace engine {

struct Drawing {
  struct What {
    bool scenes = true;     // else the screens alone
    bool onlyNews = false;  // nothing when it would look like the last frame
  };
  // The frame's picture: what every live camera sees, the lowest first, and over it the screens. Once a frame, after
  // all that changes it. A camera draws only while its picture is seen. False: nothing was drawn.
  static bool Frame(What what);
  static void Frame() { Frame({}); }
  static bool HasScenes();  // a camera sees something that is seen
  // What frames would have to wait for when a thing is first seen: ways to paint, which need no scene, and the uses of
  // all that there is, hidden or not.
  static Steps RarePaints();
  static Steps FirstUses();

  static inline uint32_t shadowless = 0;  // layers whose things throw none

  // What the player chose, for all scenes.
  static inline bool shadows = true, fog = true;
  static inline int samples = 0;       // for smooth edges: 0, 2 or 4
  static inline int textureLimit = 0;  // pictures are halved so many times, on screens once less
};

// Where it is shown all moves slowly: every second frame is enough while the camera stands still. Screens that move are
// drawn over the last picture meanwhile.
struct CalmView : Live<CalmView> {};

}  // namespace engine
