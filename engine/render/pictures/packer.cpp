/*
 * Divides a square into rows that follow each other without gaps, each with a map of its used
 * spans. Allocate takes the lowest suitable row, and adds one at the end if there is none. Free
 * finds the row by its top, which is unique, and joins empty rows so that no two of them stay
 * neighbours.
 */
#include "packer.h"

#include <algorithm>

namespace engine {

int Packer::Gap(const Row& row, int width) const {
  int left = 0;
  for (auto [from, to] : row.used) {
    if (from - left >= width) return left;
    left = to;
  }
  return side - left >= width ? left : -1;
}
bool Packer::Allocate(glm::ivec2 size, glm::ivec2& at) {
  // For a height of 20 the limit is 38.
  const int maxRowHeight = size.y * 3 / 2 + 8;  // higher rows would waste space, unless they are empty and can be split
  auto best = rows.end();
  for (auto row = rows.begin(); row != rows.end(); ++row)
    if (row->height >= size.y && (row->height <= maxRowHeight || row->used.empty()) &&
        (best == rows.end() || row->height < best->height) && Gap(*row, size.x) >= 0)
      best = row;
  if (best == rows.end()) {
    // An empty last row was too low, so its space goes to the new, higher one.
    if (!rows.empty() && rows.back().used.empty()) rows.pop_back();
    const int top = rows.empty() ? 0 : rows.back().top + rows.back().height;
    if (top + size.y > side || size.x > side) return false;
    best = rows.insert(rows.end(), {top, size.y, {}});
  } else if (best->used.empty() && best->height > size.y) {
    // The rest stays usable: an empty row of 100 split for a height of 30 leaves one of 70 below
    // it.
    const Row rest{best->top + size.y, best->height - size.y, {}};
    best->height = size.y;
    best = rows.insert(best + 1, rest) - 1;
  }
  at = {Gap(*best, size.x), best->top};
  best->used[at.x] = at.x + size.x;
  return true;
}
void Packer::Free(glm::ivec2 at) {
  const auto row = std::find_if(rows.begin(), rows.end(), [&](const Row& r) { return r.top == at.y; });
  if (row == rows.end()) return;
  row->used.erase(at.x);
  // Joins neighbouring empty rows, to make room for something higher.
  const auto isFree = [](const Row& r) { return r.used.empty(); };
  // One row back is enough, since earlier calls have joined the empty ones before it. If the row
  // still has pictures, `end` is the row itself and nothing is joined.
  const auto first = row != rows.begin() && isFree(row[-1]) ? row - 1 : row;
  const auto end = std::find_if_not(row, rows.end(), isFree);
  for (auto other = first + 1; other < end; ++other) first->height += other->height;
  if (first < end) rows.erase(first + 1, end);
}

}  // namespace engine
