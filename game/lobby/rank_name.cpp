#include "game/lobby/rank_name.h"

#include <algorithm>

#include "game/data/language.h"

// The first five ranks have names of their own; then each name stands for five, told apart by their grade.
std::string RankName(int rank) {
  constexpr int single = 5;
  if (rank < single) return GetText(51 + std::max(0, rank));
  const int above = rank - single;
  return GetText(std::min(56 + above / 5, 69)) + " " + GetText(2300 + above % 5);
}
