#pragma once
#include <cstdint>

namespace engine {

// Vertices and triangles on the graphics side.
class GraphicsMesh {
 public:
  virtual ~GraphicsMesh() = default;
};

struct ModelVertex {
  int16_t at[3];  // in its bone, in the model's unit
  uint8_t bone, team;
  int8_t normal[4];
  uint8_t colour[4];  // and gloss
};

}  // namespace engine
