#include "characters.h"

#include <algorithm>

#include "game/match/characters/equip_manager.h"

namespace {
std::vector<std::string> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string> out;
  while (!text.empty())
    if (const std::string_view one = NextPart(text, separator); !one.empty()) out.emplace_back(one);
  return out;
}
}  // namespace

glm::vec2 CreateCharacters(const std::string& who, size_t columns, float yaw, const std::string& side) {
  constexpr glm::vec2 cell(1.05f, 2.1f);
  const std::vector<std::string> all = Split(who, ";");
  columns = std::min(columns, all.size());
  const size_t rows = columns ? (all.size() + columns - 1) / columns : 0;
  for (size_t i = 0; i < all.size(); ++i) {
    std::vector<std::string> items = Split(all[i], " ");
    if (items.empty() || EquipManager::GetGender(items[0]) == Character::Gender::None) return glm::vec2(0);
    const Ref<Object> body = EquipManager::Create(items[0]);
    const glm::vec2 place(float(columns - 1) / 2 - float(i % columns), float(rows - 1 - i / columns));  // x points left
    body->SetPosition(glm::vec3(place * cell, 0));
    body->SetAngles({0, -yaw, 0});
    const auto weapon = std::find_if(items.begin(), items.end(),
                                     [](auto& item) { return item.starts_with('A') && isdigit(item.back()); });
    if (weapon != items.end()) EquipManager::SetWeapon(*body->Get<Equip3>(), *weapon);
    EquipManager::SetCloth(*body->Get<Equip3>(), items);
    if (Colour colour; Colour::Read(side, colour)) EquipManager::SetTeam(*body->Get<Equip3>(), colour);
  }
  for (int i = 0; i < 30; ++i) World::Frame(1. / 60);
  return cell * glm::vec2(columns, rows);
}
