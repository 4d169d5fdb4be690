#pragma once
#include <cstdint>

namespace engine {

// Vertices and indices in graphics memory.
class GraphicsMesh {
 public:
  virtual ~GraphicsMesh() = default;
};

struct ModelVertex {
  int16_t position[3];  // relative to its bone, in the model's unit
  uint8_t bone, flags;  // flags: see VertexFlags
  int8_t normal[4];
  uint8_t colour[4];  // colour[3]: gloss
};

}  // namespace engine
