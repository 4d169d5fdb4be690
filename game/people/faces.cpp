#include "game/people/faces.h"

#include <fmt/format.h>

#include <unordered_map>

#include "engine/core/text.h"
#include "engine/render/pictures/picture.h"
#include "engine/text/words.h"
#include "game/bodies/equip_manager.h"
#include "game/data/user_info.h"

namespace {
std::unordered_map<std::string, uint16_t> characters;  // by nickname

std::string PaperBag(const std::string& nickname) {
  constexpr uint32_t bags = 6;
  uint32_t sum = 7;
  for (const char c : nickname) sum = sum * 33 + uint8_t(c);
  return fmt::format("Images/People/bag_{}", sum % bags);
}
}  // namespace

void RememberFace(const std::string& nickname, uint16_t character) {
  constexpr size_t most = 10000;  // for a server that makes up names
  if (characters.size() >= most) characters.clear();
  if (!nickname.empty()) characters[nickname] = character;
}
void RememberFace(const XQ_GAMEROOM_USERINFO& member) { RememberFace(member.nickname, member.force_define_id); }

Asset<Picture> FaceOf(const std::string& nickname) {
  Asset<Picture> face;
  const XQ_CHARACTER* own = UserInfo::User().MainCharacter();
  if (own && nickname == UserInfo::User().nick) face = EquipManager::FaceOf(own->army, EquipManager::OwnCids());
  else if (auto met = characters.find(nickname); met != characters.end()) face = EquipManager::FaceOf(met->second);
  return face ? face : AssetCache::Load<Picture>(PaperBag(nickname));
}

std::string FirstLetter(const std::string& name) {
  std::string_view rest = name;
  std::string letter;
  if (!name.empty()) AppendCharacter(letter, NextCharacter(rest));
  return UpperCase(letter);
}
