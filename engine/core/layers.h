#pragma once
#include "enum.h"

namespace engine {

// Cameras, rays and collisions tell objects apart by their layer, from 0 to 31. What the numbers mean is the game's
// matter; it hands in their names, for templates.
struct Layers {
  static inline const EnumTable* names = nullptr;
  static bool Find(std::string_view name, long& layer) { return names && names->Find(name, layer); }
};

}  // namespace engine
