/*
 * Turns the numeric mode, win condition, mission and map of a room into text for display. Most of
 * it goes through small tables of text ids and GetText, so the result follows the language chosen
 * at the time of the call. Values that a table lacks give an empty string, a bare number or a
 * placeholder instead of an error.
 */
#include "game/common/data/mode_texts.h"

#include <map>

#include "game/common/data/language.h"
#include "messages/maps.h"

using enum EGameModeType;

// Rooms may still have modes that can't be selected here; the names of those were never translated.
std::string ModeName(EGameModeType mode) {
  static const std::map<EGameModeType, int> texts = {
      {MODETYPE_SINGLE, 1866},     {MODETYPE_TEAM, 1867},   {MODETYPE_CLAN, 1870}, {MODETYPE_TRAINING, 1869},
      {MODETYPE_TEAMSLAYER, 1868}, {MODETYPE_SNIPER, 3320}, {MODETYPE_EVENT, 3324}};
  // Consulted only after `texts` has no entry. These names are literals, so they stay the same in
  // every language; a mode in neither table gives an empty string.
  static const std::map<EGameModeType, const char*> fixed = {
      {MODETYPE_SINGLE_SNIPERX, "개인전(스나X)"},
      {MODETYPE_TEAM_SNIPERX, "팀전(스나X)"},
      {MODETYPE_CLAN_SNIPERX, "클랜전(스나X)"},
      {MODETYPE_GUNBBANG_TEAM, "대회모드"},
      {MODETYPE_CTC, "CTC"},
      {MODETYPE_OCCUPY, "점령전"},
      {MODETYPE_MANTOMAN, "일대일모드"},
      {MODETYPE_CLAN_LADDER, "클랜 레더전"},
      {MODETYPE_SINGLE_LADDER, "개인 레더전"},
      {MODETYPE_SNIPER_SECONDARY, "스나 & 권총 모드"},
      {MODETYPE_CTC2, "캡틴전(CTC2)"},
      {MODETYPE_ZOMBIE, "좀비모드"},
      {MODETYPE_PISTOL, "권총전"},
      {MODETYPE_ZOMBIE2, "좀비모드2"},
      {MODETYPE_OLYMPIC, "사격장"},
      {MODETYPE_PIRATE, "해적"},
      {MODETYPE_SHOTGUN, "샷건전"},
      {MODETYPE_WATERBOMB, "물폭탄"},
      {MODETYPE_SINGLE_SNIPER, "개인 저격전"},
      {MODETYPE_TANK, "탱크"},
      {MODETYPE_ROBOT, "로봇"},
  };
  if (auto text = texts.find(mode); text != texts.end()) return GetText(text->second);
  auto name = fixed.find(mode);
  return name == fixed.end() ? "" : name->second;
}

std::string ConditionText(int condition, EGameModeType mode) {
  static const std::map<EGameModeType, int> units = {
      {MODETYPE_SINGLE, 1944},   {MODETYPE_TEAM, 1991},       {MODETYPE_CLAN, 1991}, {MODETYPE_SNIPER, 1991},
      {MODETYPE_TRAINING, 5745}, {MODETYPE_TEAMSLAYER, 1992}, {MODETYPE_EVENT, 1992}};
  // This value is tested before the mode, so 201 reads as text 1994 even in modes without a unit.
  constexpr int unlimited = 201;
  if (condition == unlimited) return GetText(1994);
  auto unit = units.find(mode);
  // The unit follows the number directly, so any space between them has to be part of the text. A
  // mode without a unit shows the number alone: 5 gives "5".
  return std::to_string(condition) + (unit == units.end() ? "" : GetText(unit->second));
}

static int MissionText(eMISSIONMODE mission) {
  switch (mission) {
    case eMISSIONMODE::BLASTING:
      return 2361;
    case eMISSIONMODE::ESCAPE:
      return 2362;
    case eMISSIONMODE::PLUNDER:
      return 5771;
    default:
      return 0;
  }
}
std::string MissionText(EGameModeType mode, int map) {
  switch (mode) {
    case MODETYPE_SINGLE:
      return GetText(2360);
    case MODETYPE_TEAM:
    case MODETYPE_CLAN:
      // Only these two modes depend on the map: its mission selects the text. A mission without a
      // text of its own leads to a lookup of id 0.
      return GetText(MissionText(MissionOn(map)));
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
  if (map == sniperValley) return "SNIPER VALLEY";  // not translated
  const GameMap& known = MapOf(map);
  // MapOf returns a reference whatever the number, so comparing the numbers is what tells a known
  // map from an unknown one.
  return known.number == map ? GetText(known.title) : "NO NAME";
}
