#include "packer.h"

namespace engine {

int Packer::Gap(const Row& row, int width) const {
  int left = 0;
  for (auto [from, to] : row.used) {
    if (from - left >= width) return left;
    left = to;
  }
  return side - left >= width ? left : -1;
}
bool Packer::Take(glm::ivec2 size, glm::ivec2& at) {
  Row* best = nullptr;
  for (Row& row : rows)
    if (row.height >= size.y && row.height <= size.y * 3 / 2 + 8 && (!best || row.height < best->height) &&
        Gap(row, size.x) >= 0)
      best = &row;
  if (!best) {
    while (!rows.empty() && rows.back().used.empty()) rows.pop_back();
    const int top = rows.empty() ? 0 : rows.back().top + rows.back().height;
    if (top + size.y > side || size.x > side) return false;
    best = &rows.emplace_back(Row{top, size.y, {}});
  }
  at = {Gap(*best, size.x), best->top};
  best->used[at.x] = at.x + size.x;
  return true;
}
void Packer::Leave(glm::ivec2 at) {
  for (Row& row : rows)
    if (row.top == at.y) row.used.erase(at.x);
}

}  // namespace engine
