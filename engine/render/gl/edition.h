#pragma once
#include <cstdint>
#include <utility>

namespace engine {

// The graphics that something was made for. With others it is void and has to be made again: a picture may be wanted
// later than the game began, and a phone may take the graphics away at any time.
class GraphicsEdition {
 public:
  bool IsVoid() const { return made != current; }
  bool Renew() { return std::exchange(made, current) != current; }  // true when it was void
  static void Next() { ++current; }

 private:
  static inline uint32_t current = 1;
  uint32_t made = current;
};

}  // namespace engine
