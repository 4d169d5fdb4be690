#include "game/lobby/possessions/bonuses.h"

#include <fmt/format.h>

#include "game/common/data/csv_manager.h"

Bonuses Bonuses::Of(const std::vector<std::string>& costumes) {
  Bonuses all;
  for (const std::string& code : costumes) {
    const auto row = CSVManager::Instance().Find(CSVList::Equipitems, "ITEMCODE", code);
    if (!row) continue;
    all.speed += row->Float("SPEED");
    all.points += row->Float("ADD_POINT_2");
    all.head += row->Float("PROTECT_HEAD_2");
    all.upperBody += row->Float("PROTECT_UPPERBODY_2");
    all.lowerBody += row->Float("PROTECT_LEGS_2");
  }
  return all;
}
std::string BonusText(float bonus, const char* unit) {
  return fmt::format("{} {:.3g}{}", bonus < 0 ? '-' : '+', std::abs(bonus), unit);
}
