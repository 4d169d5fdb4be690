#include "game/start/legacy/xml_tables.h"

#include <future>
#include <pugixml.hpp>

#include "engine/app/clock.h"
#include "engine/core/text.h"
#include "messages/numbers.h"

using namespace XmlParser;
COMPONENT(XmlManager, Component)

// ---- values

std::vector<std::string> XmlElement::GetStringValues() const {
  std::vector<std::string> values;
  if (GetString.empty()) return values;
  for (size_t from = 0, end = 0; end != GetString.npos; from = end + 1) {
    end = GetString.find(';', from);
    values.push_back(GetString.substr(from, end == GetString.npos ? end : end - from));
  }
  return values;
}
std::vector<float> XmlElement::GetFloatValues() const {
  std::vector<float> values;
  for (const std::string& text : GetStringValues()) {
    const auto value = ReadNumber<float>(text);
    if (!value) return {};
    values.push_back(*value);
  }
  return values;
}
float XmlElement::GetFloat() const {
  const auto values = GetFloatValues();
  return values.empty() ? 0 : values[0];
}
int XmlElement::GetInt() const { return int(std::clamp(double(GetFloat()), -2147483648., 2147483647.)); }
bool XmlElement::GetBool() const { return !GetString.empty() && LowerCase(GetStringValues()[0]) != "false"; }

// ---- tables

static std::string LocalName(const pugi::xml_node& node) {
  const std::string name = node.name();
  return name.substr(name.find(':') + 1);
}
static std::string InnerText(const pugi::xml_node& node) {
  std::string text = node.value();
  for (const pugi::xml_node& child : node) text += InnerText(child);
  return text;
}

const XmlElement& XmlDocument::GetXmlElement(int id, std::string_view label) const {
  static const XmlElement empty;
  const auto* entry = GetList.Find(id);
  if (!entry) return empty;
  const auto found = entry->find(label);
  return found == entry->end() ? empty : found->second;
}
static bool Add(XmlDocument& to, const pugi::xml_node& node) {
  if (LocalName(node) == "Node") {
    int id = 0;
    std::map<std::string, XmlElement, std::less<>> values;
    for (const pugi::xml_node& child : node) {
      const std::string name = LocalName(child), text = InnerText(child);
      if (name == "ID") id = ReadNumber<int>(text).value_or(0);
      if (name == "ID" && id <= 0) break;
      values[name] = {text};
    }
    if (id > 0 && !to.GetList.Add(id, std::move(values))) return false;
  }
  for (const pugi::xml_node& child : node)
    if (!Add(to, child)) return false;
  return true;
}
bool XmlDocument::Process_Parse(const std::string& text) {
  pugi::xml_document read;
  return read.load_buffer(text.data(), text.size()) && Add(*this, read);
}

bool XmlDocument::Unload() {
  GetList.Clear();
  return true;
}
Routine XmlDocument::LoadAsync(std::string name, std::function<void(bool)> callback) {
  Unload();
  const auto file = AssetCache::Load<TextAsset>("XML/" + name);
  if (!file) co_return callback(false);
  XmlDocument table;  // not *this, which may be destroyed while the thread runs
  auto read = std::async(std::launch::async, [&] { return table.Process_Parse(file->text); });
  if (Clock::IsInSteps()) read.wait();  // a step doesn't wait for this thread
  co_await Until([&] { return read.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
  *this = std::move(table);
  callback(read.get());
}
Routine XmlDocument::Load(std::string name, std::function<void(bool)> callback) {
  Unload();
  const auto file = AssetCache::Load<TextAsset>("XML/" + name);
  callback(file && Process_Parse(file->text));
  co_await NextFrame();
}

// ---- all tables

void XmlManager::Initialize() {
  if (loading) return;
  docList.clear();
  loading = Run(LoadAllCommonFilesAsync());
}
Routine XmlManager::LoadAllCommonFilesAsync() {
  for (int i = 1; i < int(eType::COMMON_END); ++i) {
    XmlDocument table;
    co_await table.LoadAsync(NameOf(eType(i)), [&](bool) { docList[eType(i)] = std::move(table); });
  }
}
const XmlDocument& XmlManager::GetXmlDoc(eType type) const {
  static const XmlDocument empty;
  const auto found = docList.find(type);
  return found == docList.end() ? empty : found->second;
}

// ---- records

std::vector<LobbyItemInfo> XmlParser::LoadEmblemFromXMLTable(const XmlDocument& table) {
  std::vector<LobbyItemInfo> all;
  for (auto& [id, unused] : table.GetList) {
    const auto text = [&, id = id](const char* label) { return table.GetXmlElement(id, label).GetString; };
    all.push_back({.itemCode = id,
                   .itemName = text("ItemTitle"),
                   .spritePath = text("SpritePath"),
                   .itemCategory = text("itemCategory"),
                   .itemSubCategory = text("subCategory"),
                   .have = text("have")});
  }
  return all;
}
std::vector<LobbyItemInfo> XmlParser::LoadWeaponFromXMLTable(const XmlDocument& table) {
  std::vector<LobbyItemInfo> all;
  for (auto& [id, unused] : table.GetList) {
    const auto value = [&, id = id](const char* label) -> const XmlElement& { return table.GetXmlElement(id, label); };
    all.push_back({.itemCode = id,
                   .maxMagazineAmount = value("maxMagazineAmount").GetInt(),
                   .maxBulletAmount = value("maxBulletAmount").GetInt(),
                   .itemName = value("name").GetString,
                   .spritePath = "Graphic/UI/image/" + value("name").GetString,
                   .itemCategory = value("ItemCategory").GetString,
                   .itemSubCategory = value("usetype").GetString,
                   .itemDesciption = value("explanation").GetString,
                   .damage = value("damage").GetFloat(),
                   .fireAngle = value("fireAngle").GetFloat(),
                   .fireRebound = value("fireRebound").GetFloat(),
                   .disfireRebound = value("disFireRebound").GetFloat(),
                   .weight = value("weight").GetFloat()});
  }
  return all;
}
