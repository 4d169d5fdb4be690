#pragma once
#include "enum.h"

namespace engine {

// Cameras, raycasts and collisions select objects by layer, from 0 to 31. The game defines what the numbers mean and
// sets their names, which templates use.
struct Layers {
  static inline const EnumTable* names = nullptr;
  static bool Find(std::string_view name, long& layer) { return names && names->Find(name, layer); }
};

}  // namespace engine
