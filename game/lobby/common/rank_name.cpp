#include "game/lobby/common/rank_name.h"

#include <algorithm>

#include "game/common/data/language.h"
#include "game/lobby/common/texts.h"

// The first five ranks have their own names. After that, five ranks share a name and differ by grade.
std::string RankName(int rank) {
  constexpr int ungraded = 5;
  if (rank < ungraded) return GetText(Texts::firstRank + std::max(0, rank));
  const int graded = rank - ungraded;
  return GetText(std::min(Texts::firstGradedRank + graded / 5, Texts::lastRank)) + " " +
         GetText(Texts::firstGrade + graded % 5);
}
