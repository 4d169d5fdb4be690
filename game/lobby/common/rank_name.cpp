#include "game/lobby/common/rank_name.h"

#include <algorithm>

#include "game/ground/data/language.h"
#include "game/lobby/common/texts.h"

// The first five ranks have their own names. After that, five ranks share a name and differ by grade.
std::string RankName(int rank) {
  constexpr int single = 5;
  if (rank < single) return GetText(Texts::firstRank + std::max(0, rank));
  const int above = rank - single;
  return GetText(std::min(Texts::firstGradedRank + above / 5, Texts::lastRank)) + " " +
         GetText(Texts::firstGrade + above % 5);
}
