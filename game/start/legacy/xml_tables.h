#pragma once
#include <functional>
#include <map>

#include "game/ground/data/singleton.h"

// Tables in XML, as they were before the CSV ones. Nothing in the game reads them.
namespace XmlParser {

// One value: "1.5;2;3".
struct XmlElement {
  std::string GetString;
  std::vector<std::string> GetStringValues() const;
  std::vector<float> GetFloatValues() const;  // none when one of them is no number
  float GetFloat() const;                     // the first
  int GetInt() const;
  bool GetBool() const;
};

// Entries, <Node><ID>7</ID><name>Gull</name></Node>, by their number and the names of their values.
struct XmlDocument {
  OrderedMap<int, std::map<std::string, XmlElement, std::less<>>> GetList;

  const XmlElement& GetXmlElement(int id, std::string_view label) const;  // an empty one when it isn't there
  bool Process_Parse(const std::string& text);  // false at the first mistake; what came before it stays
};

struct XmlManager : MonoSingleTon<XmlManager> {
  ENUM_IN(eType, int, COMMON_BEGIN, XmlReadTestData, EmblemTable, WeaponTable, CharacterTable, CharacterPartsTable,
          CharacterShopTable, ItemShopTable, WeaponProbabilityTable, MaxAbilityProbabilityTable,
          AbilityProbabilityTable, AbilityTable, PartsTable, PartsProbabilityTable, PartsMaxAbilityProbabilityTable,
          COMMON_END)

  void Initialize();  // reads all, beside the frames
  bool IsComplete() const { return docList.size() + 1 == size_t(eType::COMMON_END); }
  const XmlDocument& GetXmlDoc(eType type) const;  // an empty one while it isn't there

 private:
  Routine LoadAllCommonFilesAsync();
  std::map<eType, XmlDocument> docList;
  Running loading;
};

struct LobbyItemInfo {
  int itemCode = 0, maxMagazineAmount = 0, maxBulletAmount = 0;
  std::string itemName, spritePath, itemCategory, itemSubCategory, have, itemDesciption;
  float damage = 0, fireAngle = 0, fireRebound = 0, disfireRebound = 0, weight = 0;
};
std::vector<LobbyItemInfo> LoadEmblemFromXMLTable(const XmlDocument& table);
std::vector<LobbyItemInfo> LoadWeaponFromXMLTable(const XmlDocument& table);

}  // namespace XmlParser
