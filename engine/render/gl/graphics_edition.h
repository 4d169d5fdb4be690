#pragma once
#include <cstdint>
#include <utility>

namespace engine {

// Identifies the graphics context that an object was created for. With another context, the object is invalid and has
// to be created again: the graphics may start after the game, and a phone may take them away at any time.
class GraphicsEdition {
 public:
  bool IsOutdated() const { return made != current; }
  bool Renew() { return std::exchange(made, current) != current; }  // returns whether it was outdated
  static void Next() { ++current; }

 private:
  static inline uint32_t current = 1;
  uint32_t made = current;
};

}  // namespace engine
