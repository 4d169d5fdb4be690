#include "game/lobby/possessions/bonuses.h"

#include <fmt/format.h>

#include <cmath>

#include "game/common/data/csv_manager.h"

Bonuses Bonuses::Of(const std::vector<std::string>& costumes) {
  Bonuses all;
  for (const std::string& code : costumes) {
    const auto row = CSVManager::Instance().Find(CSVList::Equipitems, "ITEMCODE", code);
    if (!row) continue;
    const auto add = [&](float& sum, const char* column) {
      sum = std::round((sum + row->Float(column)) * 100) / 100;  // else 0.15 - 0.05 - 0.1 isn't 0
    };
    add(all.speed, "SPEED");
    add(all.points, "ADD_POINT_2");
    add(all.head, "PROTECT_HEAD_2");
    add(all.upperBody, "PROTECT_UPPERBODY_2");
    add(all.lowerBody, "PROTECT_LEGS_2");
  }
  return all;
}
std::string BonusText(float bonus, const char* unit) {
  return fmt::format("{} {:.3g}{}", bonus < 0 ? '-' : '+', std::abs(bonus), unit);
}
