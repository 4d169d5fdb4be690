#pragma once
#include <glm/glm.hpp>
#include <map>
#include <vector>

namespace engine {

// Packs many small pictures into a large square one (shelf packing): in rows of similar height, from top to bottom.
// Freed space is reused.
class Packer {
 public:
  explicit Packer(int side) : side(side) {}
  bool Allocate(glm::ivec2 size, glm::ivec2& at);  // false if there is no room
  void Free(glm::ivec2 at);
  void Clear() { rows.clear(); }

 private:
  struct Row {
    int top, height;
    std::map<int, int> used;  // start -> end, from left to right
  };
  int Gap(const Row& row, int width) const;  // -1 = none
  int side;
  std::vector<Row> rows;
};

}  // namespace engine
