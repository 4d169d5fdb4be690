#pragma once

namespace engine {

struct Drawing {
  // The frame's picture: what every live camera sees, the lowest first, and over it the screens. Once a frame, after all
  // that changes it. A camera with a target draws only while a screen shows that.
  static void Frame(bool scenes = true);  // false: the screens alone

  // What the player chose, for all scenes.
  static inline bool shadows = true, fog = true;
  static inline int samples = 0;       // for smooth edges: 0, 2 or 4
  static inline int textureLimit = 0;  // pictures in the world are halved so many times
};

}  // namespace engine
