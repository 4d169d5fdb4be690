#pragma once
#include <functional>
#include <map>

#include "game/common/data/singleton.h"

// XML tables, which were replaced by the CSV tables. Nothing in the game reads them.
namespace XmlParser {

// One value: "1.5;2;3".
struct XmlElement {
  std::string GetString;
  std::vector<std::string> GetStringValues() const;
  std::vector<float> GetFloatValues() const;  // empty if one of them isn't a number
  float GetFloat() const;                     // the first value
  int GetInt() const;
  bool GetBool() const;
};

// Entries such as <Node><ID>7</ID><name>Gull</name></Node>, by id and by the names of their values.
struct XmlDocument {
  OrderedMap<int, std::map<std::string, XmlElement, std::less<>>> GetList;

  const XmlElement& GetXmlElement(int id, std::string_view label) const;  // empty if it doesn't exist
  bool Process_Parse(const std::string& text);  // false on a syntax error; the entries before it stay

  // These replace the contents by those of content/XML/NAME.txt, and report whether that worked.
  Routine LoadAsync(std::string name, std::function<void(bool)> callback);  // parses on another thread
  Routine Load(std::string name, std::function<void(bool)> callback);
  bool Unload();
};

struct XmlManager : MonoSingleTon<XmlManager> {
  ENUM_IN(eType, int, COMMON_BEGIN, XmlReadTestData, EmblemTable, WeaponTable, CharacterTable, CharacterPartsTable,
          CharacterShopTable, ItemShopTable, WeaponProbabilityTable, MaxAbilityProbabilityTable,
          AbilityProbabilityTable, AbilityTable, PartsTable, PartsProbabilityTable, PartsMaxAbilityProbabilityTable,
          COMMON_END)

  void Initialize();  // reads all tables in the background
  bool IsComplete() const { return docList.size() + 1 == size_t(eType::COMMON_END); }
  const XmlDocument& GetXmlDoc(eType type) const;  // empty until loaded

 private:
  Routine LoadAllCommonFilesAsync();
  std::map<eType, XmlDocument> docList;
  RoutineHandle loading;
};

struct LobbyItemInfo {
  int itemCode = 0, maxMagazineAmount = 0, maxBulletAmount = 0;
  std::string itemName, spritePath, itemCategory, itemSubCategory, have, itemDesciption;
  float damage = 0, fireAngle = 0, fireRebound = 0, disfireRebound = 0, weight = 0;
};
std::vector<LobbyItemInfo> LoadEmblemFromXMLTable(const XmlDocument& table);
std::vector<LobbyItemInfo> LoadWeaponFromXMLTable(const XmlDocument& table);

}  // namespace XmlParser
