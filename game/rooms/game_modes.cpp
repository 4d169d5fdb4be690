#include "game/rooms/game_modes.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "game/data/enums.h"
#include "game/data/language.h"

using enum EGameModeType;

bool HasTeams(int mode) {
  constexpr EGameModeType modes[] = {MODETYPE_TEAM, MODETYPE_CLAN, MODETYPE_TEAMSLAYER, MODETYPE_SNIPER,
                                     MODETYPE_EVENT};
  return std::find(std::begin(modes), std::end(modes), EGameModeType(mode)) != std::end(modes);
}

// Rooms of modes that nobody can choose here may still exist; those were never translated.
std::string ModeName(int mode) {
  static const std::map<int, int> texts = {{0, 1866}, {1, 1867},  {2, 1870}, {7, 1869},
                                           {9, 1868}, {14, 3320}, {30, 3324}};
  static const std::map<int, const char*> fixed = {
      {3, "개인전(스나X)"}, {4, "팀전(스나X)"}, {5, "클랜전(스나X)"}, {6, "대회모드"},     {8, "CTC"},
      {10, "점령전"},       {11, "일대일모드"}, {12, "클랜 레더전"},  {13, "개인 레더전"}, {15, "스나 & 권총 모드"},
      {16, "캡틴전(CTC2)"}, {17, "좀비모드"},   {18, "권총전"},       {19, "좀비모드2"},   {20, "사격장"},
      {21, "해적"},         {22, "샷건전"},     {23, "물폭탄"},       {24, "개인 저격전"}, {25, "탱크"},
      {26, "로봇"},
  };
  if (auto text = texts.find(mode); text != texts.end()) return GetText(text->second);
  auto name = fixed.find(mode);
  return name == fixed.end() ? "" : name->second;
}

Asset<Picture> ModePicture(int mode) {
  static const std::map<int, const char*> icons = {{0, "skull"},   {1, "bomb"},   {2, "clan"},    {7, "crosshair"},
                                                   {9, "friends"}, {14, "scope"}, {30, "grenade"}};
  auto icon = icons.find(mode);
  return AssetCache::Load<Picture>(std::string("Images/UI/") + (icon == icons.end() ? "star" : icon->second));
}

const std::vector<uint8_t>& VictoryConditions(int mode) {
  static const std::vector<uint8_t> kills = {5, 10, 15, 20, 25, 30}, rounds = {5, 6, 7, 8, 9, 10}, clan = {5}, none,
                                    targets = {5, 10, 15, 20, 25, 201}, points = {100, 150, 200};
  switch (EGameModeType(mode)) {
    case MODETYPE_SINGLE:
      return kills;
    case MODETYPE_TEAM:
    case MODETYPE_SNIPER:
      return rounds;
    case MODETYPE_CLAN:
      return clan;
    case MODETYPE_TRAINING:
      return targets;
    case MODETYPE_TEAMSLAYER:
    case MODETYPE_EVENT:
      return points;
    default:
      return none;
  }
}

std::string ConditionText(int condition, int mode) {
  static const std::map<int, int> units = {{0, 1944}, {1, 1991}, {2, 1991}, {14, 1991},
                                           {7, 1993}, {9, 1992}, {30, 1992}};
  constexpr int unlimited = 201;
  auto unit = units.find(mode);
  return fmt::format("{}{}", condition,
                     condition == unlimited ? GetText(1994)
                     : unit == units.end()  ? ""
                                            : GetText(unit->second));
}

std::string MissionText(int mode, int map) {
  constexpr int shanghai = 5, gasPlant = 18;
  switch (EGameModeType(mode)) {
    case MODETYPE_SINGLE:
      return GetText(2360);
    case MODETYPE_TEAM:
      return map == gasPlant ? "" : GetText(map == shanghai ? 2362 : 2361);
    case MODETYPE_TRAINING:
      return GetText(2364);
    case MODETYPE_TEAMSLAYER:
      return GetText(2363);
    case MODETYPE_SNIPER:
      return GetText(3321);
    case MODETYPE_EVENT:
      return GetText(3325);
    default:
      return "";
  }
}

std::string MapName(int map) {
  static const std::map<int, int> texts = {{2, 1834},  {4, 1831},  {5, 1833},  {18, 1832}, {27, 3004},
                                           {49, 2310}, {57, 2311}, {58, 2321}, {59, 2327}, {60, 3003}};
  if (map == sniperValley) return "SNIPER VALLEY";
  auto text = texts.find(map);
  return text == texts.end() ? "NO NAME" : GetText(text->second);
}

bool IsPlayedOn(int mode, int map) {
  constexpr int withoutTeams[] = {27, 57, 58, sniperValley};
  if (EGameModeType(mode) == MODETYPE_EVENT) return map == sniperValley;
  return map && (EGameModeType(mode) != MODETYPE_TEAM ||
                 std::find(std::begin(withoutTeams), std::end(withoutTeams), map) == std::end(withoutTeams));
}
uint8_t UsualMap(int mode) { return EGameModeType(mode) == MODETYPE_EVENT ? sniperValley : desertCamp; }
