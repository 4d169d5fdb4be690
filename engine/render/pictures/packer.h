#pragma once
#include <glm/glm.hpp>
#include <map>
#include <vector>

namespace engine {

// Finds room for many small pictures in a large square one: in rows of like height, from the top down. Whoever goes
// leaves his room to others.
class Packer {
 public:
  explicit Packer(int side) : side(side) {}
  bool Take(glm::ivec2 size, glm::ivec2& at);  // false: it is full
  void Leave(glm::ivec2 at);
  void Clear() { rows.clear(); }

 private:
  struct Row {
    int top, height;
    std::map<int, int> used;  // from left to right: where each begins and ends
  };
  int Gap(const Row& row, int width) const;  // -1: none
  int side;
  std::vector<Row> rows;
};

}  // namespace engine
