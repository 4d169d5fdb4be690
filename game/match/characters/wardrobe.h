#pragma once
#include "game/match/characters/equip_manager.h"

// All clothes as models, as listed in the templates Character/Man_... and Woman_....
namespace Wardrobe {

// What one part of the body shows. Without a mesh the part stays bare, even of default clothes.
struct Piece {
  EquipManager::Part part;
  Asset<Model> mesh;
};
// Finds the clothes of items, given by their value in that column of the item table. Skips unknown items.
std::vector<Piece> PiecesOf(const Equip3& body, std::span<const std::string> items, const char* keyColumn);

// Default clothes of each character, worn where no item covers them.
constexpr std::pair<const char*, EquipManager::Part> ownClothes[] = {
    {"upperbody", EquipManager::Part::Chest},     {"leftarm", EquipManager::Part::Arm_Short},
    {"lefthand", EquipManager::Part::Hand},       {"rightarm", EquipManager::Part::Arm_ShortRight},
    {"righthand", EquipManager::Part::HandRight}, {"legs", EquipManager::Part::Leg},
    {"leftfoot", EquipManager::Part::Foot},       {"rightfoot", EquipManager::Part::FootRight},
    {"back", EquipManager::Part::Chest_Back}};
Asset<Model> FindOwnClothes(const Equip3& body, const char* mesh);     // or the default of the gender
Asset<Model> FindOwn(const std::string& character, const char* what);  // "head" or "hair"

Steps Read(const std::string& character);  // loads everything needed to dress the character
}  // namespace Wardrobe
