#pragma once
#include <array>
#include <cstdint>

#include "messages/find.h"

struct GameMap {
  uint8_t number;
  const char *name, *scene;               // file name in content/maps, and in content/scenes
  int title;                              // text ID of the displayed name
  const char *analyticsName, *stageName;  // names in analytics: while it loads, and during the match
};

// The maps in the order of the map picker, and last the sniper valley. MissionOn says what teams fight for on each.
constexpr auto gameMaps = std::to_array<GameMap>({
    {4, "oasis", "ffa_Desert", 1831, "desert", "Desert"},
    {18, "nervegas", "Nervegas", 1832, "nervegas", "Nervegas"},
    {5, "river_night", "ffa_shanghai", 1833, "shanghai", "Shanghai"},
    {2, "missle", "Missle", 1834, "missile", "Missle"},
    {57, "repair", "ffa_RepairCenter", 2311, "repaircenter", "RepairCenter"},
    {58, "cargoship", "ffa_cargoship", 2321, "cargoship", "Ccargoship"},
    {49, "warehouse", "ffa_warehouse", 2310, "warehouse", "Warehouse"},
    {59, "desert_camp", "Desertcamp", 2327, "ClassicDesertcamp", "Classic Desertcamp"},
    {60, "river_morning", "Shanghai", 3003, "ClassicShanghai", "Classic Shanghai"},
    {27, "toytower", "toytower", 3004, "ToyTower", "Toytower"},
    {61, "valleysniper", "Snipe_ValleySniper", 0, "ClassicShanghai", "ValleySniper"},
});

// Unknown numbers give the first map.
inline const GameMap& MapOf(int number) {
  const GameMap* known = FindBy(gameMaps, &GameMap::number, number);
  return known ? *known : gameMaps.front();
}
