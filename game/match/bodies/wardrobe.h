#pragma once
#include "game/match/bodies/equip_manager.h"

// All that people can wear, as models: what the templates Character/Man_... and Woman_... hold.
namespace Wardrobe {

// What one part of the body shows. Without a mesh it stays bare, and his own clothes leave it so.
struct Piece {
  EquipManager::Part part;
  Asset<Model> mesh;
};
// Of items by what stands in that column of their table. Those that it doesn't know are left out.
std::vector<Piece> PiecesOf(const Equip3& body, std::span<const std::string> items, const char* keyColumn);

// What each character has on where no item covers it.
constexpr std::pair<const char*, EquipManager::Part> ownClothes[] = {
    {"upperbody", EquipManager::Part::Chest},     {"leftarm", EquipManager::Part::Arm_Short},
    {"lefthand", EquipManager::Part::Hand},       {"rightarm", EquipManager::Part::Arm_ShortRight},
    {"righthand", EquipManager::Part::HandRight}, {"legs", EquipManager::Part::Leg},
    {"leftfoot", EquipManager::Part::Foot},       {"rightfoot", EquipManager::Part::FootRight},
    {"back", EquipManager::Part::Chest_Back}};
Asset<Model> FindOwnClothes(const Equip3& body, const char* mesh);     // or those that all men or women have
Asset<Model> FindOwn(const std::string& character, const char* what);  // his head, his hair

Steps Read(const std::string& character);  // what it takes to dress him
}  // namespace Wardrobe
