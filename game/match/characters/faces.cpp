#include "game/match/characters/faces.h"

#include <fmt/format.h>

#include <unordered_map>
#include <utility>

#include "engine/core/text.h"
#include "engine/render/pictures/picture.h"
#include "engine/text/formatting.h"
#include "game/common/data/csv_manager.h"
#include "game/common/data/user_info.h"
#include "game/match/characters/equip_manager.h"

namespace {
struct Look {
  uint16_t character = 0;
  std::vector<int32_t> clothes;
};
std::unordered_map<std::string, Look> looks;  // by nickname

Look* LookOf(const std::string& nickname, uint16_t character) {
  constexpr size_t maxLooks = 10000;  // limits the memory that a server can fill with made-up names
  if (looks.size() >= maxLooks) looks.clear();
  if (nickname.empty()) return nullptr;
  Look& look = looks[nickname];
  if (std::exchange(look.character, character) != character) look.clothes.clear();
  return &look;
}

std::vector<int32_t> WornBy(const XQ_CHARACTER& own) {
  std::vector<int32_t> cids;
  for (const XQ_ITEM& item : own.character_equip_item)
    cids.push_back(CSVManager::Instance().GetIntItem(CSVList::Equipitems, "ITEMCODE", item.itemcode, "CID"));
  return cids;
}

std::string PaperBag(const std::string& nickname) {
  constexpr uint32_t bagCount = 6;
  uint32_t hash = 7;
  for (const char c : nickname) hash = hash * 33 + uint8_t(c);
  return fmt::format("Images/People/bag_{}", hash % bagCount);
}
}  // namespace

void RememberFace(const XQ_GAMEROOM_USERINFO& member) { LookOf(member.nickname, member.force_define_id); }
void RememberFace(const std::string& nickname, uint16_t character, std::vector<int32_t> clothes) {
  if (Look* look = LookOf(nickname, character)) look->clothes = std::move(clothes);
}
void RenameFace(const std::string& before, const std::string& now) {
  auto known = looks.extract(before);
  if (known) looks[now] = std::move(known.mapped());
}

Asset<Picture> FaceOf(const std::string& nickname) {
  Asset<Picture> face;
  const XQ_CHARACTER* own = UserInfo::User().MainCharacter();
  if (own && nickname == UserInfo::User().nick) face = EquipManager::FaceOf(own->army, WornBy(*own));
  else if (auto found = looks.find(nickname); found != looks.end())
    face = EquipManager::FaceOf(found->second.character, found->second.clothes);
  return face ? face : AssetCache::Load<Picture>(PaperBag(nickname));
}

std::string FirstLetter(const std::string& name) {
  std::string_view rest = name;
  std::string letter;
  if (!name.empty()) AppendCharacter(letter, NextCharacter(rest));
  return UpperCase(letter);
}
